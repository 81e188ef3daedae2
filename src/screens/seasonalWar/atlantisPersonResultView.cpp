/*
 * Shows the player's own place and points after a battle. The constructor sets what does not
 * depend on the result, and initData() fills in the rank and four lines of points, with open()
 * supplying the record of the last battle. fitToScreen() then scales and places the two halves for
 * the height of the screen.
 */
#include "screens/seasonalWar/atlantisPersonResultView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/seasonalBattle/points/atlantisBattlePointRankSingle.h"
#include "screens/seasonalWar/battleResults.h"
#include "state/player/lordInfoCtrl.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "ui/dialogs/commonPromptTip.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/lordFigure.h"
#include "ui/nodes/nodeSets.h"
#include "ui/viewClass.h"

REGISTER_VIEW(atlantisPersonResultView)

using engine::part;
using engine::Text;

atlantisPersonResultView::atlantisPersonResultView() : touchBaseView("atlantisPersonResultView") {
    commonPromptTip::holdNews(node());
    enableTouchCloseSelf = true;
    child<engine::Image>("Image_title").setFrame(VeskDGetImageNameByLang("frame_shmc_grtj_%s.png"));
    child<Text>("Text_title").setText(i18n("atlantiswar_result_own"));
    child<Text>("Text_rank").setText(i18n("common_text_2193"));
    // Nothing is added if there is no figure for this image.
    if (const auto lord = lordFigure(VeskDGetCtrl<lordInfoCtrl>().getLordInfo().imageId)) child("Node_lord").add(lord);
    VeskDCreatAnimation("atlantisPersonResultView", *layoutRoot());
}

// Without personal data an empty record is shown, with the defaults of its fields.
void atlantisPersonResultView::open(const engine::Value&) { initData(lastResult().personalData.value_or(PointRank())); }

void atlantisPersonResultView::initData(const PointRank& own) {
    const int rank = int(own.rank.value_or(0));  // 0: he has earned nothing
    child<Text>("BitmapFontLabel_rank").setText(rank ? std::to_string(rank) : "–");
    // The order decides the place on the screen, as the first pair fills Text_key1 and
    // Text_value1. The first line takes the total as told, or else one worked out with the score
    // weights.
    const std::pair<const char*, int64_t> lines[] = {
        {"atlantiswar_text_0179", own.totalScore.value_or(totalPointsOf(own, VeskDGetCtrl<atlantisWarCtrl>().getScoreWeight()))},
        {"atlantiswar_text_0180", own.killBossScore},
        {"atlantiswar_text_0129", own.killPlayerScore},
        {"atlantiswar_text_0182", own.occupyScore}};
    int number = 0;
    for (const auto& [key, points] : lines) {
        // Runs from 1 to 4; a further line needs nodes with the next number in the layout.
        const std::string line = std::to_string(++number);
        child<Text>("Text_key" + line).setText(i18n(key));
        child<Text>("Text_value" + line).setText(formatnumberthousands(points));
    }
}

void atlantisPersonResultView::fitToScreen() {
    constexpr float drawnFor = 1136, picture = 788, scoresAt = 203;
    // Shrinks below 1136 but never grows above it.
    const float height = engine::screenSize().h, scale = std::min(1.f, height / drawnFor);
    engine::Node &content = child("Node_content"), &scores = child("Node_scores"), &close = child("Button_close");
    for (engine::Node* part : {&content, &scores}) part->setScale(scale);
    content.setPosition({content.position().x, height});
    // The free height is shared out as in the layout: at 1136 this gives (1136 - 788) * 203 / 348
    // = 203. At 960 the scale is about 0.845 and the scores stand at about 172.
    scores.setPosition({scores.position().x, (height - picture * scale) * scoresAt / (drawnFor - picture)});
    close.setPosition({close.position().x, height - 46});
}
