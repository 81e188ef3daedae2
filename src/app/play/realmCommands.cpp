// What a script does past the screens: with the realm, the login, the bus and the phone.
#include <fmt/format.h>

#include "app/MyApp.h"
#include "app/play/command.h"
#include "app/play/steps.h"
#include "engine/net/net.h"
#include "engine/phone/phone.h"
#include "engine/time/clock.h"
#include "state/army/troopIds.h"
#include "state/developer/cheatCtrl.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "ui/login.h"

namespace play {
namespace {
bool isWithinReason(double number) { return std::abs(number) <= double(Cheat::greatest); }
Answer forDevelopersOnly() { return error("only a developer build takes cheats"); }
bool isKnown(double id) { return isWithinReason(id) && (gIDDef::contains(int64_t(id)) || bool(serviceFunctions::getIDType(int64_t(id)))); }
Answer noSuchItem(double id) { return error(fmt::format("no item or resource has the number {:.15g}", id)); }
int64_t owned(double id) { return ownCount(int64_t(id)); }

const Command giving("give", "ITEM COUNT", [](Words& words) {
    const auto id = words.number(), count = words.number();
    if (!id || !count || !isWithinReason(*count)) return misused();
    if (!cheatCtrl::mayCheat()) return forDevelopersOnly();
    if (!isKnown(*id)) return noSuchItem(*id);
    Realm::running().request("give", {}, [=](Realm& realm) -> ErrCode {
        gain(realm, realm.uid(), {{int64_t(*id), int64_t(*count)}});
        return 0;
    });
    step();
    return Answer();
});

const Command movingTheClock("clock", "SECONDS [away]", [](Words& words) {
    const auto seconds = words.number();
    const bool isAway = words.word() == "away" && Realm::seen().isClockByHand();
    if (!seconds || !isWithinReason(*seconds)) return misused();
    if (!Realm::seen().isClockByHand() && !cheatCtrl::mayCheat()) return forDevelopersOnly();
    onlooker().beforeAction();
    isAway ? engine::moveHandClock(int64_t(*seconds)) : Realm::running().moveClock(int64_t(*seconds));
    step();
    onlooker().afterAction();
    return Answer();
});

const Command counting("have", "ID", [](Words& words) {
    const auto id = words.number();
    if (!id) return misused();
    return isKnown(*id) ? Answer{true, std::to_string(owned(*id))} : noSuchItem(*id);
});

const Command expecting("expect have", "ID COUNT", [](Words& words) {
    const auto id = words.number(), count = words.number();
    if (!id || !count) return misused();
    if (!isKnown(*id)) return noSuchItem(*id);
    if (waitUntil([&] { return owned(*id) == int64_t(*count); })) return Answer();
    return error(fmt::format("he has {} of {}, not {}", owned(*id), int64_t(*id), int64_t(*count)));
});

const Command loggingIn("login", "[ACCOUNT]", [](Words& words) {  // none: the same player again
    const std::string account = words.rest();
    if (!account.empty() && account != MyApp::account() && !cheatCtrl::mayCheat()) return forDevelopersOnly();
    onlooker().beforeAction();
    MyApp::login(account.empty() ? std::string(MyApp::account()) : account);
    onlooker().afterAction();
    return Answer();
});

const Command loggingOut("logout", "", [](Words&) {
    onlooker().beforeAction();
    VeskDShowLoginView();
    return Answer();
});

const Command posting("post", "MESSAGE", [](Words& words) {
    const std::string message = words.word();
    messageBus::post(message);
    step();
    return messageBus::getMessageByDefine(message) ? Answer() : error("no message is called " + message);
});

const Command calling("fromPhone", "CALL_BACK [TEXT]", [](Words& words) {  // what happens outside the game: a screenshot, a link
    const std::string name = words.word();
    onlooker().beforeAction();
    engine::callFromPhone(name, words.rest());
    step();
    return Answer();
});

const ScriptCommand serving("service", "SETTING PATH TEXT", [](Words& words) {  // one that the installation names, as GAME_NOTICE_ADDRESS
    const std::string setting = words.word(), path = words.word(), text = words.rest();
    if (!setting.starts_with("GAME_") || text.empty()) return misused();
    if (!cheatCtrl::mayCheat()) return forDevelopersOnly();
    const std::string address = "https://" + setting + ".invalid";
    setenv(setting.c_str(), address.c_str(), true);
    engine::playService(address + path, text);
    return Answer();
});

const Command quitting("quit", "", [](Words&) {
    engine::quit();
    return Answer();
});
}  // namespace
}  // namespace play
