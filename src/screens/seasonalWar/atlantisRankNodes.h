#pragma once
#include "base/records/seasonalWar.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "screens/seasonalWar/titleTabs.h"
#include "ui/baseView.h"
#include "ui/widgets/lists/PageNotice.h"

class commonTopThreeRankNode;

/// A ranking of the season in pages: the best three on their steps, the others below them, and the own place at the foot.
class atlantisKindomRankNode : public baseView {
public:
    explicit atlantisKindomRankNode(engine::Body body = "atlantisKindomRankNode");
    void onMessageListener() override;
    void requestMore(std::optional<int64_t> beginIndex = {});  // else the page after the last one

protected:
    /// `query`: of its first page. Places beyond `rankTop` don't count.
    atlantisKindomRankNode(engine::Body body, const SeasonRankQuery& query, int rankTop);
    void fitToScreen() override;
    void startOver();  // after another choice
    void showOwnProfileOnTap();

    SeasonRankQuery query_;
    commonTopThreeRankNode& top_ = widget<commonTopThreeRankNode>("CCS_commonTopThreeRankNode");
    engine::Text& pointTitle_ = child<engine::Text>("Text_point");

private:
    void request(const SeasonRankQuery& page);
    void makeList();
    void makeScopes();
    void take(const SeasonRanking& page, bool isFirst);
    void redraw(bool isFirst);
    void fill(engine::Node& cell, int index);
    void enter(engine::Node& cell, int index);
    void showOwnRow();

    const int rankTop_;
    std::vector<SeasonRank> rankTop3_, rankInfo_;
    std::optional<SeasonRank> self_;
    int64_t next_ = 1;  // the first row that is still to come
    bool hasMore_ = true;
    std::optional<SeasonRankQuery> asked_;  // awaited
    engine::VirtualList& list_ = child<engine::VirtualList>("Size_ScrollView_rank");
    engine::Node &single_ = child("Node_RankSingle"), &upper_ = child("Node_upper"), &ground_ = child("Image_listBg");
    const engine::Vec2 rowPlace_ = engine::part(single_, "CCS_commonRankingSingle_row").position();
    engine::Text &myRank_ = child<engine::Text>("Text_myRank"), &myName_ = child<engine::Text>("Text_myName"),
                 &myPoints_ = child<engine::Text>("Text_myNum");
    engine::Sprite& myBadge_ = child<engine::Sprite>("Sprite_myRank");
    engine::Ref<engine::Node> myFlag_ = node().find("Node_flag");                       // of a kingdom
    engine::Ref<engine::Sprite> myHead_ = node().find<engine::Sprite>("Image_myHead");  // of a player
    PageNotice pages_{list_, child<engine::Text>("Text_notice"), [this] { requestMore(); }, PageNotice::Pull::UntilLetGo};
};

class atlantisPersonalRankNode : public atlantisKindomRankNode {
public:
    explicit atlantisPersonalRankNode(engine::Body body = "atlantisPersonalRankNode");
};

/// The players by what one of the battle's titles counts.
class atlantisTitleRankNode : public atlantisKindomRankNode {
public:
    explicit atlantisTitleRankNode(engine::Body body = "atlantisTitleRankNode");

private:
    void chooseTitle(int titleType);
    TitleTabs tabs_{child<engine::ScrollView>("scrollViewEvents"), child("Node_TabSingle"), 163,
                    [this](int titleType) { chooseTitle(titleType); }};
};
