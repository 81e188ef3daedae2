/*
 * Describes the chosen item in a strip: name, text, count, time left, and buttons to use or
 * preview it. initData serves ordinary items and initWarframeData warframes; both set item_ and
 * isWarframe_ first, because later steps and the button callbacks read them. The use button's
 * visibility is settled before describe, which sizes the text by it. While a time is shown, the
 * timer hands writeTime what is left.
 */
#include "screens/items/itemSingleInfo.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/records/player.h"
#include "base/records/serverTime.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/text/language.h"
#include "screens/items/itemFacts.h"
#include "state/army/braveStatue/armorSystemCtrl.h"
#include "state/descriptions/itemDesRead.h"
#include "state/heroes/heroltCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "ui/follow.h"
#include "ui/itemUse.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(itemSingleInfo)

itemSingleInfo::itemSingleInfo(engine::Body body)
    : baseView(furnished(std::move(body), "itemSingleInfo")), time_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    use_.onClick([this] { use(); });
    search_.onClick([this] {
        VeskDPlaySound();
        // Items with random gifts to show open the box; the others that showSearch lets through
        // are skins and open the dress preview.
        const bool isBox = !backpackltCtrl::getRandomGiftShowItems(item_.id).empty();
        VeskDOpenPanel(isBox ? "commonItemShowBox" : "commonDressPreview", {{"itemID", item_.id}});
    });
    time_.setTimeEndListener([this] { timeText_.setVisible(false); });
    search_.setVisible(false);
}

/// The list takes it out of the scene until the next item is chosen.
void itemSingleInfo::onEnterOther() {
    // The idle reason is what is followed, and the strip is filled again from the kept item and
    // column. Warframes are left out, as initData would turn them into ordinary items.
    VeskDFollow(
        id(), [this] { return whyIdle(); },
        [this] {
            if (!isWarframe_) initData(item_, column_);
        });
}

/// Where its own time stands above, not how long one lasts.
static std::string wordsOn(const BagItem& item) { return endOf(item) ? itemDesRead::getPurpose(item.id) : itemDesRead::getDes(item.id); }

void itemSingleInfo::initData(const BagItem& item, int column) {
    item_ = item;
    column_ = column;
    isWarframe_ = false;
    showUse();
    showSearch();
    describe(itemDesRead::getName(item.id), wordsOn(item), column);
    // This replaces the plain text that describe has just set, and tellWhenIdle may replace it in
    // turn.
    if (backpackltCtrl::getResultType(item.id) == gItemEffectDef::OPTIONAL_HERO) {
        text_.setMarkup(i18n_html("common_text_036",
                                  {{"name", i18n("Endless_trial_text_22"), {.colour = colours::cardMissing}}, {"num", wordsOn(item)}}));
    }
    tellWhenIdle();
    showTime();
}

// The answer depends on the button's visibility, so showUse has to run before it.
std::string itemSingleInfo::whyIdle() const { return use_.visible() && !isWarframe_ ? itemLogic::getIdleReason(item_.id) : ""; }

/// Below what it does else.
void itemSingleInfo::tellWhenIdle() {
    const std::string whyNot = whyIdle();
    if (whyNot.empty()) return;
    // describe has switched the button by the count alone, so an idle item has to switch it off
    // afterwards.
    setUsable(use_, false);
    text_.setMarkup(engine::Markup(wordsOn(item_)) + engine::Markup("\n") +
                    VeskDWrapHtmlTagByStyle(whyNot, {.colour = colours::cardMissing}));
}

void itemSingleInfo::initWarframeData(const BagItem& item, int column) {
    item_ = item;
    isWarframe_ = true;
    // The item shown before may have left its timer running.
    time_.removeTime();
    timeText_.setVisible(false);
    use_.setTitle(i18n("Soldiers_armor_text_26"));
    use_.setVisible(canWear(item.id));
    describe(publicRead::getName(item.id), publicRead::getDes(item.id), column);
}

void itemSingleInfo::describe(const std::string& title, const std::string& text, int column) {
    // Going back to the full style first makes the width below that of the full size, and keeps a
    // smaller size from staying after a long title.
    title_.setStyle(titleStyle_);
    title_.setText(title);
    if (engine::language() == "ru" || title_.drawnSize().w > 560) {
        engine::TextStyle smaller = titleStyle_;
        smaller.size = 22;
        title_.setStyle(smaller);
    }
    // The use button takes room beside the text, which shrinks into 400 instead of 570.
    const float beside = use_.visible() ? 400.f : 570.f;
    text_.setFit(engine::Fit::Shrink, {beside, text_.size().h});
    text_.setText(text);
    showCount(item_.count);
    // Columns are 155 wide: column 0 hands over 542.5, column 3 hands over 77.5, out of a width of
    // 620 for the four.
    arrow_.setPosition({VeskDFPosX(542.5f - 155 * float(column), 620), arrow_.position().y});
}

void itemSingleInfo::showCount(int64_t count) {
    owned_.setText(i18n("common_text_owned", {{"count", count}}));
    setUsable(use_, count > 0);
}

