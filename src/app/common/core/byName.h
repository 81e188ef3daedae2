#pragma once
#include "engine/phone/phone.h"

/// An answer as the kind that is expected; `otherwise` when there is none, or one of another kind.
template <class T>
auto answerOr(const std::optional<engine::Value>& answer, T otherwise) {
    return engine::Value{{"it", answer.value_or(engine::Value{})}}.value("it", otherwise);
}
/// What the service or controller of that name answers; `otherwise` when there is none, or when it answers something else.
template <class T>
auto VeskDAsk(std::string_view module, std::string_view operation, T otherwise, const engine::Value& arguments = {}) {
    return answerOr(engine::ask(module, operation, arguments), otherwise);
}
