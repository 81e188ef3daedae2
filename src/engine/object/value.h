#pragma once
#include <cstdint>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {
/// A record from outside: nothing, truth value, number, text, list or map. Reading never fails: what is absent or of another
/// kind gives the stated default.
class Value {
public:
    using List = std::vector<Value>;
    using Map = std::map<std::string, Value, std::less<>>;

    Value() = default;
    Value(bool truth) : data_(truth) {}
    Value(int number) : data_(int64_t{number}) {}
    Value(int64_t number) : data_(number) {}
    Value(double number) : data_(number) {}
    Value(const char* text) : data_(std::string(text)) {}
    Value(std::string_view text) : data_(std::string(text)) {}
    Value(const std::string& text) : data_(text) {}
    Value(std::initializer_list<std::pair<std::string_view, Value>> map);
    static Value list(std::vector<Value> items);

    static std::optional<Value> parse(std::string_view json);
    /// Where and why that failed: "line:column: reason".
    static std::string faultOf(std::string_view json);
    std::string json() const;

    const Value& operator[](std::string_view key) const&;
    const List& items() const&;
    const Map& fields() const&;
    // They are copies where the value ends with its expression, so a loop may run over them.
    Value operator[](std::string_view key) && { return std::as_const(*this)[key]; }
    List items() && { return std::as_const(*this).items(); }
    Map fields() && { return std::as_const(*this).fields(); }
    void set(std::string_view key, Value value);  // makes this a map

    bool value(std::string_view key, bool otherwise) const;
    int value(std::string_view key, int otherwise) const;
    int64_t value(std::string_view key, int64_t otherwise) const;
    double value(std::string_view key, double otherwise) const;
    std::string value(std::string_view key, const char* otherwise) const;
    std::string value(std::string_view key, std::string_view otherwise) const;

    std::optional<bool> truth() const;
    std::optional<int64_t> whole() const;  // also a real number without a fraction
    std::optional<double> number() const;
    const std::string* text() const;

    bool isNothing() const { return std::holds_alternative<std::monostate>(data_); }
    bool operator==(const Value& other) const;

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, std::shared_ptr<List>, std::shared_ptr<Map>> data_;
};
}  // namespace engine
