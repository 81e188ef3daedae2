#include "app/game/seasonalWar/battleResults.h"

#include "app/common/nodes/animations.h"
#include "app/common/nodes/nodeSets.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/common/text/textRules.h"
#include "app/game/commonUIWidget/commonHead.h"
#include "app/game/commonUIWidget/lists/commonAutoScrollList.h"
#include "app/game/seasonalWar/followingPopup.h"
#include "app/game/seasonalWar/points/atlantisBattlePointRankSingle.h"
#include "app/game/viewClass.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "state/player/lordInfoCtrl.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "state/texts/lordLocalData.h"

REGISTER_VIEW(atlantisKingdomResultView)
REGISTER_VIEW(atlantisResultView)
REGISTER_VIEW(atlantisPersonResultView)

using engine::part;
using engine::Text;

namespace {
template <class Popup, class Data>
void follow(const Data& data) {
    openAfterwards([data] {
        const auto popup = engine::create<Popup>();
        popup->initData(data);
        popup->show();
    });
}

std::string nameOf(const PointRank& player) { return serviceFunctions::getKingdomFormatName(player.nickName, player.kingdom.kid); }

BattleResult exampleResult() {
    BattleResult result;
    constexpr std::string_view names[] = {"Oasis", "Dunes", "Palms", "Falcons", "Pearls", "Lanterns"};
    for (int camp = 1; camp <= 6; ++camp)
        result.campRank.push_back({.rank = camp,
                                   .kingdom = {camp, std::string(names[camp - 1]), camp},
                                   .peopleNum = 60 - camp * 4,
                                   .killPlayerScore = 84000 / camp,
                                   .killBossScore = 51000 / camp,
                                   .occupyScore = 32000 / camp});
    const PointRank player{.rank = 1,
                           .kingdom = {1, "Oasis", 1},
                           .uid = 1,
                           .headid = 2,
                           .nickName = "Sami",
                           .killPlayerScore = 4200,
                           .killBossScore = 3100,
                           .occupyScore = 900};
    result.topScorePlayer = result.personalData = player;
    for (int title = 1; title <= 4; ++title) {
        result.titles[title] = player;
        result.titles[title].score = 4000 / title;
    }
    return result;
}
BattleResult lastResult() { return VeskDGetCtrl<atlantisWarCtrl>().getBattleResult().value_or(exampleResult()); }
}  // namespace

// --- Kingdoms

atlantisKingdomResultView::atlantisKingdomResultView() : touchBaseView("atlantisKingdomResultView") {
    child<Text>("Text_title").setText(i18n("atlantiswar_text_0176"));
    VeskDCreatAnimation("atlantisKingdomResultView", *layoutRoot());
}

void atlantisKingdomResultView::open(const engine::Value&) { initData(lastResult()); }

void atlantisKingdomResultView::initData(BattleResult result) {
    constexpr engine::Size row{640, 120};
    result_ = std::move(result);
    const auto kingdoms = result_.campRank.empty() ? VeskDGetCtrl<atlantisWarCtrl>().getKindomPointRank() : result_.campRank;
    child("ScrollView_kingdoms").attach<commonAutoScrollList>().updateScrollView<atlantisBattlePointRankSingle>(row, kingdoms);
}

void atlantisKingdomResultView::fitToScreen() {
    constexpr float low = 900, lowScale = 0.9f;
    child("Node_content").setScale(engine::screenSize().h < low ? lowScale : 1);
}

void atlantisKingdomResultView::onExitPanel() {
    if (result_.topScorePlayer || !result_.titles.empty()) follow<atlantisResultView>(result_);
    else if (result_.personalData) follow<atlantisPersonResultView>(*result_.personalData);
}

// --- The best player

atlantisResultView::atlantisResultView() : touchBaseView("atlantisResultView") {
    enableTouchCloseSelf = true;
    child<engine::Image>("Image_title").setFrame(VeskDGetImageNameByLang("frame_shmc_mvp_%s.png"));
    child<Text>("Text_title").setText(i18n("atlantiswar_result_best"));
    // After its opening a part of it goes on.
    const auto motion = VeskDCreatAnimation("atlantisResultView", *layoutRoot(), false);
    if (!motion) return;
    motion->onEvent([motion = motion.get(), begin = 0](const std::string& event) mutable {
        if (event == "loopBegin") begin = motion->frame();
        if (event != "loopEnd") return;
        const int end = motion->frame();
        motion->onEvent({});
        motion->play(true, begin, end);
    });
}

void atlantisResultView::open(const engine::Value&) { initData(lastResult()); }

