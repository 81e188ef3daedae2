/*
 * Shows the outcome of the boss fights in two pop-ups, one after the other. The first has a row
 * for each boss, with the scores of its two camps as a shared bar; the second shows the effects
 * won and up to three top players. The first keeps its data in result_ and bossClassID_, and on
 * closing it regroups them by camp and hands copies to the second. Opened by a record without a
 * stored fight, they show an example.
 */
#include "app/game/seasonalWar/battlefield/bossResults.h"

#include <algorithm>

#include "app/common/helpers/activities/atlantisWarUtil.h"
#include "app/common/helpers/itemTips.h"
#include "app/common/helpers/sound.h"
#include "app/common/nodes/copies.h"
#include "app/common/nodes/mirroring.h"
#include "app/common/nodes/nodeSets.h"
#include "app/common/text/coordinates.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/common/text/textRules.h"
#include "app/constdef/atlantisWarDef.h"
#include "app/constdef/mapDef.h"
#include "app/game/commonUIWidget/commonHead.h"
#include "app/game/commonUIWidget/commonItemTips.h"
#include "app/game/seasonalWar/battlefield/warPlaces.h"
#include "app/game/seasonalWar/followingPopup.h"
#include "app/game/viewClass.h"
#include "engine/action/action.h"
#include "engine/animation/animation.h"
#include "engine/layout/layout.h"
#include "engine/scene/part.h"
#include "state/alliance/allianceDesRead.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/worldmap/worldMapDefine.h"

REGISTER_VIEW(atlantisBossResultView)
REGISTER_VIEW(atlantisBossBuffResultView)

using engine::Node;
using engine::part;
using engine::Sprite;
using engine::Text;

namespace {
constexpr float flagScale = 0.35f;

/// For a screen that is opened before any boss was fought.
BossFightResult exampleFight() {
    // The names are picked by camp - 1, so the camps on the map have to lie between 1 and 6.
    constexpr std::string_view names[] = {"Oasis", "Dunes", "Palms", "Falcons", "Pearls", "Lanterns"};
    BossFightResult result;
    for (const AtlantisBuild& boss : atlantisMap::builds()) {
        if (boss.mapType != gMapObjTypeDef::mapTypeAtlantisWarBoss || boss.type != gBossType::atlantisWarWlyn) continue;
        // The first camp listed for the boss wins and the last one loses.
        for (const int camp : {int(boss.camp.front()), int(boss.camp.back())}) {
            const Kingdom kingdom{camp, std::string(names[camp - 1]), camp};
            const bool isWinner = camp == boss.camp.front();
            // Dividing by the camp gives the sides different numbers: camp 1 gets 1240 points,
            // camp 2 gets 620. Only the winner has a top player, so the example also covers a camp
            // without one.
            result[boss.id][camp] = {.camp = camp,
                                     .kingdom = kingdom,
                                     .isWinCamp = isWinner,
                                     .topPlayer = isWinner ? std::optional(PlayerCard{.uid = camp, .nickName = "Sami"}) : std::nullopt,
                                     .killBossCount = isWinner ? 3 : 1,
                                     .killBossFc = 1240000 / camp,
                                     .killBossScore = 1240 / camp};
        }
    }
    return result;
}

/// By their ids, but the one that the player's camp fought comes first.
std::vector<const AtlantisBuild*> orderOf(const BossFightResult& result) {
    std::vector<const AtlantisBuild*> bosses;
    // Ids that the map doesn't know are left out, and so are bosses without exactly two camps,
    // since a row has two sides to fill.
    for (const auto& [id, camps] : result)
        if (const AtlantisBuild* boss = atlantisMap::findBuild(id); boss && boss->camp.size() == 2) bosses.push_back(boss);
    // A player without a camp matches nothing, and the order stays as it is.
    const auto own = std::ranges::find_if(
        bosses, [&, camp = seasonalWar().getSelfCamp()](const AtlantisBuild* boss) { return camp && result.at(boss->id).contains(*camp); });
    // Only the own boss moves, the others keep their order: 1, 2, 3 with 3 as the own one becomes
    // 3, 1, 2.
    if (own != bosses.end()) std::rotate(bosses.begin(), own, own + 1);
    return bosses;
}

engine::Movie& addFilm(Node& place, std::string_view name) {
    const auto film = engine::Movie::load(name, true);
    place.add(film);
    film->play();
    return *film;
}
}  // namespace

