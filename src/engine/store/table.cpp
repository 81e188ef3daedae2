#include "engine/store/table.h"

#include <charconv>

#include "engine/dev/log.h"
#include "engine/store/files.h"

namespace engine {
namespace {
int generation = 0;

/// The cells of the line that begins at `text`, which moves on to the next one. A quoted cell may hold commas and line breaks.
std::vector<std::string> takeLine(std::string_view& text, int& line) {
    std::vector<std::string> cells(1);
    bool quoted = false;
    size_t at = 0;
    for (; at < text.size() && (quoted || text[at] != '\n'); ++at) {
        const char c = text[at];
        if (c == '\n') ++line;
        if (c == '"' && quoted && at + 1 < text.size() && text[at + 1] == '"') cells.back() += text[++at];
        else if (c == '"') quoted = !quoted;
        else if (c == ',' && !quoted) cells.emplace_back();
        else if (c != '\r') cells.back() += c;
    }
    text.remove_prefix(std::min(at + 1, text.size()));
    ++line;
    return cells;
}

std::vector<std::string_view> split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        const size_t end = std::min(text.find(separator), text.size());
        parts.push_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

template <class T>
bool parse(std::string_view text, T& value) {
    const auto read = std::from_chars(text.data(), text.data() + text.size(), value);
    return read.ec == std::errc{} && read.ptr == text.data() + text.size() && std::isfinite(value);
}
}  // namespace

std::vector<CsvLine> parseCsv(std::string_view text) {
    std::vector<CsvLine> lines;
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    for (int next = 1; !text.empty();) {
        const int number = next;
        std::vector<std::string> cells = takeLine(text, next);
        if (cells.size() > 1 || !cells[0].empty()) lines.push_back({number, std::move(cells)});
    }
    return lines;
}

void readTable(std::string_view name, const std::function<void(const Cells&, std::string_view key)>& each) {
    Cells cells;
    cells.file_ = "tables/" + std::string(name) + ".csv";
    const auto bytes = readFile(cells.file_);
    if (!bytes) return logOnce(LogLevel::Error, "table", cells.file_ + " is missing");
    std::vector<CsvLine> lines = parseCsv(*bytes);
    if (lines.empty()) return cells.fault("the line with the columns' names is missing");
    cells.columns_ = std::move(lines[0].cells);
    for (size_t i = 1; i < lines.size(); ++i) {
        cells.line_ = std::move(lines[i]);
        if (cells.line_.cells.size() > cells.columns_.size()) cells.fault("more cells than columns");
        each(cells, cells.line_.cells[0]);
    }
}

std::optional<int64_t> numberIn(std::string_view key) {
    int64_t number = 0;
    return parse(key, number) && std::to_string(number) == key ? std::optional(number) : std::nullopt;
}

int tableGeneration() { return generation; }
void reloadTables() { ++generation; }

void reportMissingRow(std::string_view table, std::string_view key) {
    logOnce(LogLevel::Error, "table", "tables/" + std::string(table) + ".csv has no row " + std::string(key));
}

void Cells::fault(std::string_view what) const {
    log(LogLevel::Error, "table", file_ + ":" + std::to_string(line_.number) + ": " + std::string(what));
}

std::string_view Cells::cell(std::string_view column) const {
    column.remove_prefix(column.rfind('.') + 1);
    if (next_ >= columns_.size() || columns_[next_] != column)
        next_ = size_t(std::find(columns_.begin(), columns_.end(), column) - columns_.begin());
    if (next_ == columns_.size()) logOnce(LogLevel::Error, "table", file_ + " has no column " + std::string(column));
    const size_t at = next_++;
    return at < line_.cells.size() ? std::string_view(line_.cells[at]) : std::string_view();
}

template <class T>
void Cells::number(std::string_view column, T& field) const {
    const std::string_view text = cell(column);
    if (T value{}; text.empty() || parse(text, value)) field = text.empty() ? field : value;
    else fault(std::string(column) + " is no number: " + std::string(text));
}
void Cells::operator()(std::string_view column, int& field) const { number(column, field); }
void Cells::operator()(std::string_view column, int64_t& field) const { number(column, field); }
void Cells::operator()(std::string_view column, float& field) const { number(column, field); }
void Cells::operator()(std::string_view column, double& field) const { number(column, field); }

void Cells::operator()(std::string_view column, std::string& field) const {
    if (const std::string_view text = cell(column); !text.empty()) field = text;
}
void Cells::operator()(std::string_view column, bool& field) const {
    const std::string_view text = cell(column);
    if (text == "yes" || text == "no") field = text == "yes";
    else if (!text.empty()) fault(std::string(column) + " is neither yes nor no: " + std::string(text));
}
void Cells::operator()(std::string_view column, Value& field) const {
    const std::string_view text = cell(column);
    if (text.empty()) return;
    if (auto value = Value::parse(text)) field = *value;
    else fault(std::string(column) + " is no JSON: " + std::string(text));
}
void Cells::operator()(std::string_view column, std::vector<int64_t>& field) const {
    const auto parts = split(cell(column), '|');
    if (!parts.empty()) field.clear();
    for (const std::string_view part : parts)
        if (int64_t value = 0; parse(part, value)) field.push_back(value);
        else fault(std::string(column) + " is no number: " + std::string(part));
}
void Cells::operator()(std::string_view column, std::vector<std::string>& field) const {
    if (const auto parts = split(cell(column), '|'); !parts.empty()) field.assign(parts.begin(), parts.end());
}
void Cells::operator()(std::string_view column, std::vector<std::pair<int64_t, int64_t>>& field) const {
    const auto parts = split(cell(column), '|');
    if (!parts.empty()) field.clear();
    for (const std::string_view part : parts) {
        const size_t colon = std::min(part.find(':'), part.size());
        std::pair<int64_t, int64_t> entry{0, 1};
        const bool counted = colon < part.size();
        if (parse(part.substr(0, colon), entry.first) && (!counted || parse(part.substr(colon + 1), entry.second))) field.push_back(entry);
        else fault(std::string(column) + " holds no id:count: " + std::string(part));
    }
}
}  // namespace engine
