/*
 * Lists a boss fight as one row for each boss, with two camps facing each other over a shared bar,
 * and passes the results on to atlantisBossBuffResultView when the panel is left. The open method
 * takes the last fight or, if that is empty, an example, and gives it to initData. That stores it
 * in result_ before building rows, because makeRow and showCamps read the scores back from there
 * by boss id. The same stored result serves onExitPanel later.
 */
#include "screens/seasonalBattle/atlantisBossResultView.h"

#include <algorithm>

#include "base/constants/mapDef.h"
#include "base/text/coordinates.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/action/action.h"
#include "engine/animation/animation.h"
#include "engine/layout/layout.h"
#include "engine/scene/part.h"
#include "screens/seasonalBattle/atlantisBossBuffResultView.h"
#include "screens/seasonalBattle/bossResults.h"
#include "screens/seasonalBattle/warPlaces.h"
#include "screens/seasonalWar/followingPopup.h"
#include "state/alliance/allianceDesRead.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/dialogs/commonPromptTip.h"
#include "ui/viewClass.h"

REGISTER_VIEW(atlantisBossResultView)

using engine::Node;
using engine::part;
using engine::Sprite;
using engine::Text;

namespace {
/// By their ids, but the one that the player's camp fought comes first.
std::vector<const AtlantisBuild*> orderOf(const BossFightResult& result) {
    // Bosses that the map doesn't know, or that don't have exactly two camps, get no row, so
    // showCamps can count on a pair.
    std::vector<const AtlantisBuild*> bosses;
    for (const auto& [id, camps] : result)
        if (const AtlantisBuild* boss = atlantisMap::findBuild(id); boss && boss->camp.size() == 2) bosses.push_back(boss);
    // A player without a camp matches no boss, and the order by id stays as it is.
    const auto own = std::ranges::find_if(
        bosses, [&, camp = seasonalWar().getSelfCamp()](const AtlantisBuild* boss) { return camp && result.at(boss->id).contains(*camp); });
    // Moves the found boss to the front and keeps the others in order: ids 3, 5, 8 with 8 as the
    // player's own become 8, 3, 5.
    if (own != bosses.end()) std::rotate(bosses.begin(), own, own + 1);
    return bosses;
}

// The film belongs to the place once added, which keeps the returned reference usable after the
// local handle is gone.
engine::Movie& addFilm(Node& place, std::string_view name) {
    const auto film = engine::Movie::load(name, true);
    place.add(film);
    film->play();
    return *film;
}
}  // namespace

atlantisBossResultView::atlantisBossResultView() : touchBaseView("atlantisBossResultView") {
    commonPromptTip::holdNews(node());
    enableTouchCloseSelf = true;
}

void atlantisBossResultView::open(const engine::Value& record) {
    const BossFightResult last = seasonalWar().getBossResult(record.value("bossClassID", gBossType::atlantisWarWlyn));
    initData(last.empty() ? exampleFight() : last);
}

void atlantisBossResultView::initData(BossFightResult notifyData) {
    constexpr float rowHeight = 330, rowFoot = 120, middle = 320;
    result_ = std::move(notifyData);
    const std::vector<const AtlantisBuild*> bosses = orderOf(result_);
    // The first boss stands for the whole list, whose bosses are taken to be of one kind. With no
    // bosses the id is 0 and the title stays as the layout has it.
    bossClassID_ = bosses.empty() ? 0 : bosses.front()->type;
    if (bossClassID_ == gBossType::atlantisWarWlyn) child<Text>("Text_title").setText(i18n("atlantiswar_text_0168"));
    if (bossClassID_ == gBossType::atlantisWarSd) child<Text>("Text_title").setText(i18n("atlantiswar_text_0235"));

    // The content is at least as high as the visible list, so that a few rows hang from the top
    // and not from the bottom.
    const float needed = rowHeight * float(bosses.size()), height = std::max(needed, list_.size().h);
    list_.content().removeChildren();
    list_.setContentSize({list_.size().w, height}, engine::ScrollView::Hold::Start);
    list_.setBounce(needed > list_.size().h);
    // Starts above the content's top because the loop subtracts before it places. Two bosses in a
    // list 600 high give a height of 660 and rows at 450 and 120.
    float y = height + rowFoot;
    for (const AtlantisBuild* boss : bosses) {
        const auto row = makeRow(*boss);
        row->setPosition({middle, y -= rowHeight});
        list_.content().add(row);
    }
}