void itemSingleInfo::showUse() {
    const std::map<int, std::string_view> titles = {{gItemEffectDef::MERGE_FRAGMENG, "common_text_1352"},
                                                    {gItemEffectDef::CHEST, "common_text_246_wib"},
                                                    {gItemEffectDef::EXCHANGE, "common_text_1889"}};
    // A copy in use has its own title whatever its type; types outside the table take the last
    // key.
    use_.setTitle(
        i18n(item_.isInUseLimitedItem ? "common_text_829" : valueIn(titles, backpackltCtrl::getResultType(item_.id), "common_text_314")));
    use_.setVisible(backpackltCtrl::canUse(item_.id));
}

void itemSingleInfo::showSearch() {
    search_.setVisible(!backpackltCtrl::getRandomGiftShowItems(item_.id).empty() || backpackltCtrl::isSkinShow(item_.id));
}

/// When a fragment's hero may be called at last; 0 when that is no question.
static int64_t heroComes(ItemId id) {
    // The 0 is never later than now, so showTime hides the line for it.
    if (backpackltCtrl::getItemType(id) != gItemType::HERO_CHIP) return 0;
    const auto hero = heroltCtrl::getHeroIDByItemID(id);
    return hero ? heroltCtrl::getUpgradeActiveTime(*hero).value_or(0) : 0;
}

void itemSingleInfo::showTime() {
    const int64_t now = serverTime(), ends = endOf(item_).value_or(0);
    // No end counts as 0 and so as past, which makes this true for plain items as well. With now
    // at 1000, an end at 1600 shows 600 seconds; no end and a hero at 5000 show 4000.
    isHeroWaiting_ = ends <= now;
    const int64_t at = isHeroWaiting_ ? heroComes(item_.id) : ends;
    timeText_.setVisible(at > now);
    // The old timer stops before the early return, or it would run on for an item that is no
    // longer shown.
    time_.removeTime();
    if (!timeText_.visible()) return;
    const std::string_view key = isHeroWaiting_             ? "notactivate_text_2"
                                 : item_.isInUseLimitedItem ? "treasure_crystal_title_02"
                                 : item_.isLimitedItem      ? "common_text_3604"
                                                            : "valentine_text_01";
    time_.setTimeUpdateListener([this, key](double left) { writeTime(key, left); });
    time_.beginTime(double(at - now));
    // The line gets its words at once, without relying on an update having come.
    writeTime(key, time_.timeNumber);
    constexpr float line = 520;  // as far as the search button
    // Beside a title 200 wide, 205 are taken and the time shrinks into 315. A hero's time stands
    // 130 lower, from the title's start, and has all 520.
    const float along = isHeroWaiting_ ? 0 : title_.drawnSize().w + 5;
    timeText_.setFit(engine::Fit::Shrink, {line - along, timeText_.size().h});
    timeText_.setPosition({title_.position().x - VeskDFSign(along), title_.position().y - (isHeroWaiting_ ? 130.f : 0)});
}

/// Only the time of a copy that lasts for a while turns red, when little is left.
void itemSingleInfo::writeTime(std::string_view key, double left) {
    const bool isCopy = item_.isLimitedItem || item_.isInUseLimitedItem;
    // A copy with 1800 seconds left still has the card's colour; below that the time changes,
    // while the words around it stay as they are.
    const engine::Colour time = isCopy && left >= soonSeconds ? colours::cardText : colours::cardMissing;
    // Rounding up shows 0.4 seconds as 1, so the line does not read zero while time is left.
    const engine::Markup text = i18n_html(key, {{"time", VeskDConvertSecondToString(std::ceil(left)), {.colour = time}}});
    timeText_.setColour(isCopy ? colours::cardText : colours::cardMissing);
    timeText_.setMarkup(isHeroWaiting_ ? text : "(" + text + ")");
}

void itemSingleInfo::use() {
    VeskDPlaySound();
    if (isWarframe_) return wear();
    // The item is copied, since the strip may show another one by the time the question below is
    // answered.
    const auto begin = [item = item_] { itemLogic::useItemsLine(item.id, item.count, item); };
    const int64_t type = backpackltCtrl::getItemType(item_.id);
    const bool isVip = type == gItemType::VIP_POINT || type == gItemType::S_VIP_POINT;
    // Points of the two VIP types ask first once the level has reached the limit; any answer but
    // yes drops the use.
    if (!isVip || VeskDGetVipLv().level < SVIP_LV10_LIMITED) return begin();
    VeskDShowMsgBox(i18n("circus_text_25"), i18n("common_text_204"), {}, [begin](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) begin();
    });
}

void itemSingleInfo::wear() {
    // The panel is opened by army, so the warframe's id is turned into that of its army.
    VeskDOpenPanel("soldiersPromoteDetailView", {{"armyid", VeskDGetCtrl<armorSystemCtrl>().getArmyIdByArmorId(item_.id)}});
}
