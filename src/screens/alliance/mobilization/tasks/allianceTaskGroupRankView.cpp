#include "screens/alliance/mobilization/tasks/allianceTaskGroupRankView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "state/descriptions/publicRead.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/itemTips.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceTaskGroupRankView)

using engine::part;

namespace {
constexpr int places = 5, perRow = 5;
constexpr float rowHeight = 127, belowEach = 10, slotAbove = 90;
}  // namespace

allianceTaskGroupRankView::allianceTaskGroupRankView() : touchBaseView("allianceTaskGroupRankView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_3593"));
    child<engine::Text>("text_tip").setText(i18n("common_text_3594"));
    const int level = VeskDGetCtrl<playerMobilizationCtrl>().getPersonalMissionData().matchlev;
    slotTemplate_.detach();
    tierTemplate_.detach();
    for (int rank = 1; rank <= places; ++rank) buildTier(rank, mobilizationltCtrl::rewardOfPlace(level, rank));
}

void allianceTaskGroupRankView::buildTier(int rank, const std::vector<ItemStack>& rewards) {
    constexpr float first = 55, apart = 100, width = 510;
    engine::Ref<engine::Node> tier = tierTemplate_.clone();
    const int rows = std::max(1, (int(rewards.size()) + perRow - 1) / perRow);
    const float height = tierTemplate_.size().h + float(rows - 1) * rowHeight;
    tier->setVisible(true);
    tier->setAnchor({0, 0});
    tier->setSize({tierTemplate_.size().w, height});
    part<engine::Text>(*tier, "text_item_title").setText(i18n("common_text_617", {{"num", rank}}));
    engine::Node& upper = part(*tier, "Node_single_award");
    upper.setPosition({upper.position().x, height - 4});
    for (size_t i = 0; i < rewards.size(); ++i) {
        const int row = int(i) / perRow + 1;
        engine::Ref<engine::Node> slot = slotTemplate_.clone();
        slot->setVisible(true);
        slot->name = "item_single" + std::to_string(i + 1);
        const float x = first + float(int(i) % perRow) * apart;
        slot->setPosition({VeskDFIsRA() ? width - x : x, float(rows - row) * rowHeight + slotAbove});
        fillReward(*slot, rewards[i]);
        tier->add(slot);
    }
    list_.content().add(tier);
    tiers_.push_back({tier, height});
}

void allianceTaskGroupRankView::fillReward(engine::Node& slot, const ItemStack& reward) {
    part<engine::Image>(slot, "item_single_quality").setFrame(publicRead::getBg(reward.id));
    part<engine::Image>(slot, "item_single_icon").setFrame(publicRead::getIcon(reward.id));
    part<engine::Text>(slot, "item_single_num").setText(VeskDConvertNumberWithUnit(double(reward.count)));
    part<engine::Text>(slot, "item_single_name").setText(publicRead::getName(reward.id));
    engine::Node& area = part(slot, "item_single_show");
    engine::onTouch(area, [&area, id = reward.id](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) VeskDShowCommonTips(area, id);
        if (phase == engine::Phase::Ended) VeskDPlaySound();
        if (phase == engine::Phase::Ended || phase == engine::Phase::Cancelled) VeskDCloseCommonTips();
        return true;
    });
    engine::setTouch(area, engine::Touch::Pass);
}

void allianceTaskGroupRankView::fitToScreen() {
    constexpr float aroundFrame = 260, aroundList = 377, authored = 960;
    const float height = engine::screenSize().h, more = height - authored;
    const engine::Size frame{560, height - aroundFrame};
    child("Center_Node").setSize(frame);
    widget<commonPopBox>("CCS_commonPopBox_bg").setSize(frame);
    for (const auto& [name, y] : {std::pair("text_tip", 636.f), std::pair("Button_close", 690.f)})
        child(name).setPosition({child(name).position().x, y + more});
    list_.setSize({530, height - aroundList});
    float all = 0;
    for (const Tier& tier : tiers_) all += tier.height + belowEach;
    all = std::max(all, list_.size().h);
    list_.setContentSize({530, all}, engine::ScrollView::Hold::Start);
    float y = all;
    for (const Tier& tier : tiers_) tier.panel->setPosition({0, y -= tier.height});
}
