/*
 * Brings a developer's cheats and grants to the realm as requests. A typed command goes to obey(),
 * which finds the cheat by name and runs it with the rest of the line; a command with named fields
 * is first turned into such a line by inOrderOf(). Grants of items and troops take their own way,
 * with canBeGranted() as their check. Both ways ask mayCheat() inside the realm's step before they
 * change anything.
 */
#include "state/developer/cheatCtrl.h"

#include <fmt/format.h>

#include "base/lists.h"
#include "base/records/player.h"
#include "base/text/folding.h"
#include "engine/dev/log.h"
#include "engine/phone/phone.h"
#include "state/army/armyltCtrl.h"
#include "state/army/troopIds.h"
#include "state/developer/cheats.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/player/lord.h"

namespace {
// An error of 0 means done, and even then there may be a text, as with the lines of help.
struct Verdict {
    ErrCode err = gErrDef::Err_None;
    std::string text;
};

std::string helpLines() {
    std::string lines;
    for (const Cheat* cheat : Cheat::all()) lines += (lines.empty() ? "" : "\n") + cheat->helpLine();
    return lines;
}

// The build is checked before all else, so that even help is refused outside a developer build.
// "help" is answered before the names are looked up, so a cheat of that name would never run.
Verdict obey(Realm& realm, const cheatCtrl::Command& typed) {
    if (!cheatCtrl::mayCheat()) return {gErrDef::ERR_NO_PERMISSION, "only a developer build takes cheats"};
    if (typed.command == "help") return {.text = helpLines()};
    const Cheat* cheat = Cheat::named(typed.command);
    if (!cheat) return {gErrDef::Err_CMD_NOT_FOUND, "no cheat is called " + typed.command + "; see cheat help"};
    // Has to come before the run, so that the cheat's draws already use the dice chosen by its
    // name and the player.
    realm.useDiceOf("cheat " + typed.command, realm.uid());
    const ErrCode err = cheat->run(realm, typed.param);
    if (err == Cheat::done) return {};
    // Wrong arguments are answered with the line of help alone; other errors put their number in
    // front of it.
    return {err, err == Cheat::misused ? cheat->helpLine() : fmt::format("refused with error {}; {}", err, cheat->helpLine())};
}

/// The fields in the order of the cheat's arguments. Where they don't fit these, its line of help, which no cheat takes.
std::string inOrderOf(const Cheat& cheat, const std::map<std::string, int64_t>& fields) {
    // For a cheat with the arguments "LEVEL [SECONDS]", the fields level 5 and seconds 60 become
    // "5 60 ", whatever their order in the map. The brackets of optional arguments are dropped and
    // both names folded before they are compared.
    std::string line;
    size_t used = 0;
    CheatWords arguments(cheat.arguments());
    for (std::string argument; arguments.take(argument); ++used) {
        std::erase_if(argument, [](char letter) { return letter == '[' || letter == ']'; });
        const auto* field = findIn(fields, foldedText(argument), [](const auto& each) { return foldedText(each.first); });
        // Arguments go by position, so nothing may follow a gap. With seconds alone, LEVEL stops
        // the loop at 0 used of 1 field, and the count below tells that one was left over.
        if (!field) break;
        line += fmt::format("{} ", field->second);
    }
    // Unequal counts also reveal a field whose name the cheat doesn't know. No fields at all give
    // an empty line, and the cheat's own reading decides whether that will do.
    return used == fields.size() ? line : cheat.helpLine();
}

/// Points of single activities: they are kept like any currency, but count as none elsewhere.
bool isActivityPoint(ItemId id) {
    using namespace gIDType;
    const ItemId points[] = {DEVIL_VALLEY_POINT,
                             ROYAL_SUMMONS_EXP,
                             ROYAL_SUMMONS_GOLD,
                             ROYAL_SUMMONS_EXCHANGE,
                             RADIANCE_WAR_EXPLOT,
                             RADIANCE_WAR_STARLIGHT,
                             LEGEND_LORD_POINTS,
                             1634,
                             1635,
                             1636,
                             1637,
                             1654};
    return std::ranges::find(points, id) != std::end(points);
}

// Tells whether a stack may go through reqAddGameItem. Troops, ids listed in gIDDef and activity
// points pass by their id; the rest is judged by its kind.
bool canBeGranted(const ItemStack& stack) {
    constexpr int64_t mostCopies = 1000;  // of an item whose copies end one by one
    if (stack.count < -Cheat::greatest || stack.count > Cheat::greatest) return false;
    if (armyltCtrl::troop(stack.id) || gIDDef::contains(stack.id) || isActivityPoint(stack.id)) return true;
    const auto type = serviceFunctions::getIDType(stack.id);
    // Compares by order: kinds other than ITEM pass from GOLD upwards, so a new kind has to be
    // numbered on the right side of GOLD.
    if (type != gIDType::ITEM) return type >= gIDType::GOLD;  // the kinds of currencies begin there
    // An item needs a known type. One with a lifetime passes with 1000 copies but not with 1001; a
    // negative count is not held back by this limit.
    return backpackltCtrl::getItemType(stack.id) && (!backpackltCtrl::getLifetime(stack.id) || stack.count <= mostCopies);
}
}  // namespace

