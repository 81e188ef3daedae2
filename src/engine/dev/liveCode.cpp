#include "engine/dev/liveCode.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <elf.h>
#include <fcntl.h>
#include <link.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

extern "C" void __register_frame(void*);  // of the compiler's own library: lets exceptions pass through loaded code

namespace engine {
namespace {
using Address = uint64_t;

/// An object file or program, mapped to be read.
class ElfFile {
public:
    explicit ElfFile(const std::string& path) {
        const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
        struct stat status {};
        if (file < 0 || fstat(file, &status) != 0 || status.st_size < long(sizeof(Elf64_Ehdr))) return;
        void* mapped = mmap(nullptr, size_t(status.st_size), PROT_READ, MAP_PRIVATE, file, 0);
        close(file);
        if (mapped == MAP_FAILED) return;
        bytes_ = static_cast<const char*>(mapped);
        const auto& head = *at<Elf64_Ehdr>(0);
        sections = {at<Elf64_Shdr>(head.e_shoff), head.e_shnum};
        sectionNames_ = bytes_ + sections[head.e_shstrndx].sh_offset;
        for (const Elf64_Shdr& section : sections) {
            if (section.sh_type != SHT_SYMTAB) continue;
            symbols = {at<Elf64_Sym>(section.sh_offset), section.sh_size / sizeof(Elf64_Sym)};
            symbolNames_ = bytes_ + sections[section.sh_link].sh_offset;
        }
    }
    template <class T>
    const T* at(size_t offset) const {
        return reinterpret_cast<const T*>(bytes_ + offset);
    }
    std::string_view name(const Elf64_Sym& symbol) const { return symbolNames_ + symbol.st_name; }
    std::string_view name(const Elf64_Shdr& section) const { return sectionNames_ + section.sh_name; }
    std::span<const Elf64_Shdr> sections;
    std::span<const Elf64_Sym> symbols;

private:
    const char* bytes_ = nullptr;  // stays mapped: names point into it
    const char *sectionNames_ = nullptr, *symbolNames_ = nullptr;
};

bool isFunction(const Elf64_Sym& symbol) { return ELF64_ST_TYPE(symbol.st_info) == STT_FUNC; }
bool isVariable(const Elf64_Sym& symbol) { return ELF64_ST_TYPE(symbol.st_info) == STT_OBJECT; }
bool isLocal(const Elf64_Sym& symbol) { return ELF64_ST_BIND(symbol.st_info) == STB_LOCAL; }
bool isDefined(const Elf64_Sym& symbol) { return symbol.st_shndx != SHN_UNDEF && symbol.st_shndx < SHN_LORESERVE; }

/// Where a name stands in memory: a variable in one place, a function also wherever an older text of it lies.
struct Known {
    std::vector<Address> places;
    uint64_t size = 0;
};
using Names = std::unordered_map<std::string_view, Known>;

/// The names of the running program. Those that only one source sees are kept apart by the source's file name.
class Program {
public:
    Program() : file_("/proc/self/exe") {
        const auto first = [](dl_phdr_info* info, size_t, void* to) { return *static_cast<Address*>(to) = info->dlpi_addr, 1; };
        dl_iterate_phdr(first, &base);  // the program itself
        Names* names = &shared;
        for (const Elf64_Sym& symbol : file_.symbols) {
            if (ELF64_ST_TYPE(symbol.st_info) == STT_FILE) names = &sources.emplace(file_.name(symbol), Names{})->second;
            if (!isDefined(symbol) || (!isFunction(symbol) && !isVariable(symbol))) continue;
            Known& known = (isLocal(symbol) ? *names : shared)[file_.name(symbol)];
            if (known.places.empty()) known = {{base + symbol.st_value}, symbol.st_size};
        }
    }
    /// Two sources may be called the same: the one that shares most names is meant.
    Names& of(std::string_view source, const ElfFile& object) {
        const auto [first, last] = sources.equal_range(source);
        if (first == last) return sources.emplace(source, Names{})->second;
        const auto shares = [&](const Names& names) {
            const auto shared = [&](const Elf64_Sym& symbol) { return isLocal(symbol) && names.contains(object.name(symbol)); };
            return std::count_if(object.symbols.begin(), object.symbols.end(), shared);
        };
        return std::max_element(first, last, [&](const auto& a, const auto& b) { return shares(a.second) < shares(b.second); })->second;
    }
    Address base = 0;
    Names shared;
    std::multimap<std::string_view, Names> sources;

private:
    ElfFile file_;
};
Program& program() {
    static Program& program = *new Program;
    return program;
}

/// Room within two gigabytes of the program, as its code reaches no farther.
char* reserve(size_t size) {
    for (Address tried = program().base - (64 << 20); program().base - tried < (1u << 30); tried -= 16 << 20) {
        void* got = mmap(reinterpret_cast<void*>(tried & ~Address(4095)), size, PROT_READ | PROT_WRITE | PROT_EXEC,
                         MAP_PRIVATE | MAP_ANONYMOUS | MAP_FIXED_NOREPLACE, -1, 0);
        if (got != MAP_FAILED) return static_cast<char*>(got);
    }
    return nullptr;
}

/// The text of a handler belongs to what it has caught, which another text of the same name may lay out otherwise.
bool isHandler(std::string_view name) {
    char* readable = abi::__cxa_demangle(std::string(name).c_str(), nullptr, nullptr, nullptr);
    const bool handler = readable && std::strstr(readable, "{lambda(");
    std::free(readable);
    return handler;
}

/// An object file on its way into the program.
class Newcomer {
public:
    explicit Newcomer(const std::string& path) : file_(path) {}
    std::string load() {
        if (file_.symbols.empty()) return "not an object file";
        for (const Elf64_Sym& symbol : file_.symbols)
            if (ELF64_ST_TYPE(symbol.st_info) == STT_FILE) own_ = &program().of(file_.name(symbol), file_);
        if (!own_) return "no file name in it";
        if (!copySections()) return "no room near the program";
        findVariables();
        for (const Elf64_Shdr& section : file_.sections)
            if (section.sh_type == SHT_RELA && loaded_[section.sh_info]) relocate(section);
        if (!fault_.empty()) return fault_;
        redirect();
        start();
        return {};
    }

private:
    static constexpr size_t slot = 16;  // in the table: an address, and a jump to it

