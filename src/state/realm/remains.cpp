#include "state/realm/remains.h"

#include "state/realm/writeAheadLog.h"

namespace {
enum PageKind : uint8_t { innerIndex = 2, outerIndex = 10, outerTable = 13 };  // inner pages of tables hold no rows

/// The fields of one row, apart by their kind: "tin" is a text, an integer and nothing.
struct Record {
    std::string kinds;
    std::vector<std::string> texts;
    std::vector<int64_t> numbers;
};

std::string_view part(std::string_view bytes, size_t place, size_t size = std::string_view::npos) {
    return bytes.substr(std::min(place, bytes.size()), size);
}

int64_t takeNumber(std::string_view& from, size_t size) {
    int64_t number = !from.empty() && int8_t(from.front()) < 0 ? -1 : 0;
    for (const char byte : part(from, 0, size)) number = int64_t(uint64_t(number) << 8 | uint8_t(byte));
    from = part(from, size);
    return number;
}

/// Seven bits a byte, the ninth whole; the highest bit says that another one follows.
uint64_t takeLength(std::string_view& from) {
    uint64_t length = 0;
    for (int count = 1; !from.empty(); ++count) {
        const auto byte = uint8_t(from.front());
        from.remove_prefix(1);
        if (count == 9) return length << 8 | byte;
        length = length << 7 | (byte & 127);
        if (byte < 128) break;
    }
    return length;
}

/// Nothing when some of it is gone.
std::optional<Record> readRecord(std::string_view bytes) {
    constexpr size_t sizes[] = {0, 1, 2, 3, 4, 6, 8}, zero = 8, one = 9, firstText = 13;
    std::string_view kinds = bytes;
    const size_t headSize = takeLength(kinds);
    std::string_view values = part(bytes, headSize);
    kinds = part(bytes, bytes.size() - kinds.size());
    kinds = part(kinds, 0, kinds.size() - values.size());
    Record record;
    while (!kinds.empty()) {
        const size_t kind = takeLength(kinds);
        const bool isText = kind >= firstText && kind % 2, isNumber = kind > 0 && kind < std::size(sizes);
        const size_t size = isText ? (kind - firstText) / 2 : isNumber ? sizes[kind] : 0;
        if (size > values.size() || !(isText || isNumber || kind == 0 || kind == zero || kind == one)) return {};
        record.kinds += isText ? 't' : kind ? 'i' : 'n';
        if (isText) record.texts.emplace_back(values.substr(0, size)), values.remove_prefix(size);
        else if (kind) record.numbers.push_back(isNumber ? takeNumber(values, size) : kind == one);
    }
    return record;
}

/// What a cell holds. The rest of a long one follows on pages of its own.
std::string contentOf(std::string_view cell, size_t size, bool isTable, std::string_view pages) {
    constexpr size_t least = (pageSize - 12) * 32 / 255 - 23, onNextPage = pageSize - 4;
    const size_t most = isTable ? pageSize - 35 : (pageSize - 12) * 64 / 255 - 23;
    if (size <= most) return std::string(part(cell, 0, size));
    const size_t wished = least + (size - least) % onNextPage, here = wished <= most ? wished : least;
    std::string content(part(cell, 0, here));
    std::string_view next = part(cell, here);
    while (content.size() < size && next.size() >= 4) {
        next = part(pages, size_t(uint32_t(takeNumber(next, 4)) - 1) * pageSize, pageSize);
        content += part(next, 4, size - content.size());
    }
    return content;
}

void forEachRecord(std::string_view pages, const std::function<void(Record&)>& visit) {
    for (size_t begin = 0; begin + pageSize <= pages.size(); begin += pageSize) {
        const std::string_view page = pages.substr(begin, pageSize);
        std::string_view head = part(page, begin ? 0 : 100);
        const auto kind = uint8_t(head.front());
        if (kind != innerIndex && kind != outerIndex && kind != outerTable) continue;
        const auto cells = uint16_t(takeNumber(head = part(head, 3), 2));
        head = part(head, kind == innerIndex ? 7 : 3);
        for (int i = 0; i < cells && !head.empty(); ++i) {
            std::string_view cell = part(page, uint16_t(takeNumber(head, 2)));
            if (kind == innerIndex) cell = part(cell, 4);
            const size_t size = takeLength(cell);
            if (kind == outerTable) takeLength(cell);  // its number in the table
            if (size > pages.size()) continue;
            if (auto record = readRecord(contentOf(cell, size, kind == outerTable, pages))) visit(*record);
        }
    }
}
}  // namespace

void Remains::add(std::string_view pages) {
    const bool isNewest = isEmpty(), lacksAgenda = agenda.empty();
    std::set<Row> indexed;
    forEachRecord(pages, [&](Record& record) {
        auto& [kinds, texts, numbers] = record;
        if (kinds == "tit") {
            const Row row(texts[0], numbers[0]);
            if (isNewest || lost.erase(row)) parts.emplace(row, std::move(texts[1]));
        } else if (kinds == "tii") {
            indexed.emplace(texts[0], numbers[0]);
        } else if (kinds == "ti" && numbers[0] > 0) {
            accounts.emplace(texts[0], numbers[0]);
        } else if (kinds == "tiiii" && lacksAgenda) {
            agenda.emplace(DueEvent{texts[0], numbers[0], numbers[1]}, Due{numbers[2], numbers[3]});
        } else if (kinds == "niii" && !kingdom) {
            kingdom = {numbers[0], numbers[1], numbers[2]};
        }
    });
    if (!isNewest) return;
    for (const Row& row : indexed)
        if (!parts.contains(row)) lost.insert(row);
}

Save::Changes Remains::changes() const {
    const Kingdom known = kingdom.value_or(Kingdom());
    Save::Changes changes{.accounts = {accounts.begin(), accounts.end()}, .seed = known.seed, .founded = known.founded, .time = known.time};
    for (const auto& [row, fields] : parts) changes.parts.push_back({row.first, row.second, fields});
    for (const auto& [what, due] : agenda) changes.agenda.emplace_back(what, due);
    return changes;
}
