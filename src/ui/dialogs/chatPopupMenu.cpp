/*
 * Builds the column of buttons that pops up for a player in the chat and carries out the one that
 * is tapped. initData() keeps the player in other_, turns the ids into buttons and binds each to
 * choose(), which runs act() and then, with a few exceptions, tells handle_ and closes the menu.
 * labelOf() and act() both look into other_, so the index bound to a button must keep matching the
 * lists there. Expelling a member goes through expel(), which asks first and reports from its own
 * callback. handle_ is read at the tap, so it may be set before or after initData().
 */
#include "ui/dialogs/chatPopupMenu.h"

#include "base/constants/allianceDef.h"
#include "base/constants/chatConst.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/worldMapDef.h"
#include "base/lists.h"
#include "base/records/chatRecord.h"
#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "engine/scene/part.h"
#include "state/alliance/allianceMgr.h"
#include "state/chat/chatCtrl.h"
#include "state/player/gametop.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/chat/chatLinks.h"
#include "ui/chat/chatMenuHandlerMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/panels/asking.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/openers.h"
#include "ui/panels/panels.h"
#include "ui/phone/device.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(chatPopupMenu)

using namespace chatConst::OpId;

chatPopupMenu::chatPopupMenu() : touchBaseView("chatPopupMenu") {
    setBackGround(102);
    // The panel moves up by the inset that the device reports at its lower edge; without an answer
    // it stays where the layout put it.
    if (const auto area = engine::ask("device", "safeArea"))
        panel_.setPosition(panel_.position() + engine::Vec2(0, float(area->value("bottom", 0))));
}

void chatPopupMenu::open(const engine::Value& record) {
    // This column serves a record that brings no ids; a record with ids replaces it entirely
    // rather than adding to it.
    std::vector<int> actions{OpCoordinate, OpViewInfo, OpSendEmail, OpSendFlower, OpShield, OpCopy, OpReportHeadImg};
    if (!record["data"].items().empty()) actions.clear();
    // An entry that isn't a whole number becomes OpViewInfo, so there are as many buttons as
    // entries.
    for (const engine::Value& id : record["data"].items()) actions.push_back(int(id.whole().value_or(OpViewInfo)));
    const std::string name = record.value("name", "Samira");
    initData(name, actions,
             {.playerId = record.value("playerId", int64_t{200001}),
              .nickName = name,
              .avatarUrl = "1",
              .content = name,
              .coordinates = {{512, 300}}});
}

// --- The column

static bool harms(int id) {
    // Being in this list only turns a button red; what it does is decided in act().
    static constexpr int all[] = {OpShield,        OpForbidLord,      OpShieldThisLord, OpShieldThisAlliance, OpReport,
                                  OpReportHeadImg, OnKickOutAlliance, OpRemainsReport,  OpDeleteMsg};
    return std::ranges::find(all, id) != std::end(all);
}

// other_ is filled first, because the shield check and labelOf() read it while the column is
// built.
void chatPopupMenu::initData(std::string_view name, std::vector<int> data, OperatedPlayer other) {
    constexpr float step = 75, edge = 60;
    other_ = std::move(other);
    name_.setText(name);
    // The swap comes before the sorting, so that OpUnShield takes the place of its own id and not
    // that of OpShield.
    if (VeskDGetCtrl<chatCtrl>().isShielded(other_.playerId)) std::ranges::replace(data, OpShield, OpUnShield);
    // The buttons are stacked upwards, so with descending ids the highest one ends up at the
    // bottom of the column. Equal ids become neighbours but are not merged, which lets several
    // coordinates stand in one menu.
    std::ranges::sort(data, std::greater());
    // Seven actions give 60 + 7 * 75 = 585. The panel and its plate take that height and the title
    // sits on top of it.
    const float height = edge + step * float(data.size());
    panel_.setSize({panel_.size().w, height});
    plate_.setSize({plate_.size().w, height});
    title_.setPosition({title_.position().x, height});
    button_.setVisible(!data.empty());
    size_t named = 0;  // coordinates and players are told apart by their order
    for (const int id : data) {
        const bool isFirst = tableBtnList_.empty();
        // The button of the layout itself serves as the first one, and the others are cloned from
        // it. By then it already carries the first action's look, so tag, frames, title, icon and
        // click handler are set anew on each clone.
        const auto button = isFirst ? engine::Ref(&button_) : engine::Ref(dynamic_cast<engine::Button*>(button_.clone().get()));
        if (!isFirst) panel_.add(button);
        // Two OpCoordinate entries get the indices 0 and 1, which pick the first and second of
        // other_.coordinates. Ids other than these two don't use the index and get 0.
        const size_t index = id == OpCoordinate || id == OpViewPlayer ? named++ : 0;
        button->tag = id;
        button->setFrames(harms(id) ? "btn_red" : "btn_blue");
        // The list still lacks this button, so its size is the button's place from below: y is 50,
        // then 125, then 200.
        button->setPosition({button_.position().x, 50 + step * float(tableBtnList_.size())});
        button->setTitle(labelOf(id, index));
        // The frame's name is put together from the id, so an id that is newly offered needs a
        // picture named in this way.
        engine::part<engine::Image>(*button, "Image_icon").setFrame("player_op" + std::to_string(id));
        button->onClick([this, id, index] { choose(id, index); });
        tableBtnList_.push_back(button);
    }
}

