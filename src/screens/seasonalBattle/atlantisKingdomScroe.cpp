/*
 * Ranks kingdoms by score and draws a row with a bar for each, cloned from one of two hidden
 * patterns depending on whether it is the player's own. Each filling discards the earlier rows and
 * works out the bar scale afresh from scoreMax_ and the leader.
 */
#include "screens/seasonalBattle/atlantisKingdomScroe.h"

#include <algorithm>

#include "base/text/format.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/widget/widgets.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"

REGISTER_VIEW(atlantisKingdomScroe)

atlantisKingdomScroe::atlantisKingdomScroe(engine::Body body)
    : baseView(furnished(std::move(body), "atlantisKingdomScroe")), ownKid_(VeskDGetCtrl<lordInfoCtrl>().getMapSourceKid()) {
    for (engine::Node* hidden : {&other_, &own_, &first_}) hidden->setVisible(false);
}

void atlantisKingdomScroe::open(const engine::Value&) {
    initData({{1, ownKid_, 84000, 1}, {2, 7, 62500, 1}, {3, 12, 40210, 1}, {4, 31, 8800, 1}, {5, 44, 950, 1}, {6, 58, 0, 0}});
}

void atlantisKingdomScroe::initData(std::vector<Score> scores) {
    constexpr float step = 21;
    // Higher scores come first; equal scores go by the smaller t, then by the higher camp number.
    const auto order = [](const Score& row) { return std::tuple(-row.score, row.t, -row.camp); };
    std::ranges::sort(scores, {}, order);
    // Taking the larger of the two keeps bars within 100 percent: with a maximum of 100000, a
    // score of 84000 fills 84.
    const int64_t best = scores.empty() ? 0 : scores.front().score, full = std::max(scoreMax_, best);
    const auto columns = size_t(content_.size().w / other_.size().w);
    first_.setVisible(best > 0);
    content_.removeChildren();
    for (size_t place = 0; place < scores.size(); ++place) {
        const auto& [camp, kid, score, t] = scores[place];
        engine::Node& row = content_.add((kid == ownKid_ ? own_ : other_).clone());
        row.setVisible(true);
        // With two columns, place 3 falls in the second column of the second line, 21 down.
        const float across = row.size().w * float(place % columns), down = step * float(place / columns);
        row.setPosition(row.position() - engine::Vec2(VeskDFSign(across), down));
        engine::part<engine::Text>(row, "Text_kid").setText("#" + std::to_string(kid));
        engine::part<engine::Text>(row, "Text_score").setText(formatnumberthousands(score));
        engine::part<engine::ProgressBar>(row, "LoadingBar_1").setPercent(full ? float(score) * 100 / float(full) : 0);
    }
}