// --- The fight

atlantisBossResultView::atlantisBossResultView() : touchBaseView("atlantisBossResultView") { enableTouchCloseSelf = true; }

void atlantisBossResultView::open(const engine::Value& record) {
    const BossFightResult last = seasonalWar().getBossResult(record.value("bossClassID", gBossType::atlantisWarWlyn));
    // The example stands in only when there is no result at all; a result with a single camp is
    // shown as it is.
    initData(last.empty() ? exampleFight() : last);
}

void atlantisBossResultView::initData(BossFightResult notifyData) {
    constexpr float rowHeight = 330, rowFoot = 120, middle = 320;
    result_ = std::move(notifyData);
    const std::vector<const AtlantisBuild*> bosses = orderOf(result_);
    // The first row decides the title and later the effects of the second pop-up. With no row it
    // is 0, and the title keeps the text of the layout.
    bossClassID_ = bosses.empty() ? 0 : bosses.front()->type;
    if (bossClassID_ == gBossType::atlantisWarWlyn) child<Text>("Text_title").setText(i18n("atlantiswar_text_0168"));
    if (bossClassID_ == gBossType::atlantisWarSd) child<Text>("Text_title").setText(i18n("atlantiswar_text_0235"));

    // The content is at least as high as the list, so that a few rows hang from the top. Two
    // bosses need 660; in a list 900 high the content gets 900.
    const float needed = rowHeight * float(bosses.size()), height = std::max(needed, list_.size().h);
    list_.content().removeChildren();
    list_.setContentSize({list_.size().w, height}, engine::ScrollView::Hold::Start);
    list_.setBounce(needed > list_.size().h);
    // Each row's origin lies 120 above the foot of its 330 high strip. With a height of 900 the
    // first row comes to 690 and the second to 360.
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
    // Looks the boss up in result_ with at(), so result_ must be filled first and the boss must
    // come from orderOf().
    showCamps(*row, boss);
    return row;
}

