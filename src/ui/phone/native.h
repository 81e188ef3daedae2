#pragma once
#include <initializer_list>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/object/value.h"

// Calls into the native side of the app. On the desktop, and where it has no such method, they do nothing and give nothing.

/// What it gives back, as the method's signature says.
enum class Gives : char { Nothing = 'V', Truth = 'Z', Number = 'I', Text = 'L' };
struct NativeMethod {
    std::string_view name;
    Gives gives = Gives::Nothing;
    std::string_view in = "UserSDKManager";
};
using NativeArguments = std::initializer_list<std::pair<std::string_view, engine::Value>>;

/// An answer as the kind that is expected; `otherwise` when there is none, or one of another kind.
template <class T>
auto answerOr(const std::optional<engine::Value>& answer, T otherwise) {
    return engine::Value{{"it", answer.value_or(engine::Value{})}}.value("it", otherwise);
}

/// A number that the phone may also send as a text; 0 where there is none.
int64_t wholeOf(const engine::Value& value);

std::optional<engine::Value> callAndroid(const NativeMethod& method, std::vector<engine::Value> arguments = {});
std::optional<engine::Value> callIos(const NativeMethod& method, const engine::Value& arguments = {});
/// The same method on both: Android takes the arguments in this order, iOS by their names.
std::optional<engine::Value> callNative(const NativeMethod& method, NativeArguments arguments = {});
