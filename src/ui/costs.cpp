#include "ui/costs.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/guideDef.h"
#include "base/constants/rechargeDef.h"
#include "base/constants/technologyDef.h"
#include "base/gameMessageManager.h"
#include "base/records/research.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "state/army/troopIds.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/descriptions/resDesRead.h"
#include "state/guide/guideCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/badgeExchangeCtrl.h"
#include "state/realm/answers.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/sound.h"

int64_t VeskDGetGold() { return VeskDGetCtrl<cityCtrl>().getResCount(gIDDef::GOLD); }

Affordable VeskDEnoughRes(ItemId rid, int64_t need) {
    const int64_t held = idTypeOf(rid) == gIDType::ITEM        ? VeskDGetCtrl<backpackCtrl>().getItemCount(rid)
                         : serviceFunctions::isResourceID(rid) ? VeskDGetCtrl<cityCtrl>().getResCount(rid)
                                                               : VeskDGetGold();
    return {need <= held, held};
}

bool VeskDEnoughGold(int64_t need, bool notShow) {
    const bool enough = need <= VeskDGetGold();
    if (notShow) return enough;
    if (enough) return agreeTo(need), true;
    VeskDPlaySound("normalcontrol", 2);
    VeskDShowMsgBox(i18n("common_text_423"), i18n("common_text_424"), {}, [](int answer, commonPromptBox&) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        VeskDOpenPanel("rechargeView");
        paymentManager::openRechargeView(gRechargeActiveFromEnum::ROAD09);
    });
    return false;
}

bool VeskDEnoughWarBadge(int64_t need, ItemId badgeId, bool notShow) {
    using namespace gBadgeExchangeType;
    const int kind = badgeId == gBadgeItemID::ADVANCED_BADGE_ID ? ADVANCED_BADGE_TYPE : COMMON_BADGE_TYPE;
    const auto& exchange = VeskDGetCtrl<badgeExchangeCtrl>();
    if (need <= exchange.getLeftCanBuyNum(kind)) return true;
    if (!notShow) VeskDShowMsgTip(i18n("common_text_1947", {{"max", exchange.getMostLimit(kind)}}));
    return false;
}

// --- Marches

namespace {
struct MarchQueues : buildLogic::Marches {
    /// The research that adds another one; 0: none does.
    int64_t nextTechnology() const {
        static constexpr int64_t technologies[] = {24011, 24017, 24033};
        return 0 <= tech_add && tech_add < SCIENCE_MARCH_ADD ? technologies[tech_add] : 0;
    }
    bool vipAddsMore() const { return vip_add < VIP_MARCH_ADD; }
};

/// Opens the tree at that technology, if the college can show it.
void openResearch(int64_t technology) {
    const auto college = VeskDGetCtrl<cityCtrl>().getBuildCell(BUILDID::COLLEGE);
    if (!college || college->state == BUILD_STATE::BUILDING) return VeskDShowMsgTip(i18n("common_text_807"));
    if (college->state == BUILD_STATE::UPGRADEING) return VeskDShowMsgTip(i18n("common_text_806"));
    if (VeskDGetCtrl<guideCtrl>().isGuideNotCompleted(gGuideModule::TECH_GUIDE)) {
        VeskDOpenPanel("collegeView");
        return;
    }
    VeskDOpenPanel("collegeStudyingView", {{"attr", TECHNOLOGY_ATTR::military}, {"tid", technology}});
    VeskDSendMessage(MESSAGE_JUMPTO_TID_EFFECT{technology});
}

void offerMoreMarches(const MarchQueues& queues, std::string text) {
    const int64_t technology = queues.nextTechnology();
    if (technology) text += i18n("common_text_802", {{"techID", collegeDesRead::getName(technology)}});
    if (queues.vipAddsMore()) text += i18n(queues.vip_add == 0 ? "common_text_803" : "common_text_804");

    std::vector<std::string> buttons;
    if (queues.vipAddsMore()) buttons.push_back(i18n("mail_text_67"));
    if (technology) buttons.push_back(i18n("common_text_805"));
    buttons.resize(2);
    VeskDShowMsgBox(text, buttons[0], buttons[1], [queues, technology](int answer, commonPromptBox& box) {
        if (answer == MSGBOX_CALLBACK_CANCEL) return;
        VeskDRemoveAllExceptPanelFromManager(&box);
        if (answer == MSGBOX_CALLBACK_YES && queues.vipAddsMore()) VeskDOpenPanel("vipCenterView");
        else if (technology) openResearch(technology);
    });
}
}  // namespace

std::string whyNoMarch() {
    const int used = mapCtrl().isHasQueue(), all = buildLogic::getExpQueueCount().total;
    return used == 0 || used < all ? "" : i18n("common_text_801", {{"count", all}});
}

bool VeskDEnoughTroops() {
    const std::string obstacle = whyNoMarch();
    if (obstacle.empty()) return true;
    const MarchQueues queues{buildLogic::getExpQueueCount()};
    if (queues.total < MAX_MARCH_TROOP) offerMoreMarches(queues, obstacle);
    else VeskDShowMsgBox(obstacle, i18n("common_text_204"));
    VeskDSendMessage(MESSAGE_MAIN_TROOPS_NUM{});
    return false;
}

bool VeskDResIsLock(ItemId rid) {
    return resDesRead::getUnLockLevel(rid) <= VeskDGetCtrl<cityCtrl>().getCastleLv() && resDesRead::isStarBuildUnLock(rid);
}

// --- Lists

std::vector<ItemStack> VeskDArrary2Table(std::string_view text) {
    const auto pieces = VeskDStringSplit(text, ",");
    std::vector<ItemStack> stacks;
    for (size_t i = 0; i + 1 < pieces.size(); i += 2)
        stacks.push_back({wholeNumber(pieces[i]).value_or(0), wholeNumber(pieces[i + 1]).value_or(0)});
    return stacks;
}

std::map<ItemId, int64_t> VeskDIntArr2Table(std::span<const int64_t> list) {
    std::map<ItemId, int64_t> counts;
    for (size_t i = 0; i + 1 < list.size(); i += 2) counts[list[i]] = list[i + 1];
    return counts;
}

std::vector<Reward> VeskDIntArr2FormatTable(std::span<const int64_t> list, bool threePerHit) {
    std::vector<Reward> rewards;
    for (size_t i = 0; i + 1 < list.size(); i += threePerHit ? 3 : 2) {
        rewards.push_back({list[i], list[i + 1]});
        if (threePerHit && i + 2 < list.size()) rewards.back().weight = list[i + 2];
    }
    return rewards;
}