void atlantisBossResultView::showCamps(Node& row, const AtlantisBuild& boss) const {
    constexpr float barWidth = 376;
    // The camp with the smaller number takes the parts ending in 1, the other those ending in 2,
    // whoever won.
    const int camps[] = {int(std::ranges::min(boss.camp)), int(std::ranges::max(boss.camp))};
    const auto& results = result_.at(boss.id);
    // A camp that sent no result still gets its side, with nothing but its number filled in.
    const auto resultOf = [&](int camp) { return results.contains(camp) ? results.at(camp) : BossCampResult{.camp = camp}; };
    const int64_t all = resultOf(camps[0]).killBossScore + resultOf(camps[1]).killBossScore;
    // Scores of 1240 and 620 give the first camp about 0.67, so bars of about 251 and 125. Without
    // points both get half, which also avoids dividing by zero.
    const float firstShare = all > 0 ? float(resultOf(camps[0]).killBossScore) / float(all) : 0.5f;

    Node& win = part(row, "Sprite_win");
    // Hidden first, so a fight without a winner shows no badge.
    win.setVisible(false);
    for (int i = 0; i < 2; ++i) {
        const std::string number = std::to_string(i + 1);
        const BossCampResult result = resultOf(camps[i]);
        part<Text>(row, "Text_score" + number).setText(formatnumberthousands(result.killBossScore));
        part<Text>(row, "Text_fc" + number).setText(formatnumberthousands(result.killBossFc));
        auto& bar = part<engine::Image>(row, "Image_bar" + number);
        bar.setFrame(atlantisWarUtil::getCampLoadingBarImage(camps[i]));
        // The two shares add up to 1, so the bars together keep the full width of 376.
        bar.setSize({barWidth * (i ? 1 - firstShare : firstShare), bar.size().h});
        auto& kingdom = part<Text>(row, "Text_kingdom" + number);
        kingdom.setText(serviceFunctions::getKingdomFormatName(result.kingdom.kingdomName, result.kingdom.kid));
        kingdom.setColour(atlantisWarUtil::getCampTextColor(camps[i]));
        auto& flag = part<Sprite>(row, "Sprite_flag" + number);
        if (result.kingdom.flag) flag.setFrame(allianceDesRead::getFlagIcon(result.kingdom.flag));
        flag.setScale(flagScale);
        // What follows is for the winner alone; all that both camps show has to stand above this
        // line.
        if (!result.isWinCamp) continue;
        win.setVisible(true);
        // The badge moves over to the winner's flag but keeps its own height.
        win.setPosition({flag.position().x, win.position().y});
        // Breathes without end between 58% and full opacity, a little over a second each time.
        part(row, "Sprite_light").run(engine::forever(engine::sequence({engine::fadeTo(0.583f, 255 * 0.58f), engine::fadeTo(0.5f, 255)})));
    }

    engine::Movie& spark = addFilm(part(row, "Node_bar"), "boss1.usm");
    spark.setBlend(engine::Blend::Additive);
    // Puts the spark where the bars meet, measured from the middle: a share of 0.5 gives 0, a
    // share of 1 gives 188.
    spark.setPosition({(firstShare - 0.5f) * barWidth, 0});
    const std::string first = atlantisWarUtil::getCampLoadingBarImage(camps[0]), second = atlantisWarUtil::getCampLoadingBarImage(camps[1]);
    constexpr std::string_view red = "frame_shmc_barred.png", lost = "frame_shmc_barlose.png";
    // Flipped when the first bar is red, or when it is the lost one and the second isn't red. Lost
    // against red therefore stays unflipped, while red against lost is flipped.
    spark.setFlip(first == red || (first == lost && second != red), false);
}

void atlantisBossResultView::onExitPanel() {
    atlantisBossBuffResultView::CampMap camps;
    // The second pop-up counts by camp, not by boss. Should a camp appear with several bosses, the
    // last one read replaces the others.
    for (const auto& [boss, results] : result_)
        for (const auto& [camp, result] : results) camps[result.camp] = result;
    if (camps.empty()) return;
    // The data travel as copies, since this pop-up is closing and its members can't be relied on
    // when the next one opens.
    openAfterwards([camps, boss = bossClassID_] {
        const auto popup = engine::create<atlantisBossBuffResultView>();
        popup->initData(camps, boss);
        popup->show();
    });
}

// --- What was won

atlantisBossBuffResultView::atlantisBossBuffResultView() : touchBaseView("atlantisBossBuffResultView") {
    child<engine::Image>("Image_title").setFrame(VeskDGetImageNameByLang("frame_shmc_congratulation_%s.png"));
    child<Text>("Text_buff").setText(i18n("atlantiswar_text_0169"));
    child<Text>("Text_skill").setText(i18n("atlantiswar_text_0170"));
    child<Text>("Text_close").setText(i18n("birthday_text_04"));
    // All three places for players start hidden, and initData() shows as many as it can fill.
    // Node_single is only the pattern that the rows are copied from.
    for (const char* player : {"Node_player1", "Node_player2", "Node_player3"}) child(player).setVisible(false);
    child("Node_single").setVisible(false);
}

void atlantisBossBuffResultView::open(const engine::Value&) {
    CampMap camps;
    // Unlike the hand-over in onExitPanel(), insert keeps the first entry of a camp that comes
    // twice.
    for (const auto& [boss, results] : exampleFight()) camps.insert(results.begin(), results.end());
    initData(camps, gBossType::atlantisWarWlyn);
}

