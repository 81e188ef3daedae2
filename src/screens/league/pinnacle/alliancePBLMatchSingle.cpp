#include "screens/league/pinnacle/alliancePBLMatchSingle.h"

#include "screens/alliance/allianceFlag.h"
#include "screens/league/leagueEntry.h"
#include "ui/viewClass.h"

REGISTER_VIEW(alliancePBLMatchSingle)

alliancePBLMatchSingle::alliancePBLMatchSingle(engine::Body body) : baseView(furnished(std::move(body), "alliancePBLMatchSingle")) {
    own_.setVisible(false);
}

void alliancePBLMatchSingle::setLook(float width, float letters) {
    engine::TextStyle style = name_.style();
    style.size = letters;
    name_.setStyle(style);
    const float wider = width - node().size().w;
    node().setSize({width, node().size().h});
    for (engine::Node* part : std::initializer_list<engine::Node*>{&name_, &child("Image_bg")}) {
        part->setSize({part->size().w + wider, part->size().h});
        part->setPosition({width / 2, part->position().y});
    }
    flag_.setPosition({width / 2, flag_.position().y});
    own_.setPosition({own_.position().x + (own_.position().x > width / 2 ? wider : 0), own_.position().y});
}

/// A long name takes the place of the flag, too.
void alliancePBLMatchSingle::showName(const DrawnLegion& legion) {
    constexpr float belowFlag = 40, roomBelowFlag = 80, rim = 1, tight = -0.33f;
    engine::TextStyle smallest = name_.style();
    smallest.size = smallest.least, smallest.byPlayer = true, smallest.lineGap = 0;
    const engine::Size slot = node().size();
    const std::string twoLines = leagueEntry::nameOfLegion(legion.abbr, legion.legionName) + "\n#" + std::to_string(legion.kid);
    const bool isLong = engine::layoutText(twoLines, smallest, {name_.size().w, 0}, engine::Fit::Wrap)->size().h > roomBelowFlag;
    flag_.setVisible(!isLong);
    engine::TextStyle style = name_.style();
    style.lineGap = isLong ? tight * style.least : 0;
    name_.setStyle(style);
    name_.setSize({name_.size().w, isLong ? slot.h - 2 * rim : roomBelowFlag});
    name_.setPosition({name_.position().x, isLong ? slot.h / 2 : belowFlag});
    name_.setText(isLong ? leagueEntry::nameOfLegion(legion.abbr, legion.legionName, legion.kid) : twoLines);
}

void alliancePBLMatchSingle::setOut(bool isOut) {
    constexpr float faint = 165;
    node().setOpacity(isOut ? faint : 255);
}

void alliancePBLMatchSingle::setData(int64_t legionId, int index, const std::map<int64_t, DrawnLegion>& known, int64_t ownLegion) {
    constexpr engine::Colour usual{195, 172, 132}, ofOwn{255, 253, 60};
    own_.setVisible(false);
    name_.setColour(usual);
    setOut(false);
    if (!legionId) {
        flag_.setVisible(false);
        name_.setPosition({name_.position().x, node().size().h / 2});
        return name_.setText(std::to_string(index));
    }
    const auto legion = known.find(legionId);
    if (legion == known.end()) return;
    if (legionId == ownLegion) name_.setColour(ofOwn), own_.setVisible(true);
    const int64_t flag = legion->second.flag;
    if (std::exchange(drawnFlag_, flag) != flag) allianceDesRead::getFlagWithParticle(flag, flag_);
    showName(legion->second);
}
