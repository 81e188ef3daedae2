#include "engine/object/value.h"

#include <nlohmann/json.hpp>

#include "engine/object/valueIn.h"

namespace engine {
namespace {
using Json = nlohmann::json;

constexpr int deepest = 200;  // no record is; what is would exhaust the stack

/// Makes a value of what the parser tells while it reads. Each answers whether that may go on.
class Reader {
public:
    bool null() { return take({}); }
    bool boolean(bool truth) { return take(truth); }
    bool number_integer(int64_t number) { return take(number); }
    bool number_unsigned(uint64_t number) { return take(number > INT64_MAX ? Value(double(number)) : Value(int64_t(number))); }
    bool number_float(double number, const std::string&) { return take(number); }
    bool string(std::string& text) { return take(text); }
    bool binary(Json::binary_t&) { return false; }
    bool start_array(size_t) { return open({}); }
    bool start_object(size_t) { return open(std::initializer_list<std::pair<std::string_view, Value>>{}); }
    bool key(std::string& key) { return open_.back().key = std::move(key), true; }
    bool end_array() { return close(); }
    bool end_object() { return close(); }
    bool parse_error(size_t, const std::string&, const Json::exception&) { return false; }

    Value whole;

private:
    struct Open {
        Value map;  // nothing: it is a list
        std::string key = {};
        Value::List items = {};
    };
    bool open(Value map) {
        open_.push_back({std::move(map)});
        return std::ssize(open_) <= deepest;
    }
    bool close() {
        Open done = std::move(open_.back());
        open_.pop_back();
        return take(done.map.isNothing() ? Value::list(std::move(done.items)) : std::move(done.map));
    }
    bool take(Value value) {
        if (open_.empty()) whole = std::move(value);
        else if (Open& in = open_.back(); in.map.isNothing()) in.items.push_back(std::move(value));
        else in.map.set(in.key, std::move(value));
        return true;
    }
    std::vector<Open> open_;
};

/// "line:column: " of the letter at that offset.
std::string placeIn(std::string_view json, size_t offset) {
    const std::string_view read = json.substr(0, offset);
    const auto line = 1 + std::count(read.begin(), read.end(), '\n');
    const size_t column = read.size() - (read.rfind('\n') + 1) + 1;
    return std::to_string(line) + ":" + std::to_string(column) + ": ";
}

Json toJson(const Value& value) {
    if (auto truth = value.truth()) return *truth;
    if (const std::string* text = value.text()) return *text;
    if (value.isNothing()) return nullptr;
    if (auto number = value.number()) {
        if (auto whole = value.whole()) return *whole;
        return *number;
    }
    if (!value.items().empty()) {
        Json list = Json::array();
        for (const Value& item : value.items()) list.push_back(toJson(item));
        return list;
    }
    Json map = Json::object();
    for (const auto& [key, item] : value.fields()) map[key] = toJson(item);
    return value == Value::list({}) ? Json::array() : map;
}
}  // namespace

Value::Value(std::initializer_list<std::pair<std::string_view, Value>> map) : data_(std::make_shared<Map>()) {
    for (const auto& [key, value] : map) set(key, value);
}

Value Value::list(std::vector<Value> items) {
    Value made;
    made.data_ = std::make_shared<List>(std::move(items));
    return made;
}

std::optional<Value> Value::parse(std::string_view json) {
    Reader reader;
    return Json::sax_parse(json, &reader) ? std::optional(std::move(reader.whole)) : std::nullopt;
}

std::string Value::faultOf(std::string_view json) {
    try {
        const Json whole = Json::parse(json);
        return "1:1: nested too deep";
    } catch (const Json::parse_error& fault) {
        const std::string_view text = fault.what();
        const size_t reason = text.find(": ", text.find(" column "));
        return placeIn(json, std::max<size_t>(fault.byte, 1) - 1) + std::string(reason == text.npos ? text : text.substr(reason + 2));
    } catch (const Json::exception& fault) {  // it names a number, in quotes, but not its place
        const std::string_view text = fault.what(), quoted = text.substr(text.find('\'') + 1);
        return placeIn(json, json.find(quoted.substr(0, quoted.find('\'')))) + "the number is too great";
    }
}

std::string Value::json() const { return toJson(*this).dump(-1, ' ', false, Json::error_handler_t::replace); }

const Value& Value::operator[](std::string_view key) const& { return valueIn(fields(), key); }

const Value::List& Value::items() const& {
    static const List none;
    const auto* list = std::get_if<std::shared_ptr<List>>(&data_);
    return list ? **list : none;
}

const Value::Map& Value::fields() const& {
    static const Map none;
    const auto* map = std::get_if<std::shared_ptr<Map>>(&data_);
    return map ? **map : none;
}

void Value::set(std::string_view key, Value value) {
    auto* map = std::get_if<std::shared_ptr<Map>>(&data_);
    // Copies share their fields until one of them changes.
    if (!map) data_ = std::make_shared<Map>();
    else if (map->use_count() > 1) data_ = std::make_shared<Map>(**map);
    (*std::get<std::shared_ptr<Map>>(data_))[std::string(key)] = std::move(value);
}

std::optional<bool> Value::truth() const {
    const bool* truth = std::get_if<bool>(&data_);
    return truth ? std::optional(*truth) : std::nullopt;
}

std::optional<int64_t> Value::whole() const {
    if (const int64_t* whole = std::get_if<int64_t>(&data_)) return *whole;
    const double* real = std::get_if<double>(&data_);
    if (real && std::trunc(*real) == *real && std::abs(*real) < 9.0e18) return static_cast<int64_t>(*real);
    return {};
}

std::optional<double> Value::number() const {
    if (const double* real = std::get_if<double>(&data_)) return *real;
    if (const int64_t* whole = std::get_if<int64_t>(&data_)) return static_cast<double>(*whole);
    return {};
}

const std::string* Value::text() const { return std::get_if<std::string>(&data_); }

bool Value::value(std::string_view key, bool otherwise) const { return (*this)[key].truth().value_or(otherwise); }
int Value::value(std::string_view key, int otherwise) const {
    const auto whole = (*this)[key].whole();
    return whole && *whole == static_cast<int>(*whole) ? static_cast<int>(*whole) : otherwise;
}
int64_t Value::value(std::string_view key, int64_t otherwise) const { return (*this)[key].whole().value_or(otherwise); }
double Value::value(std::string_view key, double otherwise) const { return (*this)[key].number().value_or(otherwise); }
std::string Value::value(std::string_view key, std::string_view otherwise) const {
    const std::string* text = (*this)[key].text();
    return text ? *text : std::string(otherwise);
}
std::string Value::value(std::string_view key, const char* otherwise) const { return value(key, std::string_view(otherwise)); }

bool Value::operator==(const Value& other) const {
    const auto mine = number(), theirs = other.number();
    if (mine && theirs) return whole() == other.whole() && *mine == *theirs;
    if (data_.index() != other.data_.index()) return false;
    if (std::holds_alternative<std::shared_ptr<List>>(data_)) return items() == other.items();
    if (std::holds_alternative<std::shared_ptr<Map>>(data_)) return fields() == other.fields();
    return data_ == other.data_;
}
}  // namespace engine