void atlantisResultView::initData(BattleResult result) {
    result_ = std::move(result);
    if (const auto& best = result_.topScorePlayer) {
        child<Text>("Text_name").setText(nameOf(*best));
        child<Text>("Text_score").setText(i18n("atlantiswar_text_0232", {{"var", totalPointsOf(*best)}}));
        child<engine::Sprite>("Sprite_bust").setFrame(lordLocalData::getPortrait(best->headid));
    }
    for (const auto& title : atlantisActivityRead::getTitleConfig())
        if (const auto holder = result_.titles.find(title.index); holder != result_.titles.end())
            addTitle(++titles_, title.index, holder->second);
    fitToScreen();
}

/// They come in one after the other.
void atlantisResultView::addTitle(int place, int titleType, const PointRank& holder) {
    constexpr const char* layout = "atlantisResultViewSingle";
    constexpr float frame = 1 / 60.f, step = 126;
    const auto row = engine::loadLayout(layout);
    row->setPosition({0, -step * float(place)});
    child("Node_titles").add(row);
    part<Text>(*row, "Text_name").setText(nameOf(holder));
    part<Text>(*row, "Text_score").setText(formatnumberthousands(holder.score.value_or(0)));
    auto& head = part(*row, "CCS_commonHead_1").attach<commonHead>();
    head.setTouchEnabled(false);
    head.setHeadSprite(holder.headid, holder.avatar);
    if (const auto* title = atlantisActivityRead::titleOf(titleType)) {
        part<engine::Image>(*row, "Image_icon").setFrame(title->icon);
        part<Text>(*row, "Text_title").setText(i18n(title->name));
    }
    row->setVisible(false);
    row->run(engine::sequence({engine::delay(float(20 + 5 * place) * frame), engine::show(),
                               engine::call([row = row.get()] { VeskDCreatAnimation(layout, *row, false); })}));
}

/// The titles take what is left of the height, and scroll in it.
void atlantisResultView::fitToScreen() {
    constexpr float drawnFor = 1136, step = 126, margin = 12, top = 712;
    const float missing = drawnFor - engine::screenSize().h, bottom = std::max(0.f, missing) + margin;
    engine::Node &content = child("Node_content"), &titles = child("Node_titles");
    content.setPosition({content.position().x, missing > 0 ? -missing : -missing / 2});
    child("Button_close").setPosition({child("Button_close").position().x, engine::screenSize().h - 46});
    const float height = std::min(top - bottom, step * 4), rows = std::max(height, step * float(titles_));
    list_.setPosition({list_.position().x, top - height});
    list_.setSize({list_.size().w, height});
    list_.setContentSize({list_.size().w, rows}, engine::ScrollView::Hold::Start);
    titles.setPosition({titles.position().x, rows});
}

void atlantisResultView::onExitPanel() {
    if (result_.personalData) follow<atlantisPersonResultView>(*result_.personalData);
}

// --- The player himself

atlantisPersonResultView::atlantisPersonResultView() : touchBaseView("atlantisPersonResultView") {
    enableTouchCloseSelf = true;
    child<engine::Image>("Image_title").setFrame(VeskDGetImageNameByLang("frame_shmc_grtj_%s.png"));
    child<Text>("Text_title").setText(i18n("atlantiswar_result_own"));
    child<Text>("Text_rank").setText(i18n("common_text_2193"));
    child<engine::Sprite>("Sprite_bust").setFrame(lordLocalData::getPortrait(VeskDGetCtrl<lordInfoCtrl>().getLordInfo().imageId));
    VeskDCreatAnimation("atlantisPersonResultView", *layoutRoot());
}

void atlantisPersonResultView::open(const engine::Value&) { initData(lastResult().personalData.value_or(PointRank())); }

void atlantisPersonResultView::initData(const PointRank& own) {
    child<Text>("BitmapFontLabel_rank").setText(std::to_string(own.rank.value_or(0)));
    const std::pair<const char*, int64_t> lines[] = {
        {"atlantiswar_text_0179", own.totalScore.value_or(totalPointsOf(own, VeskDGetCtrl<atlantisWarCtrl>().getScoreWeight()))},
        {"atlantiswar_text_0180", own.killBossScore},
        {"atlantiswar_text_0129", own.killPlayerScore},
        {"atlantiswar_text_0182", own.occupyScore}};
    int number = 0;
    for (const auto& [key, points] : lines) {
        const std::string line = std::to_string(++number);
        child<Text>("Text_key" + line).setText(i18n(key));
        child<Text>("Text_value" + line).setText(formatnumberthousands(points));
    }
}

void atlantisPersonResultView::fitToScreen() {
    constexpr float drawnFor = 1136, picture = 788, scoresAt = 203;
    const float height = engine::screenSize().h, scale = std::min(1.f, height / drawnFor);
    engine::Node &content = child("Node_content"), &scores = child("Node_scores"), &close = child("Button_close");
    for (engine::Node* part : {&content, &scores}) part->setScale(scale);
    content.setPosition({content.position().x, height});
    scores.setPosition({scores.position().x, (height - picture * scale) * scoresAt / (drawnFor - picture)});
    close.setPosition({close.position().x, height - 46});
}
