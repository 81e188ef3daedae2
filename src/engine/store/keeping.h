/*
 * Takes C++ types apart at compile time and turns them into JSON and back. write<T>() and
 * read<T>() choose a branch by the concepts below and call each other through Field, a pointer
 * with the Codec of its type, so the functions in keeping.cpp can walk members without knowing
 * them. A struct takes part through its keep(), which hands its fields to a Keeper. keptJson() and
 * readKept() are the ways in.
 */
#pragma once
#include <algorithm>
#include <limits>
#include <span>
#include <string>
#include <type_traits>

#include "engine/object/value.h"
#include "engine/store/kept.h"

// Between JSON and whatever KEPT can name. The templates only take a type apart; plain functions do the work.
namespace engine::keeping {
/// Why reading failed, and where: ".cells[3].lv", "is no whole number".
struct Fault {
    std::string path, reason;
};
/// How one type is written and read.
struct Codec {
    void (*write)(const void* object, std::string& json);
    bool (*read)(void* object, const Value& saved, Fault& fault);
};
// Declared ahead because codecOf needs both, while their bodies build Fields that need codecOf
// again, for types nested in types.
template <class T>
void write(const void* object, std::string& json);
template <class T>
bool read(void* object, const Value& saved, Fault& fault);
// One constant for each type, so its address stays good for the whole run and a Field can simply
// point to it.
template <class T>
inline constexpr Codec codecOf{write<T>, read<T>};

/// A variable of any type.
struct Field {
    // Takes away const, so that one Field serves both ways. Only reading stores through `at`, and
    // the templates here then make their Fields from variables that may be changed.
    template <class T>
    explicit Field(const T* variable) : at(const_cast<T*>(variable)), codec(&codecOf<T>) {}
    // Borrowed: the variable must outlive the Field.
    void* at;
    const Codec* codec;
};

/// What KEPT hands its fields to: it writes them to `json`, or else reads them from `saved`.
struct Keeper {
    // `names` is the text of the arguments, split at its commas later, so names and variables must
    // agree in order. At least one variable is needed, as an array can't be empty.
    template <class... T>
    void operator()(std::string_view names, T&... variables) {
        const Field fields[] = {Field(&variables)...};
        visit(names, fields);
    }
    void visit(std::string_view names, std::span<const Field> fields);