// Null means that the menu has no such button. For a blocked player OpShield isn't found, because
// initData() made it OpUnShield. Where an id stands several times, this can't tell its buttons
// apart.
engine::Button* chatPopupMenu::getBtnByTag(int id) const {
    const auto* found = findIn(tableBtnList_, id, [](const auto& button) { return int(button->tag); });
    return found ? found->get() : nullptr;
}

// Coordinates and named players take their label from the message's data, the others from a text.
// An index beyond the list gives an empty label; the button itself stays.
std::string chatPopupMenu::labelOf(int id, size_t coordinateIndex) const {
    if (id == OpViewPlayer) {
        if (coordinateIndex >= other_.players.size()) return "";
        const ChatPartner& named = other_.players[coordinateIndex];
        return formatPlayerName(named.abbr, named.nickName);
    }
    if (id == OpCoordinate) {
        if (coordinateIndex >= other_.coordinates.size()) return "";
        const auto [x, y] = other_.coordinates[coordinateIndex];
        return i18n("common_text_465", {{"x", std::to_string(x)}, {"y", std::to_string(y)}});
    }
    // These ids take their text from here and never reach the lookup in OpConfig below.
    switch (id) {
        case OpSendEmail:
            return i18n("chat_text_69");  // as the chat's page is called
        case OpRemainsReport:
            return i18n("common_text_1451");
        case OpSetCaptain:
            return i18n("pyramid_btn_17");
        case OpCancleCaptain:
            return i18n("pyramid_btn_18");
    }
    // An id that the configuration doesn't know leaves its button without a label.
    const chatConst::Operation* operation = chatConst::OpConfig(id);
    return operation ? i18n(operation->des) : "";
}

// --- What they do

void chatPopupMenu::choose(int id, size_t coordinateIndex) {
    VeskDPlaySound();
    act(id, coordinateIndex);
    // expel() tells handle_ and closes the menu itself once the player has agreed; doing it here
    // would report an expulsion that may yet be declined. A tapped coordinate is neither reported
    // nor does it close the menu from here.
    if (id == OnKickOutAlliance || id == OpCoordinate) return;
    handle_(id);
    // After OpBuy the menu stays open, though handle_ has been told.
    if (id != OpBuy) closePanel();
}