bool cheatCtrl::mayCheat() { return engine::build() == engine::Build::Developer; }

void cheatCtrl::reqCheat(Command command, std::function<void(Outcome)> note) {
    // Without a note the outcome goes to the log, where a success that has no text leaves no line.
    if (!note)
        note = [](const Outcome& outcome) {
            if (!outcome.text.empty()) engine::log(engine::LogLevel::Warning, "cheats", outcome.text);
        };
    request("reqCheat", {}, [=](Realm& realm) {
        const Verdict verdict = obey(realm, command);
        // A refusal is told at once, but a success is handed to afterSaving(), so that nobody
        // hears of a change before it is kept.
        if (verdict.err) note({false, verdict.text});
        else realm.afterSaving([=] { note({true, verdict.text}); });
        return verdict.err;
    });
}

void cheatCtrl::reqCheat(std::string_view name, const std::map<std::string, int64_t>& fields) {
    // An unknown name is sent on with no arguments, so that obey() refuses it with the same words
    // as a typed one.
    const Cheat* cheat = Cheat::named(name);
    reqCheat(Command{std::string(name), cheat ? inOrderOf(*cheat, fields) : ""});
}

void cheatCtrl::Request(const std::string& module, const std::string& request, const std::optional<engine::Value>& data) {
    const std::string asked = fmt::format("{},{} with {}", module, request, data ? data->json() : "no data");
    // The parameter named request hides the method, hence this->. The text was made beforehand
    // because the step keeps its own copy and not the caller's references.
    this->request("Request", {}, [asked](Realm&) {
        engine::log(engine::LogLevel::Warning, "cheats", "the realm has no protocol of numbered requests: " + asked);
        return gErrDef::Err_CMD_NOT_FOUND;
    });
}

void cheatCtrl::reqAddGameItem(std::vector<ItemStack> list) {
    request("reqAddGameItem", {}, [=](Realm& realm) -> ErrCode {
        if (!mayCheat()) return gErrDef::ERR_NO_PERMISSION;
        // The whole list is checked before the first stack is given: one faulty stack refuses them
        // all, and nothing is half granted.
        if (const auto faulty = std::ranges::find_if_not(list, canBeGranted); faulty != list.end()) {
            engine::log(engine::LogLevel::Warning, "cheats", fmt::format("{} of {} can't be granted", faulty->count, faulty->id));
            return gErrDef::ERR_ITEM_INVALID;
        }
        // Lives until the step returns, so it spans the changes of the whole list and not those of
        // one stack.
        const PowerChange power(realm);
        for (const auto& [id, count] : list) {
            if (armyltCtrl::troop(id)) changeTroops(realm, realm.uid(), {{id, count}});
            else gain(realm, realm.uid(), {{id, count}});
        }
        realm.post(MESSAGE_CHEAT_ADDITEM_SUCCESS{});
        return gErrDef::Err_None;
    });
}
