#include "screens/army/militaryFortress/heroFactorDetailView.h"

#include "base/constants/heroDef.h"
#include "base/text/format.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "screens/army/militaryFortress/campTabs.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(heroFactorDetailView)

namespace {
/// A band ends one below its upper bound.
std::string levelsOf(const militaryFortressRead::Band& band) {
    const std::string from = std::to_string(band.lower);
    return band.upper ? from + directionMarks::after("-") + std::to_string(*band.upper - 1) : from;
}
std::string powersOf(const militaryFortressRead::Band& band) {
    const std::string from = formatnumberthousands(band.lower);
    return from + (band.upper ? directionMarks::after("-") + formatnumberthousands(*band.upper - 1) : "+");
}
}  // namespace

heroFactorDetailView::heroFactorDetailView() : touchBaseView("heroFactorDetailView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("fortress_text_12"));
    child<engine::Text>("Text_Title").setText(i18n("fortress_title_01"));
    for (const char* name : {"Node_Title", "Node_Single"}) child(name).setVisible(false);
    child<engine::VirtualList>("ScrollView_item")
        .setSource({.count = [this] { return int(entries_.size()); },
                    .kind = [this](int index) { return int(entries_[size_t(index)].rarity == 0); },
                    .measure =
                        [](int) {
                            return engine::Size{549, 40};
                        },
                    .make = [this](int isTitle) { return shownCopy(child(isTitle ? "Node_Title" : "Node_Single")); },
                    .fill = [this](engine::Node& node, int index) { fill(node, entries_[size_t(index)]); }});
    initCampTabs(widget<commonTabBtnEX>("CCS_commonTabBtnEX"), {545, 56}, [this](int campType) { showFactors(campType); });
}

void heroFactorDetailView::addTitle(std::string param, std::string factor) {
    entries_.push_back({.param = std::move(param), .factor = std::move(factor)});
}

void heroFactorDetailView::addRow(int rarity, std::string param, int addition) {
    entries_.push_back({std::move(param), numberText(addition / 10.) + "%", rarity, entries_.back().place + 1});
}

void heroFactorDetailView::showFactors(int campType) {
    entries_.clear();
    addTitle("", "fortress_text_07");
    for (const auto& [rarity, factor] : militaryFortressRead::rarityModulus(campType))
        if (factor) addRow(rarity, "", factor);
    addTitle("fortress_title_02", "fortress_text_08");
    for (const auto& [rarity, bands] : militaryFortressRead::lvModulus(campType))
        for (const auto& band : bands) addRow(rarity, levelsOf(band), band.addition);
    addTitle("fortress_title_03", "fortress_text_09");
    for (const auto& [rarity, bands] : militaryFortressRead::powerModulus(campType))
        for (const auto& band : bands) addRow(rarity, powersOf(band), band.addition);
    child<engine::VirtualList>("ScrollView_item").refresh(engine::ScrollView::Hold::Start);
}

void heroFactorDetailView::fill(engine::Node& node, const Entry& entry) const {
    static constexpr const char* badges[] = {"icon_hero_B.png", "icon_hero_A.png", "icon_hero_S.png", "icon_hero_SS.png",
                                             "icon_hero_SSS.png"};
    auto& param = engine::part<engine::Text>(node, "Text_Param");
    param.setVisible(!entry.param.empty());
    param.setText(i18n(entry.param));
    engine::part<engine::Text>(node, "Text_Modulus").setText(i18n(entry.factor));
    engine::part(node, "Image_2").setVisible(entry.place % 2 == 0);
    if (entry.rarity) engine::part<engine::Image>(node, "icon_hero_Rarity").setFrame(badges[entry.rarity - 1]);
    else engine::part<engine::Text>(node, "Text_Rarity").setText(i18n("fortress_text_14"));
}
