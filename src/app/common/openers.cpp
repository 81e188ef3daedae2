#include "app/common/openers.h"

#include "app/common/byName.h"
#include "app/common/panelManager.h"
#include "app/common/panels.h"
#include "app/constdef/chatTypeDef.h"
#include "app/constdef/mailDef.h"
#include "app/game/basePanel.h"
#include "engine/newui/newui.h"
#include "engine/time/clock.h"

static engine::Ref<baseView> openChat(const engine::Value& window) {
    if (basePanel* open = VeskDSearchPanelFromManagerByName("chatView")) open->node().remove();
    return VeskDOpenPanel("chatView", window);
}

engine::Ref<baseView> VeskDCreateChatView(Uid target, const std::string& nickName, const std::string& allianceAbbr) {
    const std::string name = allianceAbbr.empty() ? nickName : "[" + allianceAbbr + "]" + nickName;
    const engine::Value window = {
        {"chatChannel", gChatChannel::MAIL}, {"key", std::to_string(gMailType::CHAT) + "@" + std::to_string(target)}, {"tab", gChatChannel::MAIL},
        {"target", target},                  {"chatSet", gChatSet::TOTAL},                                           {"titleName", name}};
    const auto chat = openChat(window);
    engine::ask("chatSendMgr", "requestHistory", window);
    return chat;
}

engine::Ref<baseView> VeskDCreateChatRoom(int64_t crid, const std::string& crname) {
    return openChat({{"chatChannel", gChatChannel::CHATROOM}, {"key", "room@" + std::to_string(crid)}, {"tab", gChatChannel::CHATROOM},
                     {"target", crid}, {"titleName", crname}});
}

void VeskDCreateAllianceChatView(int64_t allianceId) { VeskDOpenPanel("allianceChatView", {{"allianceId", allianceId}}); }

void VeskDGetEquip(float delay, const engine::Object* owner) {
    if (!VeskDAsk("equipmentCtrl", "canGetEquipment", false)) return;
    const auto equipment = engine::ask("equipmentCtrl", "getEquipment");
    if (!equipment) return;
    const auto show = [equipment = *equipment] { VeskDOpenPanel("equipForgeSuccessView", equipment); };
    if (delay > 0 && owner) engine::scheduler().once(owner->id(), delay, show);
    else show();
}

void VeskDShowServerTip(const std::string& title, const std::string& content) { VeskDOpenPanel("commonServerTip", {{"title", title}, {"content", content}}); }

engine::Ref<baseView> VeskDGreateScrollIndicator(int count, float intervalWidth, int begin) {
    const auto dots = VeskDCreatePanel("commonScrollIndicatorNumber");
    if (dots) dots->open({{"count", count}, {"intervalWidth", double(intervalWidth)}, {"begin", begin}});
    return dots;
}

void VeskDShowHeroDetailView(int64_t heroID, int heroClass) { engine::showScreen("newHeroDetailView", {{"heroID", heroID}, {"heroClass", heroClass}}); }

static std::vector<engine::Ref<baseView>>& itemAwards() {
    static auto& cells = *new std::vector<engine::Ref<baseView>>;
    return cells;
}
engine::Ref<baseView> VeskDPopItemAward() {
    if (itemAwards().empty()) return VeskDCreatePanel("commonItemAward");
    const auto cell = itemAwards().back();
    itemAwards().pop_back();
    return cell;
}
void VeskDPushItemAward(engine::Ref<baseView> cell) {
    constexpr size_t most = 100;
    cell->node().remove();
    if (itemAwards().size() < most) itemAwards().push_back(std::move(cell));
}
void VeskDClearItemwAwards() { itemAwards().clear(); }

void VeskDCheckAndClean() { engine::showScene(engine::create<engine::Node>()); }
