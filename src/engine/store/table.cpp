#include "engine/store/table.h"

#include <charconv>

#include "engine/dev/log.h"
#include "engine/store/files.h"

namespace engine {
namespace {
int generation = 0;

template <class Number>
bool readNumber(std::string_view cell, Number& field) {
    if (cell.starts_with('+')) cell.remove_prefix(1);
    const auto [end, fault] = std::from_chars(cell.data(), cell.data() + cell.size(), field);
    return fault == std::errc() && end == cell.data() + cell.size();
}

/// Calls `read` for each part between the separators; false once it fails.
template <class Read>
bool readParts(std::string_view cell, char separator, Read read) {
    while (true) {
        const size_t end = std::min(cell.find(separator), cell.size());
        if (!read(cell.substr(0, end))) return false;
        if (end == cell.size()) return true;
        cell.remove_prefix(end + 1);
    }
}
}  // namespace

std::vector<CsvLine> parseCsv(std::string_view text) {
    std::vector<CsvLine> lines;
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    CsvLine line{1, {""}};
    bool quoted = false;
    int number = 1;
    const auto endLine = [&] {
        if (line.cells.size() > 1 || !line.cells[0].empty()) lines.push_back(std::move(line));
        line = {number, {""}};
    };
    for (size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '\n') ++number;
        if (quoted) {
            if (c != '"') line.cells.back() += c;
            else if (i + 1 < text.size() && text[i + 1] == '"') line.cells.back() += text[++i];
            else quoted = false;
        } else if (c == '"') quoted = true;
        else if (c == ',') line.cells.emplace_back();
        else if (c == '\n') endLine();
        else if (c != '\r') line.cells.back() += c;
    }
    endLine();
    return lines;
}

bool readCell(std::string_view cell, bool& field) {
    field = cell == "1" || cell == "true";
    return field || cell == "0" || cell == "false";
}
bool readCell(std::string_view cell, int& field) { return readNumber(cell, field); }
bool readCell(std::string_view cell, int64_t& field) { return readNumber(cell, field); }
bool readCell(std::string_view cell, float& field) { return readNumber(cell, field); }
bool readCell(std::string_view cell, double& field) { return readNumber(cell, field); }
bool readCell(std::string_view cell, std::string& field) {
    field = cell;
    return true;
}
bool readCell(std::string_view cell, Value& field) {
    const auto parsed = Value::parse(cell);
    if (parsed) field = *parsed;
    return parsed.has_value();
}
bool readCell(std::string_view cell, std::vector<int64_t>& field) {
    return readParts(cell, '|', [&](std::string_view part) { return readNumber(part, field.emplace_back()); });
}
bool readCell(std::string_view cell, std::vector<std::string>& field) {
    return readParts(cell, '|', [&](std::string_view part) { field.emplace_back(part); return true; });
}
bool readCell(std::string_view cell, std::vector<std::pair<int64_t, int64_t>>& field) {
    return readParts(cell, '|', [&](std::string_view part) {
        const size_t colon = part.find(':');
        auto& [id, count] = field.emplace_back();
        return colon != std::string_view::npos && readNumber(part.substr(0, colon), id) && readNumber(part.substr(colon + 1), count);
    });
}

void readTable(std::string_view name, const ColumnReaders& readers, const std::function<void*(std::string_view key)>& add) {
    const std::string path = "tables/" + std::string(name) + ".csv";
    const auto fault = [&](int line, const std::string& what) { log(LogLevel::Error, "tables", path + ":" + std::to_string(line) + ": " + what); };
    const auto text = readFile(path);
    if (!text) return fault(0, "no such table");
    const std::vector<CsvLine> lines = parseCsv(*text);
    if (lines.empty()) return fault(1, "the line with the columns' names is missing");

    std::vector<const std::function<bool(void*, std::string_view)>*> byColumn;
    for (const std::string& column : lines[0].cells) {
        const auto reader = std::find_if(readers.begin(), readers.end(), [&](const auto& each) { return each.first == column; });
        if (reader == readers.end()) fault(1, "nothing reads the column " + column);
        byColumn.push_back(reader == readers.end() ? nullptr : &reader->second);
    }
    for (const auto& [column, read] : readers)
        if (std::find(lines[0].cells.begin(), lines[0].cells.end(), column) == lines[0].cells.end()) fault(1, "the column " + std::string(column) + " is missing");

    for (size_t i = 1; i < lines.size(); ++i) {
        const auto& [number, cells] = lines[i];
        if (cells.size() > byColumn.size()) fault(number, "more cells than columns");
        void* row = add(cells[0]);
        for (size_t c = 0; c < std::min(cells.size(), byColumn.size()); ++c)
            if (byColumn[c] && !cells[c].empty() && !(*byColumn[c])(row, cells[c])) fault(number, lines[0].cells[c] + " can't be '" + cells[c] + "'");
    }
}

int tableGeneration() { return generation; }
void reloadTables() { ++generation; }
}  // namespace engine
