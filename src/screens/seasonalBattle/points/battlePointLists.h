#pragma once
#include "base/records/seasonalWar.h"
#include "engine/widget/widgets.h"
#include "screens/seasonalWar/titleTabs.h"
#include "ui/baseView.h"
#include "ui/widgets/lists/PageNotice.h"

class atlantisBattlePointRankSingle;
class commonAutoScrollList;

/// The kingdoms of the battle by their points.
class atlantisBattlePointKindom : public baseView {
public:
    explicit atlantisBattlePointKindom(engine::Body body = "atlantisBattlePointKindom");
    void onMessageListener() override;
    void initWithKid(int64_t kid) { kid_ = kid; }  // from outside the battlefield; -1: of all kingdoms
    void requestMore();
    void renew() const;

protected:
    void fitToScreen() override;

private:
    void redraw();

    std::optional<int64_t> kid_;
    commonAutoScrollList& list_ = widget<commonAutoScrollList>("Size_ScrollView");
};

/// Its players, in pages, with the own place at the foot.
class atlantisBattlePointPersonal : public baseView {
public:
    explicit atlantisBattlePointPersonal(engine::Body body = "atlantisBattlePointPersonal");
    void onMessageListener() override;
    void initWithKid(int64_t kid) { query_.kid = kid; }
    void requestMore(bool fromStart = false);  // else the page after the last one
    void renew(int64_t from = 1);              // the pages that are there, one after another

protected:
    atlantisBattlePointPersonal(engine::Body body, int titleType);
    void fitToScreen() override;

    PointRankQuery query_;

private:
    static void ask(const PointRankQuery& page);
    void take(const PointRanking& page, size_t from);
    void showOwnRow();

    std::vector<PointRank> rankInfo_;
    PointRank self_;
    bool hasMore_ = true;
    std::optional<PointRankQuery> asked_, renewed_;  // awaited
    engine::VirtualList& list_ = child<engine::VirtualList>("Size_ScrollView");
    std::optional<int> ownTitle_;  // for which title the own row shows his points
    engine::Node& own_ = child("Node_own");
    atlantisBattlePointRankSingle& ownRow_ = widget<atlantisBattlePointRankSingle>("CCS_atlantisBattlePointRankSingle");
    PageNotice pages_{list_, child<engine::Text>("Text_notice"), [this] { requestMore(); }, PageNotice::Pull::UntilLetGo};
};

/// The same by what one of the battle's titles counts.
class atlantisBattlePointTitle : public atlantisBattlePointPersonal {
public:
    explicit atlantisBattlePointTitle(engine::Body body = "atlantisBattlePointTitle");
    int getCurTitleType() const { return query_.titleType; }

private:
    void chooseTitle(int titleType);
    engine::Text& counted_ = child<engine::Text>("Text_Point");
    TitleTabs tabs_{child<engine::ScrollView>("scrollViewEvents"), child("Node_TabSingle"), 150,
                    [this](int titleType) { chooseTitle(titleType); }};
};