    Known* known(const Elf64_Sym& symbol) const {
        Names& names = isLocal(symbol) ? *own_ : program().shared;
        const auto found = names.find(file_.name(symbol));
        return found == names.end() ? nullptr : &found->second;
    }

    bool copySections() {
        size_t size = slot * (file_.symbols.size() + 1);
        std::vector<size_t> places(file_.sections.size());
        for (size_t i = 0; i < places.size(); ++i) {
            const Elf64_Shdr& section = file_.sections[i];
            if (!(section.sh_flags & SHF_ALLOC)) continue;
            const size_t alignment = std::max<size_t>(section.sh_addralign, 16);
            places[i] = size = (size + alignment - 1) / alignment * alignment;
            size += section.sh_size + 16;  // the frames of exceptions end with a zero
        }
        table_ = reserve(size);
        if (!table_) return false;
        loaded_.resize(places.size());
        kept_.resize(places.size());
        for (size_t i = 0; i < places.size(); ++i) {
            if (!(file_.sections[i].sh_flags & SHF_ALLOC)) continue;
            loaded_[i] = Address(table_ + places[i]);
            if (file_.sections[i].sh_type != SHT_NOBITS)
                std::memcpy(table_ + places[i], file_.at<char>(file_.sections[i].sh_offset), file_.sections[i].sh_size);
        }
        return true;
    }

    /// A variable that the program has already keeps its place, and with it its value. Each has a section of its own.
    void findVariables() {
        for (const Elf64_Sym& symbol : file_.symbols) {
            if (!isVariable(symbol) || !isDefined(symbol) || !loaded_[symbol.st_shndx]) continue;
            const std::string_view name = file_.name(symbol);
            const bool isType = name.starts_with("_ZTI") || name.starts_with("_ZTS");  // types are compared by address
            const Elf64_Shdr& section = file_.sections[symbol.st_shndx];
            const bool isConstant = !(section.sh_flags & SHF_WRITE) || file_.name(section).starts_with(".data.rel.ro") ||
                                    name.find("_GLOBAL__N_1L") != std::string_view::npos;
            if (isConstant && !isType) continue;
            Known* const before = known(symbol);
            if (before && before->size == symbol.st_size) kept_[symbol.st_shndx] = before->places[0] - symbol.st_value;
            else (isLocal(symbol) ? *own_ : program().shared)[name] = {{loaded_[symbol.st_shndx] + symbol.st_value}, symbol.st_size};
        }
    }

    /// Initialisers work on fresh variables, so that those in use are not made anew.
    bool initialises(size_t section) const {
        const std::string_view name = file_.name(file_.sections[section]);
        return name.starts_with(".text.startup") || name.find("_GLOBAL__sub_I") != std::string_view::npos ||
               name.find("__static_initialization_and_destruction") != std::string_view::npos;
    }

    Address outside(const Elf64_Sym& symbol) {
        const std::string name(file_.name(symbol));
        if (const Known* found = known(symbol)) return found->places.back();
        if (void* found = dlsym(RTLD_DEFAULT, name.c_str())) return Address(found);
        if (name == "__dso_handle") return Address(table_);
        if (ELF64_ST_BIND(symbol.st_info) != STB_WEAK && name != "_GLOBAL_OFFSET_TABLE_") fault_ = "the program has no " + name;
        return 0;
    }

