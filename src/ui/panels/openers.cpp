#include "ui/panels/openers.h"

#include "base/calendar.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "state/heroes/equipmentCtrl.h"
#include "state/realm/answers.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/dialogs/chatPopupMenu.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/uiManager.h"
#include "ui/phone/userSDKManager.h"
#include "ui/timers.h"
#include "ui/widgets/commonItemAward.h"

static constexpr Setting<engine::Value> chatPopupMenu_reportHead{"Game:chatPopupMenu:reportHead~table", engine::Scope::Player};

engine::Ref<baseView> VeskDCreateChatView(Uid target, const std::string& nickName, const std::string& allianceAbbr) {
    const engine::Value window = {{"chatChannel", gChatChannel::MAIL}, {"key", chatFunctions::getChatMailKey(target, gChatChannel::MAIL)},
                                  {"tab", gChatChannel::MAIL},         {"target", target},
                                  {"chatSet", gChatSet::TOTAL},        {"titleName", formatPlayerName(allianceAbbr, nickName)}};
    const auto chat = VeskDOpenPanel("chatView", window);
    gChatMgrs().getMgr<chatSendMgr>().requestHistory(
        {{{gChatChannel::MAIL, gChatSet::TOTAL, chatFunctions::getChatMailKey(target, gChatChannel::MAIL)}, target}});
    return chat;
}

engine::Ref<baseView> VeskDCreateChatRoom(int64_t crid, const std::string& crname) {
    const std::string key = chatFunctions::getChatMailKey(crid, gChatChannel::CHATROOM);
    const auto chat = VeskDOpenPanel(
        "chatView",
        {{"chatChannel", gChatChannel::CHATROOM}, {"key", key}, {"tab", gChatChannel::CHATROOM}, {"target", crid}, {"titleName", crname}});
    gChatMgrs().getMgr<chatSendMgr>().requestHistory({{{gChatChannel::CHATROOM, gChatSet::TOTAL, key}, crid}});
    return chat;
}

engine::Ref<chatPopupMenu> VeskDShowPlayerOperatePanel(const std::string& name, const std::vector<int>& data, const OperatedPlayer& other,
                                                       engine::Fn<int> handle) {
    auto menu = engine::create<chatPopupMenu>();
    menu->initData(name, data, other);
    menu->setHandle(std::move(handle));
    menu->show();
    return menu;
}

void VeskDCreateAllianceChatView(int64_t allianceId) { VeskDOpenPanel("allianceChatView", {{"allianceId", allianceId}}); }

void VeskDGetEquip(float delay, const engine::Object* owner) {
    const auto piece = std::make_shared<EquipmentPiece>();
    const auto show = [piece] { VeskDOpenPanel("equipForgeSuccessView", {{"eid", piece->eid}, {"quality", piece->quality}}); };
    const engine::OwnerId waits = delay > 0 && owner ? owner->id() : 0;
    requestAndHear([&] { *piece = VeskDGetCtrl<equipmentCtrl>().getEquipment().value_or(EquipmentPiece()); },
                   [=](bool accepted) {
                       if (!accepted) return;
                       if (waits) VeskDCreateDelayTimer(waits, show, delay);
                       else show();
                   });
}

void VeskDShowServerTip(const std::string& title, const std::string& content) {
    VeskDOpenPanel("commonServerTip", {{"title", title}, {"content", content}});
}

engine::Ref<baseView> VeskDGreateScrollIndicator(int count, float intervalWidth, int begin) {
    const auto dots = VeskDCreatePanel("commonScrollIndicatorNumber");
    if (dots) dots->open({{"count", count}, {"intervalWidth", double(intervalWidth)}, {"begin", begin}});
    return dots;
}

void VeskDShowHeroDetailView(int64_t heroID, int heroClass) {
    uiManager::show("newHeroDetailView", {{"heroID", heroID}, {"heroClass", heroClass}});
}

static engine::Ref<baseView> setOffers(const char* kind, const std::vector<int64_t>& ids, engine::Node& parent,
                                       const OfferNodeOptions& options) {
    const auto offers = VeskDCreatePanel(kind);
    if (!offers) return offers;
    offers->open({{"rechargeIDList", engine::Value::list({ids.begin(), ids.end()})},
                  {"viewType", options.viewType},
                  {"offsetX", double(options.offsetX)}});
    parent.add(offers);
    offers->node().setPosition(options.pos);
    offers->node().setScale(options.scale);
    return offers;
}
engine::Ref<baseView> VeskDCreateRechargeGiftNode(const std::vector<int64_t>& rechargeIDList, engine::Node& parent,
                                                  const OfferNodeOptions& options) {
    return setOffers("rechargeGiftNode", rechargeIDList, parent, options);
}
engine::Ref<baseView> VeskDCreateRechargePresentNode(const std::vector<int64_t>& rechargeIDList, engine::Node& parent,
                                                     const OfferNodeOptions& options) {
    return setOffers("rechargePresentNode", rechargeIDList, parent, options);
}

void VeskDReportHeadImg(Uid playerId, const std::string& avatarUrl) {
    constexpr int64_t pause = 600;
    if (avatarUrl.empty()) return;
    const auto& setting = chatPopupMenu_reportHead;
    const std::string player = std::to_string(playerId);
    const engine::Value reports = VeskDConfigGet(setting).value_or(engine::Value{});
    const int64_t now = serviceFunctions::systemTime(), last = reports.value(player, int64_t{0});
    if (now - reports.value("lastTime", int64_t{0}) <= pause) return VeskDShowMsgTip(i18n("common_text_3443"));
    if (last && dateText("%F", last) == dateText("%F", now)) return VeskDShowMsgTip(i18n("common_text_3442"));
    VeskDShowMsgBox(i18n("common_text_3246"), {}, {}, [=](int answer, commonPromptBox&) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        userSDKManager::reportAvatar(avatarUrl);
        engine::Value reports = VeskDConfigGet(setting).value_or(engine::Value{});
        for (const std::string& key : {player, std::string("lastTime")}) reports.set(key, serviceFunctions::systemTime());
        VeskDConfigSet(setting, reports);
    });
}

static std::vector<engine::Ref<commonItemAward>>& itemAwards() {
    static auto& cells = *new std::vector<engine::Ref<commonItemAward>>;
    return cells;
}
engine::Ref<commonItemAward> VeskDPopItemAward() {
    if (itemAwards().empty()) return engine::create<commonItemAward>();
    const auto cell = itemAwards().back();
    itemAwards().pop_back();
    return cell;
}
void VeskDPushItemAward(engine::Ref<commonItemAward> cell) {
    constexpr size_t most = 100;
    cell->cleanNode();
    cell->node().remove();
    if (itemAwards().size() <= most) itemAwards().push_back(std::move(cell));
}
void VeskDClearItemwAwards() { itemAwards().clear(); }

void VeskDCheckAndClean() { engine::showScene(engine::create<engine::Node>()); }
