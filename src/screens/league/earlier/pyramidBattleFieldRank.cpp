#include "screens/league/earlier/pyramidBattleFieldRank.h"

#include <charconv>
#include <cmath>

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/text/unicode.h"
#include "screens/league/earlier/leagueFigures.h"
#include "screens/league/earlier/pyramidBattleSearch.h"
#include "state/alliance/allianceMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(pyramidBattleFieldRank)

using engine::Button;

static constexpr int pageOfRanks = 50;

pyramidBattleFieldRank::pyramidBattleFieldRank()
    : seasonRanking("pyramidBattleFieldRank", {.title = "common_text_851",
                                               .titleBar = "Top_CCS_commonFramTitle_rank",
                                               .list = "Top_Size_ScrollView_rank",
                                               .tag = "PyramidBattleFieldRank",
                                               .kingdomKey = "common_text_971"}),
      topIndex_(PYRAMIDBATTLE_MAX_SHOW) {
    const std::pair<const char*, std::string_view> titles[] = {
        {"Button_page", "common_text_382"}, {"Button_myKing", "common_text_3413"}, {"Button_search", "common_text_166"}};
    for (const auto& [name, title] : titles) {
        auto& button = child<Button>(name);
        button.setTitle(i18n(title));
        VeskDAutoSizeButtonText(button, engine::Size{140, 60});
    }
    child<engine::Image>("Size_Image_bg").setTiled(true);
    onPress(child<Button>("Button_page"), [this] { btnJumpClick(); });
    onPress(child<Button>("Button_myKing"), [] { VeskDOpenPanel("pyramidBattleMyRank"); });
    onPress(child<Button>("Button_search"), [] { VeskDOpenPanel("pyramidBattleSearch"); });
    engine::onTouch(child("Button_jump"), [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Moved) return true;
        ownRank_.setScale(phase == engine::Phase::Began ? 1.1f : 1.0f);
        if (phase == engine::Phase::Ended) btnMyRankClick();
        return true;
    });
    req4Info(rangFactory(pageOfRanks / 2), Merge::Replace);
}

void pyramidBattleFieldRank::onMessageListener() {
    seasonRanking::onMessageListener();
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_RANKINFOBACK>(this, [this](auto& answer) {
        if (answer.addData != pyramidBattleSearch::rangeTag) initData(answer.info);
    });
}

/// The rows stay, and with them the ways to load more.
void pyramidBattleFieldRank::refused() {
    seasonRanking::refused();
    asked_.reset();
    ready2Jump_ = -1;
}

/// Fifty ranks with that one in the middle, as far as there are so many on either side.
pyramidBattleFieldRank::Window pyramidBattleFieldRank::rangFactory(int middle) const {
    constexpr int before = 24, behind = 25;
    if (middle - before <= 1) return {1, pageOfRanks};
    if (middle + behind >= topIndex_) return {std::max(1, topIndex_ - pageOfRanks + 1), topIndex_};
    return {middle - before, middle + behind};
}

void pyramidBattleFieldRank::req4Info(Window window, Merge merge) {
    asked_ = merge;
    VeskDAskForPage(
        node(),
        [window] {
            VeskDGetCtrl<pyramidWarCtrl>().regularSeasonGetRankReq(gRegularSeasonRankReqType::RANGE,
                                                                   {.startrank = window.first, .endrank = window.last});
        },
        merge == Merge::Replace);
}

void pyramidBattleFieldRank::initData(const LeagueRanking& answer) {
    const auto merge = std::exchange(asked_, std::nullopt);
    if (!merge) return;
    myRank_ = answer.myRank;
    topIndex_ = answer.totalRank;
    isAnswered_ = true;
    if (*merge == Merge::Replace) myListData_.clear();
    myListData_.insert(*merge == Merge::Before ? myListData_.begin() : myListData_.end(), answer.rankData.begin(), answer.rankData.end());
    initView();
}

void pyramidBattleFieldRank::initView() {
    const bool isMember = VeskDGetCtrl<allianceMgr>().hasJoinAlliance();
    ownRank_.setText(isMember ? i18n("common_text_3342", {{"rank", leagueFigures::place(myRank_)}}) : i18n("common_text_826"));
    showList();
    list_.addEventListener([this](ctGridScroll&, ctGridScroll::Event event) { scrollEventCallBack(event); });
    if (const int rank = std::exchange(ready2Jump_, -1); rank > 0)
        list_.ctJumpToByRule<LeagueAlliance>([rank](const LeagueAlliance& alliance) { return alliance.rank == rank; });
    if (myListData_.empty() || more_) return;
    constexpr float below = 22;
    more_ = engine::create<engine::Text>();
    more_->setStyle({.size = 17, .colour = colours::quiet, .align = engine::Align::Centre});
    more_->setText(i18n("common_text_074"));
    more_->setAnchor({0.5f, 0.5f});
    more_->setPosition({list_.list().size().w / 2, -below});
    list_.list().content().add(more_);
}

void pyramidBattleFieldRank::scrollEventCallBack(ctGridScroll::Event event) {
    if (myListData_.empty() || VeskDGetLoading(&node())) return;  // its end may be a refusal
    const int first = myListData_.front().rank, last = myListData_.back().rank;
    if (event == ctGridScroll::Event::BounceBottom) {
        if (last >= topIndex_) return VeskDShowMsgTip(i18n("common_text_3416"));
        ready2Jump_ = -1;
        req4Info({last + 1, std::min(last + pageOfRanks, topIndex_)}, Merge::After);
    } else if (event == ctGridScroll::Event::BounceTop && first > 1) {
        ready2Jump_ = first;  // what stood at the top stays there
        req4Info({std::max(first - pageOfRanks, 1), first - 1}, Merge::Before);
    }
}

void pyramidBattleFieldRank::gotoRank(int rank) {
    ready2Jump_ = rank;
    req4Info(rangFactory(rank), Merge::Replace);
}

void pyramidBattleFieldRank::btnJumpClick() {
    auto& field = child<engine::EditBox>("TextField_page");
    const std::string text = engine::withLatinDigits(field.text());
    double rank = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), rank);
    if (error != std::errc() || end != text.data() + text.size() || !(rank > 0 && rank <= topIndex_))
        return VeskDShowMsgTip(i18n("common_text_3417"));
    const int whole = int(std::ceil(rank));
    field.setText(std::to_string(whole));
    gotoRank(whole);
}

void pyramidBattleFieldRank::btnMyRankClick() {
    VeskDPlaySound();
    if (!isAnswered_ || myRank_ <= 0) return;
    if (myRank_ <= topIndex_) gotoRank(myRank_);
    else VeskDShowMsgTip(i18n("common_text_3415", {{"num", topIndex_}}));
}