void atlantisBossBuffResultView::initData(const CampMap& camps, int bossClassID) {
    constexpr int columns = 2, lines = 3;
    constexpr engine::Vec2 origin{220, 50}, step{280, 100}, dividerScale{0.915625f, 0.5f};
    auto effects = atlantisWarUtil::getBossEffectList(bossClassID);
    // Effects 0 and 1 go into each camp's row, 2 and 3 are the skills. A shorter list is filled up
    // with empty entries so that these four indexes exist.
    effects.resize(4);
    refreshBuffIcon(child("Image_skill1"), effects[2].effect);
    refreshBuffIcon(child("Image_skill2"), effects[3].effect);

    Node &list = child("Node_buff"), &pattern = child("Node_single");
    for (int line = 1; line < lines; ++line) {
        const auto divider = engine::create<Sprite>();
        divider->setFrame("frame_shmc_bg_08.png");
        divider->setScale(dividerScale);
        // Halfway between two lines: the lines stand at 50, -50 and -150, the dividers at 0 and
        // -100.
        divider->setPosition({0, origin.y - step.y * (float(line) - 0.5f)});
        list.add(divider);
    }
    int place = 0, players = 0;
    for (const auto& [camp, result] : camps) {
        const int line = place / columns, column = place % columns;
        if (++place > columns * lines) break;
        Node& row = list.add(shownCopy(pattern));
        row.setPosition({VeskDFSign(origin.x - step.x * float(column)), origin.y - step.y * float(line)});
        part<Text>(row, "Text_kingdom").setText(serviceFunctions::getKingdomFormatName(result.kingdom.kingdomName, result.kingdom.kid));
        auto& flag = part<Sprite>(row, "Sprite_flag");
        if (result.kingdom.flag) flag.setFrame(allianceDesRead::getFlagIcon(result.kingdom.flag));
        flag.setScale(flagScale);
        for (int i = 0; i < 2; ++i) {
            refreshBuffIcon(part(row, "Image_buff" + std::to_string(i + 1)), effects[size_t(i)].effect);
            part<Text>(row, "Text_count" + std::to_string(i + 1)).setText(timesText(result.killBossCount));
        }

        // Players are counted apart from camps, so no gap is left: if only the first and fourth
        // camp have one, they take places 1 and 2.
        Node* player = result.topPlayer ? node().find("Node_player" + std::to_string(players + 1)) : nullptr;
        if (!player) continue;  // none, or three stand there already
        ++players;
        player->setVisible(true);
        part<Text>(*player, "Text_name").setText(serviceFunctions::getKingdomFormatName(result.topPlayer->nickName, result.kingdom.kid));
        auto& head = part(*player, "CCS_commonHead_1").attach<commonHead>();
        head.setHeadSprite(result.topPlayer->iconID, result.topPlayer->avatar);
        head.setTouchEnabled(false);
        head.setScale(1);
    }
}

/// Held, it tells what it does.
void atlantisBossBuffResultView::refreshBuffIcon(Node& icon, int64_t buffId) {
    const auto config = atlantisActivityCtrl::getBuffConfig(buffId);
    part<engine::Image>(icon, "Image_icon").setFrame(config.icon);
    part<engine::Image>(icon, "Image_quality").setFrame(gAtlantisQualityConfig(config.itemquality).qImage);
    // The tip opens on touching and closes when the finger lifts or the touch is cancelled; moving
    // leaves it open. The handler belongs to the icon, so it may hold the icon by reference, while
    // config is copied for the later call.
    engine::onTouch(icon, [&icon, buffId, config](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) {
            VeskDPlaySound();
            VeskDShowCommonTips(icon, buffId, {.initFunc = [config](commonItemTips& tips, ItemId) {
                                    tips.customData(i18n(config.name), i18n(config.describe));
                                    return true;
                                }});
        } else if (phase != engine::Phase::Moved) VeskDCloseCommonTips();
        return true;
    });
}

// If the pop-up goes while an icon is held, the icon may never get the end of the touch, and the
// tip would be left standing.
void atlantisBossBuffResultView::onExitPanel() { VeskDCloseCommonTips(); }
