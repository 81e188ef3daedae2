// The script commands that bend the realm.
#include <fmt/format.h>

#include "app/play/command.h"
#include "app/play/steps.h"
#include "state/developer/cheatCtrl.h"
#include "state/kingdom/habits.h"

namespace play {
namespace {
Answer cheat(std::string name, std::string arguments) {
    const auto outcome = std::make_shared<std::optional<cheatCtrl::Outcome>>();
    VeskDGetCtrl<cheatCtrl>().reqCheat({std::move(name), std::move(arguments)}, [outcome](cheatCtrl::Outcome told) { *outcome = told; });
    step();
    if (!*outcome) Realm::running().step();  // the console speaks from within a timer, and no other runs before that ends
    if (!*outcome) return error("the realm did not answer, or could not save it");
    return {(*outcome)->isDone, (*outcome)->text};
}

std::string habitNames() {
    std::string names;
    for (const auto& [name, habit] : Habit::all()) names += fmt::format("{}{}", names.empty() ? "" : " ", name);
    return names;
}

const Command cheating("cheat", "NAME [ARGUMENT...]", [](Words& words) {
    const std::string name = words.word();
    return cheat(name, words.rest());
});

const Command waking("habits", "[all, none or NAME...]", [](Words& words) {  // alone it names them
    if (words.isEmpty()) return Answer{true, habitNames()};
    const Answer answer = cheat("habits", words.rest());
    return answer.ok ? answer : error(answer.text + "; there are " + habitNames());
});
}  // namespace
}  // namespace play
