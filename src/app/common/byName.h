#pragma once
#include "engine/phone/phone.h"

/// What the service or controller of that name answers; `otherwise` when there is none, or when it answers something else.
template <class T>
auto VeskDAsk(std::string_view module, std::string_view operation, T otherwise, const engine::Value& arguments = {}) {
    const auto answer = engine::ask(module, operation, arguments);
    return engine::Value{{"it", answer.value_or(engine::Value{})}}.value("it", otherwise);
}
