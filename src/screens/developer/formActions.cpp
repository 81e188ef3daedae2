/*
 * Two buttons that open a form: one goes on as another account, the other lists the machines of
 * gSvrlist. Each hands toggleForm a button title, a function that furnishes the place and one that
 * acts on it. Both functions get the place as their argument, so what was typed is found there by
 * the control's name and no state is kept between them.
 */
#include "base/constants/svrlist.h"
#include "base/settings.h"
#include "base/text/colours.h"
#include "engine/widget/widgets.h"
#include "screens/developer/cheatAction.h"
#include "screens/developer/cheatView.h"
#include "screens/developer/dropBoxes.h"
#include "state/realm/accountService.h"
#include "ui/login.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/accountChange.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

static constexpr Setting<std::string> LoginView_UserName{"System:LoginView:UserName~string"};

// Buttons of the console that ask for something in one of its larger forms.

namespace {
// An empty id is refused before anything changes. Otherwise the name is stored and the account
// handed over before the login view opens, since that view logs in with them.
void changeAccount(const std::string& user) {
    if (user.empty()) return VeskDShowMsgTip("请输入账号的用户ID");  // please type the account's user id
    VeskDConfigSet(LoginView_UserName, user);
    // The device id stays that of the present account; the user and his authorisation are what
    // change.
    userSDKManager::goOnAs({user, userSDKManager::account().deviceId, accountService::authoriseTyped(user)});
    VeskDShowLoginView();  // logs out, and in again as that one
}
const CheatAction otherAccount("btnChangeUserClick", [](cheatView& console, std::string_view) {
    VeskDPlaySound();
    const auto furnish = [](engine::Node& place) {
        auto& frame = place.add(engine::create<engine::Image>());
        frame.setFrame("input_light");
        frame.setSize({400, 50});
        auto& user = place.add(engine::create<engine::EditBox>());
        // The button's function looks the field up by this name, so the two must change together.
        user.name = "TextField_user";
        user.setSize({380, 40});
        user.setStyle({.size = 20, .colour = COLOR3::BLACK, .align = engine::Align::Left});
        user.setMaxLength(100);
        user.setPlaceholder("账号的用户ID");
    };
    console.toggleForm(
        console.panel_changeUser, console.isShowChangeUser,
        {"切换账号", furnish, [](engine::Node& place) { changeAccount(place.find<engine::EditBox>("TextField_user")->text()); }});
});

const CheatAction remoteDebug("btnRemoteDebug", [](cheatView& console, std::string_view) {
    VeskDPlaySound();
    const auto furnish = [](engine::Node& place) {
        std::vector<commonDropBox::Entry> machines;
        for (const gSvrlist::Machine& machine : gSvrlist::ipConfig()) machines.push_back({machine.name, {{"ip", machine.ip}}});
        addDropBox(place, {.name = "DropBox_machine"}, std::move(machines));
    };
    const auto connect = [](engine::Node&) { VeskDShowMsgTip("这个客户端没有远程调试器"); };  // there is no debugger to connect
    console.toggleForm(console.panel_update, console.isShowUpdate, {"开启调试", furnish, connect});
});
}  // namespace
