#include "screens/player/vipCard.h"

#include "base/constants/buffDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/widget/widgets.h"
#include "state/descriptions/buffDesRead.h"
#include "state/descriptions/vipLocalData.h"
#include "state/items/possessions.h"
#include "state/items/shopltCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "state/player/vip.h"
#include "ui/nodes/copies.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(vipCard)

using engine::Text;

vipCard::vipCard(engine::Body body) : baseView(furnished(std::move(body), "vipCard")) {}

void vipCard::onEnterOther() {
    VeskdCreateTimer(id(), [this](float) { showTime(); });
}

void vipCard::showTime() {
    const Vip vip = VeskDGetCtrl<lordInfoCtrl>().getVip();
    const std::string name = vipLocalData::getVipSmallFntChar(vip.level);
    child<Text>("Text_vip")
        .setText(vip.isActivated ? i18n("mainui_text_vipLeft", {{"vip", name}, {"time", durationInWords(vipLeft())}})
                                 : i18n("mainui_text_vipOff", {{"vip", name}}));
}

float vipCard::refresh() {
    constexpr int64_t oneDay = 1004005;  // in the item shop
    const Vip vip = VeskDGetCtrl<lordInfoCtrl>().getVip();
    showTime();
    showLevels(vip.level);

    auto& rule = child<Text>("Text_rule");
    rule.setText(i18n("mainui_text_vipRule", {{"gold", shopltCtrl::getPrice(oneDay)}}));
    rule.setColour(vip.isActivated ? colours::cardText : colours::cardMissing);
    const float foot = boosts_.position().y - boosts_.size().h, height = rule.size().h - foot;
    rule.setPosition({rule.position().x, foot});
    child("Image_card").setSize({child("Image_card").size().w, height});
    return height;
}

/// The highest level has the card for itself.
void vipCard::showLevels(int level) {
    const VipGains now = gainsOfVipLevel(level), next = gainsOfVipLevel(level + 1);
    const bool hasNext = next.freeTime > 0;
    const std::string nextName = hasNext ? vipLocalData::getVipSmallFntChar(level + 1) : "";
    child<Text>("Text_now").setText(vipLocalData::getVipSmallFntChar(level));
    child<Text>("Text_next").setText(nextName);
    child<Text>("Text_points")
        .setText(hasNext ? i18n("mainui_text_vipPoints", {{"vip", nextName}, {"points", pointsToNextVipLevel()}})
                         : i18n("common_text_283"));
    child<engine::ProgressBar>("LoadingBar_points")
        .setPercent(hasNext ? float(vipProgress(ownCount(gIDDef::VIP_POINT)).fraction) * 100 : 100);

    boosts_.removeChildren();
    boosts_.setSize({boosts_.size().w, 0});
    for (const auto& [effect, value] : (hasNext ? next : now).effects) {
        const auto* had = findIn(now.effects, effect, &std::pair<int64_t, int64_t>::first);
        const auto inWords = [effect](int64_t gain) { return buffDesRead::getTitleValueWithValue(effect, gain); };
        addBoost(effect, buffDesRead::getTitleBase(effect).value_or(""), had ? inWords(had->second) : "–", hasNext ? inWords(value) : "");
    }
    const auto added = [](int64_t seconds) { return seconds ? i18n("mainui_text_vipAdds", {{"time", durationInWords(seconds)}}) : "–"; };
    addBoost(gBuffEffect::INSTANT_BUILD_SPEED_BOOST, i18n("mainui_text_vipFree"), added(now.freeTime), hasNext ? added(next.freeTime) : "");
}

void vipCard::addBoost(int64_t effect, std::string_view name, std::string_view now, std::string_view next) {
    engine::Node& row = boosts_.add(shownCopy(child("Node_boost")));
    row.setPosition({row.position().x, -boosts_.size().h});
    boosts_.setSize({boosts_.size().w, boosts_.size().h + row.size().h});
    engine::part<engine::Image>(row, "Image_buff").setFrame(buffDesRead::getIcon(effect));
    engine::part<Text>(row, "Text_name").setText(name);
    engine::part<Text>(row, "Text_now").setText(now);
    engine::part<Text>(row, "Text_next").setText(next);
    engine::part<Text>(row, "Text_next").setColour(now == next ? colours::cardText : colours::cardGood);
}
