#pragma once
#include <functional>
#include <string>
#include <type_traits>

/// What `write` says with i18n(), to be saved: its keys, which readKeptText() turns into the language that the player has by then.
std::string keptText(const std::function<std::string()>& write);
/// The same of a function that names something: keptText(itemDesRead::getName, id).
template <class... Of>
std::string keptText(std::string (*write)(Of...), std::type_identity_t<Of>... of) {
    return keptText([&] { return write(of...); });
}
/// Other texts come back unchanged.
std::string readKeptText(std::string text);
