#include "screens/items/gainLines.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/descriptions/resDesRead.h"
#include "state/fountain/treviFountainCtrl.h"
#include "state/heroes/meteorMagicCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"

static constexpr float interval = 8;  // between two lines

/// Wishes from coins add to those that are left of the day's.
static int64_t heldOf(ItemId resource) {
    return resource == gIDDef::FREE_WISH_TIMES ? VeskDGetCtrl<treviFountainCtrl>().getTreviFountainMultipleTimes() : ownCount(resource);
}

std::optional<GivenResource> resourceOf(ItemId itemId) {
    const auto& result = backpackltCtrl::getResult(itemId);
    if (result.size() != 1 || backpackltCtrl::getResultType(itemId) != gItemEffectDef::ITEM || !gIDDef::contains(result.front().id))
        return {};
    const ItemId id = stockOf(result.front().id);
    return GivenResource{id, result.front().count, heldOf(id)};
}

std::optional<std::string> gainText(std::string_view key, ItemId itemId, int64_t count) {
    const auto given = resourceOf(itemId);
    if (!given) return {};
    const bool isSuperVip = given->id == gIDDef::VIP_POINT && VeskDGetCtrl<lordInfoCtrl>().getVipDetails().level > VIP_SVIP_LV;
    const std::string name = isSuperVip ? i18n("common_text_3852") : resDesRead::getName(given->id);
    return i18n(key, {{"count", count}, {"res", count * given->amount}, {"resname", name}});
}

static std::string levelText(bool isVip, int level, double fraction) {
    const bool isSuper = isVip && level > MAX_NORMAL_VIP_LV;
    const std::string share = fraction >= 1 ? i18n("common_text_max") : std::to_string(int(fraction * 100)) + "%";
    return i18n(isSuper ? "bag_text_levelOfSvip"
                : isVip ? "bag_text_levelOfVip"
                        : "bag_text_levelOfLord",
                {{"level", isSuper ? level - MAX_NORMAL_VIP_LV : level}, {"share", share}});
}

struct LevelTexts {
    std::string now, then;
};

static bool leadsToLevels(ItemId itemId) {
    const std::set<int64_t> types = {gItemType::LORD_EXP, gItemType::VIP_POINT, gItemType::S_VIP_POINT, gItemType::METEOR_MAIGC_EXP};
    return types.contains(backpackltCtrl::getItemType(itemId));
}

/// The levels of a lord, of VIP or of meteor magic that points lead to.
static LevelTexts levelTexts(ItemId itemId, const GivenResource& given, int64_t count) {
    const int64_t type = backpackltCtrl::getItemType(itemId);
    const bool isVip = type == gItemType::VIP_POINT || type == gItemType::S_VIP_POINT;
    const bool isMeteor = type == gItemType::METEOR_MAIGC_EXP;
    const auto reach = [&](int64_t added) {
        if (isMeteor) {
            const auto [level, fraction] = VeskDGetCtrl<meteorMagicCtrl>().calcExpShow(added);
            return levelText(false, level, fraction);
        }
        const auto& lord = VeskDGetCtrl<lordInfoCtrl>();
        const auto [level, fraction] = isVip ? lord.calcNewVipLev(type, added) : lord.calcExpShow(added);
        return levelText(isVip, level, fraction);
    };
    return LevelTexts{reach(0), reach(given.amount * count)};
}

GainLines::GainLines(engine::Node& lines, std::string_view need)
    : total(engine::part<engine::Text>(lines, "Text_resTotal")),
      lines_(lines),
      gain_(text("Text_resNotice")),
      need_(text(need)),
      levels_(engine::part(lines, "Node_next")) {
    engine::part<engine::Image>(lines, "Image_arrow").setFrame(VeskDFIsRA() ? "arrow_left" : "arrow_right");
}

engine::Text& GainLines::text(std::string_view name) const { return engine::part<engine::Text>(lines_, name); }

float GainLines::height() const {
    constexpr float air = 20;
    float height = air;
    for (const engine::Node* line : std::initializer_list<const engine::Node*>{&gain_, &total, &need_, &levels_})
        if (line->visible()) height += line->size().h + interval;
    return height;
}

void GainLines::standIn(const engine::Node& room) { lines_.setPosition({lines_.position().x, room.box().y + room.size().h / 2}); }

bool GainLines::tellsTotal(ItemId itemId) const { return needed_.empty() && !leadsToLevels(itemId) && resourceOf(itemId); }

int64_t GainLines::missing(const std::optional<GivenResource>& given) const {
    const auto need = given ? needed_.find(given->id) : needed_.end();
    return need == needed_.end() ? 0 : std::max<int64_t>(0, need->second - given->held);
}

int64_t GainLines::covers(ItemId itemId) const {
    const auto given = resourceOf(itemId);
    const int64_t missing = this->missing(given);
    return missing && given->amount > 0 ? (missing + given->amount - 1) / given->amount : 0;
}

void GainLines::show(ItemId itemId, int64_t count, const Options& options) {
    const auto given = resourceOf(itemId);
    gain_.setVisible(options.gain.has_value());
    gain_.setText(options.gain.value_or(""));
    if (options.total) {
        total.setVisible(tellsTotal(itemId));
        if (total.visible())
            total.setText(
                i18n("common_text_4289", {{"resource", resDesRead::getName(given->id)}, {"count", given->held + given->amount * count}}));
    }
    const int64_t missing = this->missing(given);
    need_.setVisible(missing > 0);
    if (missing > 0) {
        const int64_t gives = given->amount * count;
        need_.setText(resDesRead::getName(given->id) + ": " + formatnumberthousands(gives) + "/" + formatnumberthousands(missing));
        need_.setColour(gives < missing ? COLOR3::RED : COLOR3::WHITE);
    }
    levels_.setVisible(given && options.levels && leadsToLevels(itemId));
    if (levels_.visible()) {
        const LevelTexts levels = levelTexts(itemId, *given, count);
        text("Text_cur").setText(levels.now);
        text("Text_next").setText(levels.then);
        VeskDToCenter(levels_, 10, VeskDFIsRA());
    }
    VeskDToVerticalCenter(lines_, interval);
}
