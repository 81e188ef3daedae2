/*
 * Adds up what the gems and the enchantments of one panel give and lists both sums. initData first
 * collects the rows, then shares the height between the two lists by their number, and last fills
 * them, since the rows are placed by the final sizes. Gems with the same effect become one row,
 * and so do enchantments.
 */
#include "screens/warGems/wargemTotalInfo.h"

#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/warGems/gemParts.h"
#include "state/commonCheck.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(wargemTotalInfo)

static constexpr float bonusHeight = 30;

wargemTotalInfo::wargemTotalInfo() : touchBaseView("wargemTotalInfo") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("gemEnchant_text_02"));
    child<engine::Text>("gem_txt").setText(i18n("gemEnchant_text_03"));
    child<engine::Text>("buff_txt").setText(i18n("gemEnchant_text_04"));
    // It serves as the pattern for rows and is never shown itself; refreshScroll shows the copies.
    template_.setVisible(false);
}

// Without an index in the record, the active panel is shown.
void wargemTotalInfo::open(const engine::Value& record) { initData(record.value("index", gemCtrl().getActPanelId())); }

void wargemTotalInfo::initData(int64_t index) {
    constexpr float enchantedPart = 342;
    const auto gems = gemRows(index), enchanted = enchantedRows(index);
    child("gem_txt").setVisible(!gems.empty());
    child("buff_txt").setVisible(!enchanted.empty());
    buffs_.setVisible(!enchanted.empty());
    // With enchantments, the gem list gives up the height it doesn't need: 200 high with 3 rows of
    // 30 leaves 110 to spare. Without them it takes over 342 from the lower part instead. More
    // rows than fit leave a spare of 0, never a negative one.
    const float spare = std::max(0.f, gems_.size().h - bonusHeight * float(gems.size())), more = enchanted.empty() ? enchantedPart : -spare;
    // Moving the position against the change of height keeps the upper edge in place. Both values
    // build on the current ones, so a second call starts from the changed layout.
    gems_.setPosition({gems_.position().x, gems_.position().y - more});
    gems_.setSize({gems_.size().w, gems_.size().h + more});
    if (!enchanted.empty()) {
        engine::Node& heading = child("buff_txt");
        // Heading and list of the enchantments take up the spare: the heading rises by it and the
        // list grows by it.
        heading.setPosition({heading.position().x, heading.position().y + spare});
        buffs_.setSize({buffs_.size().w, buffs_.size().h + spare});
    }
    // The lower visible list is the one fitted to its rows: the enchantments if there are some,
    // otherwise the gems.
    fitList(enchanted.empty() ? gems_ : buffs_, bonusHeight * float(enchanted.empty() ? gems.size() : enchanted.size()));
    engine::setEmptyNotice(gems_, gems.empty() ? i18n("gemEnchant_text_12") : "");
    refreshScroll(gems_, gems);
    refreshScroll(buffs_, enchanted);
}

std::vector<wargemTotalInfo::Row> wargemTotalInfo::gemRows(int64_t index) const {
    struct Total {
        ItemId first = 0;
        int64_t sum = 0;
    };
    std::map<int64_t, Total> totals;  // by effect
    for (const auto& [hole, gem] : gemCtrl().getInActGemPanelAfterAct(index)) {
        const auto [effect, value] = wargemResRead::getAttrValueByID(gem);
        // A gem without an effect gives no row.
        if (!effect) continue;
        Total& total = totals[effect];
        // The first gem met with an effect lends its id to the row and so decides its place. Two
        // gems giving 100 and 250 of the same effect make one row of 350.
        if (!total.first) total.first = gem;
        total.sum += value;
    }
    std::vector<Row> rows;
    for (const auto& [effect, total] : totals) {
        const auto [name, value] = wargemResRead::getAttrName(effect, total.sum);
        rows.push_back({total.first, name, value});
    }
    // The map was ordered by effect; the list is to follow the gem ids.
    std::ranges::sort(rows, {}, &Row::id);
    return rows;
}

std::vector<wargemTotalInfo::Row> wargemTotalInfo::enchantedRows(int64_t index) const {
    // While enchantments are off there are no rows, and initData then leaves the whole space to
    // the gems.
    if (!commonCheck::isOn("WAR_ENCHANTED")) return {};
    const warGemCtrl& gems = gemCtrl();
    const WarGems::Panel panel = gems.getInActGemPanelAfterAct(index);
    struct Total {
        warGemCtrl::Enchanted first;
        int64_t sum = 0;
        int kind = 1;
    };
    std::map<int64_t, Total> totals;  // by effect
    for (const warGemCtrl::Enchanted& each : gems.getEnchantedData()) {
        const auto gem = panel.find(warGemltCtrl::Hole{each.lv, each.idx}.number());
        // An enchantment adds to the sum only if its hole holds a gem in this panel and
        // enchantmentCounts accepts it for that gem and the hole's colour.
        if (gem == panel.end() || !enchantmentCounts(each, each.position, gem->second, gems.getGemHoleColor(each.lv, each.idx))) continue;
        const auto given = wargemResRead::getEnchantmentAttrValue(each.enchantmentID, each.amount, each.strengthenLv);
        // try_emplace keeps an existing entry, so the first enchantment of an effect provides
        // name, kind and order, and later ones add just their value.
        Total& total = totals.try_emplace(given.type, Total{each, 0, given.kind}).first->second;
        total.sum += given.value;
    }
    std::vector<Row> rows;
    for (const auto& [effect, total] : totals) {
        const auto cfg = warGemltCtrl::getEnchantedCfg(total.first.enchantmentID, total.first.amount);
        const auto [name, value] =
            wargemResRead::getEnchantmentAttrName(total.first.enchantmentID, total.first.amount, total.sum, total.kind);
        // Without a configuration the row gets 0 and sorts before those with a positive index.
        rows.push_back({cfg ? cfg->index : 0, name, value});
    }
    std::ranges::sort(rows, {}, &Row::id);
    return rows;
}

void wargemTotalInfo::refreshScroll(engine::ScrollView& list, const std::vector<Row>& rows) {
    // Old rows go first, so a repeated call doesn't pile them up.
    list.content().removeChildren();
    // At least as high as the list, so a few rows start at the top instead of the bottom.
    const float height = std::max(bonusHeight * float(rows.size()), list.size().h);
    list.setContentSize({list.size().w, height}, engine::ScrollView::Hold::Start);
    for (size_t i = 0; i < rows.size(); ++i) {
        const auto row = template_.clone();
        row->setVisible(true);
        // Places the middle of the row: in a content 200 high the first stands at 185, the second
        // at 155.
        row->setPosition({list.size().w / 2, height - bonusHeight * float(i + 1) + bonusHeight / 2});
        engine::part<engine::Text>(*row, "txt_template").setText(rows[i].attr);
        engine::part<engine::Text>(*row, "txt_value").setText(rows[i].value);
        // The first, third and fifth rows get a ground, which makes stripes.
        engine::part(*row, "bg_img").setVisible(i % 2 == 0);
        list.content().add(row);
    }
}
