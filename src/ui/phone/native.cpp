/*
 * Carries calls to the app's native side, addressed as class and method name. Android gets the
 * bare values in order with a JNI signature made from their types, iOS gets them with their names.
 * On desktop nothing is called and the result is empty.
 */
#include "ui/phone/native.h"

#include "engine/phone/phone.h"

using engine::Value;

static std::string typeName(const Value& value) {
    if (value.truth()) return "Z";
    return value.text() ? "Ljava/lang/String;" : "I";
}
static std::string signatureOf(Gives gives, const std::vector<Value>& arguments) {
    std::string signature = "(";
    for (const Value& argument : arguments) signature += typeName(argument);
    // Apart from Text, the values of Gives are the JNI letters themselves. Two texts that give a
    // text make "(Ljava/lang/String;Ljava/lang/String;)Ljava/lang/String;".
    return signature + ")" + (gives == Gives::Text ? "Ljava/lang/String;" : std::string(1, char(gives)));
}
static std::string pathOf(const NativeMethod& method) { return std::string(method.in) + "." + std::string(method.name); }

// Takes numbers and texts alike: "12" gives 12, and what can't be read gives 0.
int64_t wholeOf(const Value& value) { return (value.text() ? Value::parse(*value.text()).value_or(Value{}) : value).whole().value_or(0); }

std::optional<Value> callAndroid(const NativeMethod& method, std::vector<Value> arguments) {
    if (engine::platform() != engine::Platform::Android) return {};
    // Made first, because the arguments are moved away in the next statement.
    const std::string signature = signatureOf(method.gives, arguments);
    return engine::ask("native", pathOf(method), {{"signature", signature}, {"arguments", Value::list(std::move(arguments))}});
}

std::optional<Value> callIos(const NativeMethod& method, const Value& arguments) {
    if (engine::platform() != engine::Platform::Ios) return {};
    return engine::ask("native", pathOf(method), arguments);
}

std::optional<Value> callNative(const NativeMethod& method, NativeArguments arguments) {
    if (engine::platform() == engine::Platform::Ios) return callIos(method, arguments.size() ? Value(arguments) : Value());
    std::vector<Value> inOrder;
    // The names are lost here, so callers have to list arguments in the order of the Java method's
    // parameters.
    for (const auto& [name, value] : arguments) inOrder.push_back(value);
    return callAndroid(method, std::move(inOrder));
}