// Each case works on the player in other_, save OpViewPlayer, which turns to one whom the message
// names. Many cases return the call directly; void() drops the result where a call has one.
void chatPopupMenu::act(int id, size_t coordinateIndex) {
    const OperatedPlayer& who = other_;
    // Lords and alliances share this one message: the operation says whether to add or remove, and
    // the target holds either a uid or an aid.
    const auto onBoard = [&](gAShieldListOperate operation, ShieldTarget target) {
        VeskDSendMessage(MESSAGE_ALLIANCE_OPERATE_SHIELD_LIST{
            .opType = operation, .opList = target, .nickName = who.nickName, .abbr = who.allianceAbbr});
    };
    auto& actions = gChatMgrs().getMgr<chatMenuHandlerMgr>();
    switch (id) {
        case OpViewInfo:
            return VeskDSendMessage(MESSAGE_CHAT_REQUEST_LORD_INFO{.playerID = who.playerId, .kid = who.kid});
        case OpViewPlayer:
            // The request carries the named player's id without a kingdom, unlike OpViewInfo,
            // which passes on the one it knows.
            if (coordinateIndex < who.players.size())
                VeskDSendMessage(MESSAGE_CHAT_REQUEST_LORD_INFO{.playerID = who.players[coordinateIndex].playerId});
            return;
        case OpSendFlower:
            // When the player's kingdom isn't known, the own one is assumed.
            return void(VeskDOpenPanel("flowerSendView", {{"playerId", who.playerId}, {"kid", who.kid.value_or(gametop::getKingdomID())}}));
        case OpSendEmail:
            return void(VeskDCreateChatView(who.playerId, who.nickName, who.allianceAbbr));
        case OpShield:
            return VeskDSendMessage(MESSAGE_CHAT_REQUEST_SHIELD_USER{who.playerId, who.nickName});
        case OpUnShield:
            return VeskDSendMessage(MESSAGE_CHAT_REQUEST_UNSHIELD_USER{who.playerId, who.nickName});
        case OpCopy:
            return VeskDCopyText(who.content);
        case OpInvite:
            return actions.invite(who.playerId, who.kid.value_or(0));
        case OpJoin:
            return actions.join(who.allianceId);
        case OpViewAlliance:
            return actions.viewAlliance(who.allianceId);
        case OpTranslate:
            // Translating and showing the original need the message itself; a menu that was opened
            // without one does nothing here.
            return who.data ? actions.onMenuTranslate(who.data) : void();
        case OpOriginText:
            return who.data ? actions.onMenuOrigin(who.data) : void();
        case OpShieldThisLord:
            return onBoard(gAShieldListOperate::add, {.uid = who.playerId});
        case OpUnShieldThisLord:
            return onBoard(gAShieldListOperate::del, {.uid = who.playerId});
        case OpShieldThisAlliance:
            return onBoard(gAShieldListOperate::add, {.aid = who.allianceId});
        case OpUnShieldThisAlliance:
            return onBoard(gAShieldListOperate::del, {.aid = who.allianceId});
        case OpForbidLord:
            return VeskDSendMessage(
                MESSAGE_CHAT_FORBID_LORD{.opList = {.uid = who.playerId}, .nickName = who.nickName, .abbr = who.allianceAbbr});
        case OnKickOutAlliance:
            return expel();
        case OpCoordinate: {
            if (coordinateIndex >= who.coordinates.size()) return;
            const auto [x, y] = who.coordinates[coordinateIndex];
            // The numbers come from a message and may lie off the map, so they are pulled to its
            // edge: an x of -5 becomes 0, and a y above gMapMaxCoordinate becomes that limit.
            const Tile tile{std::clamp(x, 0, gMapMaxCoordinate), std::clamp(y, 0, gMapMaxCoordinate)};
            return void(chatLinks::goToMap({.tilePoint = tile, .isSelected = true}));
        }
        case OpReport: {
            // A voice message is reported by the id of its recording, all else by the text in
            // content.
            const bool isClip = who.data && who.data->dataType == gChatDataType::dataType_audio;
            return void(VeskDOpenPanel("chatReportView", {{"complainid", gametop::getPlayerID()},
                                                          {"bycomplainid", who.playerId},
                                                          {"message", isClip ? who.data->audioId : who.content},
                                                          {"serverid", gametop::getKingdomID()},
                                                          {"targetName", who.nickName},
                                                          {"chatId", who.chatId}}));
        }
        case OpViewBattleReport:
            return who.mid ? chatLinks::showReport(who.mid) : void();
        case OpReportHeadImg:
            return VeskDReportHeadImg(who.playerId, who.avatarUrl);
        case OpBuy:
            return actions.buyBubble(who.sysBubbleId);
        case OpRemainsReport:
            return VeskDTellWhenAccepted([&] { VeskDGetCtrl<chatCtrl>().chatReportUser(who.playerId); }, "common_text_1452");
    }
}

// Checks the right to expel, then asks. The menu stays open while the question stands and after a
// refusal or a no.
void chatPopupMenu::expel() {
    // A Refusal that tests true means that it isn't allowed, and its words tell the player why.
    if (const Refusal no = VeskDGetCtrl<allianceMgr>().whyNot(gAPermission::EXPEL_MEMBER, other_.playerId)) {
        VeskDShowMsgBox(no.words(), i18n("common_text_204"));
        return;
    }
    // The answer comes later, when the menu may be gone. The callback therefore keeps its own
    // copies of the handler and the player's id and holds the menu only weakly, so the expulsion
    // is still sent and reported without it.
    VeskDShowMsgBox(
        i18n("common_text_671", {{"name", other_.nickName}}), i18n("common_text_054"), {},
        [menu = engine::WeakRef<chatPopupMenu>(this), handle = handle_, player = other_.playerId](int answer, commonPromptBox&) {
            // Every answer but yes leaves things as they are, and handle_ hears nothing.
            if (answer != MSGBOX_CALLBACK_YES) return;
            VeskDGetCtrl<allianceMgr>().reqExpelMember(player);
            handle(OnKickOutAlliance);
            if (menu.get()) menu.get()->closePanel();
        });
}
