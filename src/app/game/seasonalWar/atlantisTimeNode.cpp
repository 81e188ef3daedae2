#include "app/game/seasonalWar/atlantisTimeNode.h"

#include "app/common/nodes/arrange.h"
#include "app/game/buildView/pyramidBattleView/leagueCountdown.h"
#include "app/game/viewClass.h"
#include "app/records/serverTime.h"

REGISTER_VIEW(atlantisTimeNode)

atlantisTimeNode::atlantisTimeNode(engine::Body body) : basePanel(furnished(std::move(body), "atlantisTimeNode")) {
    std::vector<engine::Node*> cells;
    for (size_t place = 1; place <= leagueCountdown::places; ++place) {
        digits_.push_back(&child<engine::Text>("Text_num_" + std::to_string(place)));
        cells.push_back(digits_.back());
    }
    // The last six stand around the middle, from left to right in every language.
    constexpr float begin = -347.5f;
    VeskDAlignNodeArrayOnBeginX(begin, cells, false, {49, 49, 85, 49, 85, 49});
    firstFrame_.setPosition(cells[0]->position());
    for (size_t place = 1; place < cells.size(); ++place)
        child("frame_countdown_" + std::to_string(place)).setPosition(cells[place]->position());
}

void atlantisTimeNode::open(const engine::Value& record) { setTime(serverTime() + record.value("seconds", int64_t{93784})); }

void atlantisTimeNode::setTime(std::optional<int64_t> endTime) {
    if (!endTime) return;
    const std::string shown = leagueCountdown::digitsOf(*endTime - serverTime());
    const bool isLong = shown[0] != ' ';
    constexpr float aside = 42;
    firstFrame_.setVisible(isLong);
    digits_[0]->setVisible(isLong);
    clock_.setPosition({node().size().w / 2 + (isLong ? aside : 0), clock_.position().y});
    for (size_t place = 0; place < digits_.size(); ++place) digits_[place]->setText(shown.substr(place, 1));
}