engine::Ref<Node> atlantisBossResultView::makeRow(const AtlantisBuild& boss) const {
    auto row = engine::loadLayout("atlantisBossResultSingle");
    part(*row, "Sprite_bg").setVisible(false);
    addFilm(part(*row, "Node_film"), "boss.usm");
    part<Text>(*row, "Text_point").setText(coordinatesText(atlantisMap::tileOf(boss)));
    part<Sprite>(*row, "Sprite_boss").setFrame(worldMapDefine::getWorldBossShow(boss.type).image);
    showCamps(*row, boss);
    return row;
}

void atlantisBossResultView::showCamps(Node& row, const AtlantisBuild& boss) const {
    constexpr float barWidth = 376;
    // The lower camp number always stands on the first side, whatever order the boss names them
    // in.
    const int camps[] = {int(std::ranges::min(boss.camp)), int(std::ranges::max(boss.camp))};
    const auto& results = result_.at(boss.id);
    // A camp without a result gets a default one that carries just its number, so its side of the
    // row can still be drawn.
    const auto resultOf = [&](int camp) { return results.contains(camp) ? results.at(camp) : BossCampResult{.camp = camp}; };
    const int64_t all = resultOf(camps[0]).killBossScore + resultOf(camps[1]).killBossScore;
    // Scores of 300 and 100 give 0.75. If neither camp scored, the bar is split evenly, which also
    // avoids dividing by zero.
    const float firstShare = all > 0 ? float(resultOf(camps[0]).killBossScore) / float(all) : 0.5f;

    Node& win = part(row, "Sprite_win");
    win.setVisible(false);
    for (int i = 0; i < 2; ++i) {
        const std::string number = std::to_string(i + 1);
        const BossCampResult result = resultOf(camps[i]);
        part<Text>(row, "Text_score" + number).setText(formatnumberthousands(result.killBossScore));
        part<Text>(row, "Text_fc" + number).setText(formatnumberthousands(result.killBossFc));
        auto& bar = part<engine::Image>(row, "Image_bar" + number);
        bar.setFrame(atlantisWarUtil::getCampLoadingBarImage(camps[i]));
        // The two widths add up to barWidth: a first share of 0.75 gives 282 and 94.
        bar.setSize({barWidth * (i ? 1 - firstShare : firstShare), bar.size().h});
        auto& kingdom = part<Text>(row, "Text_kingdom" + number);
        kingdom.setText(serviceFunctions::getKingdomFormatName(result.kingdom.kingdomName, result.kingdom.kid));
        kingdom.setColour(atlantisWarUtil::getCampTextColor(camps[i]));
        auto& flag = part<Sprite>(row, "Sprite_flag" + number);
        // Without a flag the sprite keeps the picture from the layout.
        if (result.kingdom.flag) flag.setFrame(allianceDesRead::getFlagIcon(result.kingdom.flag));
        flag.setScale(flagScale);
        // What follows is for a winner alone; if neither camp won, the badge stays hidden.
        if (!result.isWinCamp) continue;
        win.setVisible(true);
        win.setPosition({flag.position().x, win.position().y});
        part(row, "Sprite_light").run(engine::forever(engine::sequence({engine::fadeTo(0.583f, 255 * 0.58f), engine::fadeTo(0.5f, 255)})));
    }

    engine::Movie& spark = addFilm(part(row, "Node_bar"), "boss1.usm");
    spark.setBlend(engine::Blend::Additive);
    // Follows the seam between the two bars, measured from the middle: a share of 0.75 puts it 94
    // to the right, an even split at 0.
    spark.setPosition({(firstShare - 0.5f) * barWidth, 0});
    const std::string first = atlantisWarUtil::getCampLoadingBarImage(camps[0]), second = atlantisWarUtil::getCampLoadingBarImage(camps[1]);
    constexpr std::string_view red = "frame_shmc_barred.png", lost = "frame_shmc_barlose.png";
    // The film is mirrored when the first bar is red, or when the first bar is the lost one and
    // the second isn't red.
    spark.setFlip(first == red || (first == lost && second != red), false);
}

// Regroups the results from bosses to camps. A camp found at several bosses keeps the result that
// comes last in the walk.
void atlantisBossResultView::onExitPanel() {
    atlantisBossBuffResultView::CampMap camps;
    for (const auto& [boss, results] : result_)
        for (const auto& [camp, result] : results) camps[result.camp] = result;
    // With no results there is nothing to show next, so no second panel is opened.
    if (camps.empty()) return;
    openAfterwards<atlantisBossBuffResultView>(camps, bossClassID_);
}
