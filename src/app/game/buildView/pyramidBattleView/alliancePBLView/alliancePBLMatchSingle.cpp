/*
 * Draws one team's cell of a match table: flag, name and a marker for the viewer's own legion.
 * setLook stretches the cell from its present width, and setData fills it with a bare slot number
 * or with a legion looked up in the known map. One cell can be filled again and again, so setData
 * resets marker, colour and height before it looks at the legion.
 */
#include "app/game/buildView/pyramidBattleView/alliancePBLView/alliancePBLMatchSingle.h"

#include "app/game/allianceView/allianceFlag.h"
#include "app/game/buildView/pyramidBattleView/leagueEntry.h"
#include "app/game/viewClass.h"

REGISTER_VIEW(alliancePBLMatchSingle)

alliancePBLMatchSingle::alliancePBLMatchSingle(engine::Body body) : baseView(furnished(std::move(body), "alliancePBLMatchSingle")) {
    own_.setVisible(false);
}

void alliancePBLMatchSingle::setLook(float width, float letters) {
    engine::TextStyle style = name_.style();
    style.size = letters;
    name_.setStyle(style);
    // The difference is taken before the node is resized, since background and name must grow by
    // the same amount. The marker moves only if it sits right of the new middle: going from 100 to
    // 140 wide, x = 90 becomes 130 and x = 30 stays.
    const float wider = width - node().size().w;
    node().setSize({width, node().size().h});
    for (engine::Node* part : std::initializer_list<engine::Node*>{&name_, &child("Image_bg")}) {
        part->setSize({part->size().w + wider, part->size().h});
        part->setPosition({width / 2, part->position().y});
    }
    flag_.setPosition({width / 2, flag_.position().y});
    own_.setPosition({own_.position().x + (own_.position().x > width / 2 ? wider : 0), own_.position().y});
}

void alliancePBLMatchSingle::setData(int64_t legionId, int index, const std::map<int64_t, DrawnLegion>& known, int64_t ownLegion) {
    constexpr engine::Colour usual{195, 172, 132}, ofOwn{255, 253, 60};
    constexpr float belowFlag = 41;
    const float middle = node().size().h / 2;
    own_.setVisible(false);
    name_.setColour(usual);
    name_.setPosition({name_.position().x, legionId ? belowFlag : middle});
    if (!legionId) {
        flag_.setVisible(false);
        return name_.setText(std::to_string(index));
    }
    const auto legion = known.find(legionId);
    if (legion == known.end()) return;
    if (legionId == ownLegion) name_.setColour(ofOwn), own_.setVisible(true);
    const auto& [id, name, abbr, kid, flag, power] = legion->second;
    flag_.setVisible(true);
    // The flag is drawn anew only when it differs from the last one drawn. An empty slot merely
    // hides it and leaves drawnFlag_ alone, so the same flag can come back by visibility.
    if (std::exchange(drawnFlag_, flag) != flag) allianceDesRead::getFlagWithParticle(flag, flag_);
    name_.setText(leagueEntry::nameOfLegion(abbr, name) + "\n#" + std::to_string(kid));
}