    // Set either this alone, to write, or both `saved` and `fault`, to read.
    std::string* json = nullptr;
    const Value* saved = nullptr;
    Fault* fault = nullptr;
    bool isSound = true;
};

void writePlain(bool truth, std::string& json);
void writePlain(int64_t number, std::string& json);
void writePlain(double number, std::string& json);
void writePlain(const std::string& text, std::string& json);
void writePlain(const Value& value, std::string& json);
void writeItem(Field item, std::string& json);               // and a comma
void writeEntry(Field key, Field value, std::string& json);  // likewise
void close(char bracket, std::string& json);                 // in place of the last comma

bool readPlain(bool& truth, const Value& saved, Fault& fault);
bool readPlain(double& number, const Value& saved, Fault& fault);
bool readPlain(std::string& text, const Value& saved, Fault& fault);
bool readPlain(Value& value, const Value& saved, Fault& fault);
bool readWhole(int64_t& number, int64_t least, int64_t most, const Value& saved, Fault& fault);
bool isList(const Value& saved, Fault& fault, size_t longest = std::numeric_limits<size_t>::max());
bool isMap(const Value& saved, Fault& fault);
bool readItem(Field item, const Value& list, size_t index, Fault& fault);
bool readEntry(Field key, Field value, const Value::Map::value_type& saved, bool keyIsText, Fault& fault);

template <class T>
concept Plain = std::is_same_v<T, bool> || std::is_same_v<T, double> || std::is_same_v<T, std::string> || std::is_same_v<T, Value>;
// bool fits here as well as in Plain, so write() and read() must ask for Plain first.
template <class T>
concept Whole = std::is_integral_v<T> || std::is_enum_v<T>;
/// The numbers that a save may hold for a T. What is counted with leaves room for sums and products: a greater number is damage.
/// A hash is a uint64_t, and may be any.
template <Whole T>
struct Range {
    // Shorter integers are held to their own limits. An enum is not integral here, so it gets the
    // wide range, whatever its size.
    static constexpr bool isShort = std::is_integral_v<T> && sizeof(T) < sizeof(int64_t), isHash = std::is_same_v<T, uint64_t>;
    using Limits = std::numeric_limits<std::conditional_t<isShort, T, int64_t>>;
    // 2^52 is 4503599627370496, and -2^52 is the least. A uint64_t gets all of int64_t, since it
    // is saved as the signed number with the same bits: the greatest hash is written as -1 and
    // turns back into itself.
    static constexpr int64_t most = isShort || isHash ? Limits::max() : int64_t{1} << 52;
    static constexpr int64_t least = isShort || isHash ? Limits::min() : -most;
};
template <class T>
concept Struct = requires(T& object, Keeper& keeper) {
    object.keep(keeper);
};
template <class T>
concept Optional = requires(T& object) {
    object.has_value();
};
template <class T>
concept Pair = requires {
    typename T::second_type;
};
template <class T>
concept Map = requires {
    typename T::mapped_type;
};
/// Other maps are saved as lists of pairs.
template <class T>
concept MapWithPlainKeys = Map<T> &&(Whole<typename T::key_type> || std::is_same_v<typename T::key_type, std::string>);
// Fits strings and maps too, so it comes last, when the closer descriptions have been tried.
template <class T>
concept Collection = requires(T& object) {
    object.begin();
};

// The order of the branches matters, since a type can fit several: a map would also pass as a
// collection, and bool as a whole number.
template <class T>
void write(const void* object, std::string& json) {
    const T& kept = *static_cast<const T*>(object);
    if constexpr (Plain<T>) {
        writePlain(kept, json);
    } else if constexpr (Whole<T>) {
        // Kept within what read() accepts, so that no number written here is later refused as out
        // of range: an int64_t of 2^60 is saved as 2^52.
        writePlain(std::clamp(int64_t(kept), Range<T>::least, Range<T>::most), json);
    } else if constexpr (std::is_floating_point_v<T>) {
        writePlain(double(kept), json);
    } else if constexpr (Struct<T>) {
        Keeper keeper{.json = &json};
        // keep() serves reading too and so is not const. With only `json` set, the Keeper does not
        // change the fields.
        const_cast<T&>(kept).keep(keeper);
    } else if constexpr (Optional<T>) {
        if (kept) write<typename T::value_type>(&*kept, json);
        else json += "null";
    } else if constexpr (Pair<T>) {
        // A pair is a list of two, so a map whose keys are neither numbers nor text becomes a list
        // of such lists.
        json += '[';
        writeItem(Field(&kept.first), json);
        writeItem(Field(&kept.second), json);
        close(']', json);
    } else if constexpr (MapWithPlainKeys<T>) {
        json += '{';
        for (const auto& [key, value] : kept) writeEntry(Field(&key), Field(&value), json);
        close('}', json);
    } else {
        static_assert(Collection<T>, "this type needs a KEPT(...) of its own");
        json += '[';
        // The reference may bind to a temporary, as with std::vector<bool>, whose items are no
        // real bools. It lives until the end of the step, long enough for the Field.
        for (const typename T::value_type& item : kept) writeItem(Field(&item), json);
        close(']', json);
    }
}

template <class T>
bool readCollection(T& kept, const Value& saved, Fault& fault) {
    if constexpr (MapWithPlainKeys<T>) {
        // The saved map replaces the old entries and is not merged into them.
        kept.clear();
        for (const auto& entry : saved.fields()) {
            typename T::key_type key{};
            typename T::mapped_type value{};
            if (!readEntry(Field(&key), Field(&value), entry, !Whole<typename T::key_type>, fault)) return false;
            // Keeps the first of two equal keys: the texts "1" and "01" both read as 1, and the
            // later one is dropped.
            kept.emplace(std::move(key), std::move(value));
        }
        // Asked after the loop: a value that is no map gives no entries, so `kept` is empty when
        // this fails.
        return isMap(saved, fault);
    } else if constexpr (requires { kept.clear(); }) {
        kept.clear();
        for (size_t i = 0; i < saved.items().size(); ++i) {
            // The items of a map are pairs with a const key, which can't be read into, so a pair
            // with a plain key is filled instead.
            auto item = [] {
                if constexpr (Map<T>) return std::pair<typename T::key_type, typename T::mapped_type>{};
                else return typename T::value_type{};
            }();
            if (!readItem(Field(&item), saved, i, fault)) return false;
            // insert() at the end suits vectors as well as sets and maps, which take the place as
            // a hint and drop what they already have.
            kept.insert(kept.end(), std::move(item));
        }
        return isList(saved, fault);
    } else {
        // No clear() means a fixed size, as with std::array. A list that is too long is refused
        // before anything is read; a shorter one is accepted, and the places beyond it stay as
        // they are.
        if (!isList(saved, fault, kept.size())) return false;
        for (size_t i = 0; i < saved.items().size(); ++i)
            if (!readItem(Field(&kept[i]), saved, i, fault)) return false;
        return true;
    }
}

template <class T>
bool read(void* object, const Value& saved, Fault& fault) {
    auto& kept = *static_cast<T*>(object);
    if constexpr (Plain<T>) {
        return readPlain(kept, saved, fault);
    } else if constexpr (Whole<T>) {
        int64_t number = 0;
        // Reads into a number of its own first, so `kept` changes only if the value was in range.
        // The comma makes the assignment count as true, even when it assigns 0.
        return readWhole(number, Range<T>::least, Range<T>::most, saved, fault) && (kept = T(number), true);
    } else if constexpr (std::is_floating_point_v<T>) {
        double number = 0;
        return readPlain(number, saved, fault) && (kept = T(number), true);
    } else if constexpr (Struct<T>) {
        Keeper keeper{.saved = &saved, .fault = &fault};
        kept.keep(keeper);
        return keeper.isSound;
    } else if constexpr (Optional<T>) {
        if (saved.isNothing()) {
            kept.reset();
            return true;
        }
        // Starts from a fresh value, so fields that `saved` lacks get their defaults and not what
        // the optional held before.
        return read<typename T::value_type>(&kept.emplace(), saved, fault);
    } else if constexpr (Pair<T>) {
        // At most two by isList(), at least two by readItem(): together exactly two.
        return isList(saved, fault, 2) && readItem(Field(&kept.first), saved, 0, fault) && readItem(Field(&kept.second), saved, 1, fault);
    } else {
        return readCollection(kept, saved, fault);
    }
}
}  // namespace engine::keeping

namespace engine {
// Writes one whole value. The commas between items are handled inside write(), so the text ends
// without one.
template <class T>
std::string keptJson(const T& kept) {
    std::string json;
    keeping::write<T>(&kept, json);
    return json;
}
/// A field that `saved` lacks stays as it is. Gives what is wrong, as ".cells[3].lv is no whole number"; `kept` is then read by half.
template <class T>
std::optional<std::string> readKept(T& kept, const Value& saved) {
    keeping::Fault fault;
    if (keeping::read<T>(&kept, saved, fault)) return {};
    // The path is empty when the outermost value itself is wrong, so the text then starts with the
    // space: " is no record".
    return fault.path + " " + fault.reason;
}
}  // namespace engine