    Address resolve(const Elf64_Sym& symbol, bool fresh) {
        if (symbol.st_shndx == SHN_ABS) return symbol.st_value;
        if (!isDefined(symbol)) return outside(symbol);
        const Address kept = fresh ? 0 : kept_[symbol.st_shndx];
        return (kept ? kept : loaded_[symbol.st_shndx]) + symbol.st_value;
    }

    void relocate(const Elf64_Shdr& table) {
        const bool fresh = initialises(table.sh_info);
        const std::span entries(file_.at<Elf64_Rela>(table.sh_offset), table.sh_size / sizeof(Elf64_Rela));
        for (const Elf64_Rela& entry : entries) {
            const size_t index = ELF64_R_SYM(entry.r_info);
            const bool toItself = file_.symbols[index].st_shndx == table.sh_info;  // as a short string to its letters
            const Address value = resolve(file_.symbols[index], fresh || toItself);
            const Address place = loaded_[table.sh_info] + entry.r_offset;
            char* const inTable = table_ + slot * (index + 1);
            int64_t distance = 0;
            switch (ELF64_R_TYPE(entry.r_info)) {
                case R_X86_64_NONE:
                    continue;
                case R_X86_64_64: {
                    const Address whole = value + Address(entry.r_addend);
                    std::memcpy(reinterpret_cast<void*>(place), &whole, sizeof whole);
                    continue;
                }
                case R_X86_64_PC32:
                    distance = int64_t(value + Address(entry.r_addend) - place);
                    break;
                case R_X86_64_PLT32:
                    distance = int64_t(value + Address(entry.r_addend) - place);
                    if (distance == int32_t(distance)) break;
                    std::memcpy(inTable, &value, sizeof value);
                    std::memcpy(inTable + 8, "\xff\x25\xf2\xff\xff\xff", 6);  // jumps to the address before it
                    distance = int64_t(Address(inTable) + 8 + Address(entry.r_addend) - place);
                    break;
                case R_X86_64_GOTPCREL:
                case R_X86_64_GOTPCRELX:
                case R_X86_64_REX_GOTPCRELX: {
                    // A variable that is fresh for the initialisers only needs an address of its own.
                    char* const at =
                        fresh && kept_[isDefined(file_.symbols[index]) ? file_.symbols[index].st_shndx : 0] ? inTable + 8 : inTable;
                    std::memcpy(at, &value, sizeof value);
                    distance = int64_t(Address(at) + Address(entry.r_addend) - place);
                    break;
                }
                default:
                    fault_ = "a reference of kind " + std::to_string(ELF64_R_TYPE(entry.r_info)) + ", as for variables of a thread";
                    return;
            }
            const auto near = int32_t(distance);
            if (near != distance && fault_.empty()) fault_ = std::string(file_.name(file_.symbols[index])) + " is too far away";
            std::memcpy(reinterpret_cast<void*>(place), &near, sizeof near);
        }
    }

    /// Writes a jump to the new text over the start of each older one.
    void redirect() {
        for (const Elf64_Sym& symbol : file_.symbols) {
            if (!isFunction(symbol) || !isDefined(symbol) || !loaded_[symbol.st_shndx] || initialises(symbol.st_shndx)) continue;
            const std::string_view name = file_.name(symbol);
            if (name.find('.') != std::string_view::npos || isHandler(name)) continue;  // with a dot: a part of another function
            const Address fresh = loaded_[symbol.st_shndx] + symbol.st_value;
            Known& function = (isLocal(symbol) ? *own_ : program().shared)[name];
            for (const Address old : function.places) {
                const auto way = int32_t(fresh - old - 5);
                const Address page = old & ~Address(4095);
                mprotect(reinterpret_cast<void*>(page), old + 5 - page, PROT_READ | PROT_WRITE | PROT_EXEC);
                *reinterpret_cast<char*>(old) = char(0xe9);
                std::memcpy(reinterpret_cast<char*>(old) + 1, &way, sizeof way);
            }
            function.places.push_back(fresh);
        }
    }

    void start() {
        for (size_t i = 0; i < loaded_.size(); ++i)
            if (loaded_[i] && file_.name(file_.sections[i]) == ".eh_frame") __register_frame(reinterpret_cast<void*>(loaded_[i]));
        for (size_t i = 0; i < loaded_.size(); ++i)
            if (loaded_[i] && file_.sections[i].sh_type == SHT_INIT_ARRAY)
                for (size_t at = 0; at < file_.sections[i].sh_size; at += sizeof(Address))
                    (*reinterpret_cast<void (**)()>(loaded_[i] + at))();
    }

    ElfFile file_;
    Names* own_ = nullptr;
    char* table_ = nullptr;
    std::vector<Address> loaded_, kept_;  // where each section lies now, and where its variable lies since the program began
    std::string fault_;
};
}  // namespace

std::string replaceCode(const std::string& objectFile) { return (new Newcomer(objectFile))->load(); }  // its names are used on
}  // namespace engine
