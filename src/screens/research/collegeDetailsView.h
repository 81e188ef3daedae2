#pragma once
#include "base/constants/wholeDefineItem.h"
#include "base/records/research.h"
#include "engine/list/scrollView.h"
#include "engine/scene/part.h"
#include "engine/time/clock.h"
#include "ui/dialogs/buildCreateResBuy.h"
#include "ui/touchBaseView.h"

class collegeDetailsSingle;
class commonGoldNormalBtn;
class technologyCard;

/// One technology of any tree: what its next level brings and needs, and the ways to get it. It closes after each request.
class collegeDetailsView : public touchBaseView {
public:
    collegeDetailsView();
    /// Without a queue type, that of the technology's own tree.
    void initData(int64_t tid, std::optional<int64_t> queueType = {});
    void open(const engine::Value& record) override;  // {tid}
    void onMessageListener() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

private:
    enum class Mode { MaxLevel, InProgress, Requirements };
    /// What stands between him and the next level.
    struct Blockers {
        int cantStudying = 0;  // TECHNOLOGY_SINGLE_TYPE: NONE, RES, WAR or QUEUE
        bool isOpen = true;    // buildings, stars and technologies suffice
        // What the first item that is short needs:
        int64_t needWarBadgeBuy = 0;
        ItemId needWarBadgeID = gBadgeItemID::COMMON_BADGE_ID;
        bool lacksAmber = false;  // or another that gold doesn't buy
    };
    using Request = void (*)(int64_t tid, int condition);

    // Showing: collegeDetailsView.cpp
    void updateView();
    void updateLuckyBless();
    void showMode(Mode mode);
    Blockers findBlockers() const;
    void showRequirements();
    void initScroll();
    void showProgress();
    void tick();
    void placeProgressButtons();
    void showInstantPrice(int64_t gold);

    // Acting: collegeDetailsActions.cpp
    void researchTapped();
    void instantTapped();
    void finishRunning();
    void waitTapped();
    void speedUpTapped();
    bool mayBuyBadges() const;
    WholeCosts getNeedResource() const;
    void checkEnoughResource(Request request);
    void sendAndClose(Request request, int condition);
    void closeAfter(int speedUpAnswer);

    int64_t queueType_ = 0;
    Technology record_;
    TechnologyDetails details_;
    Mode mode_ = Mode::MaxLevel;
    Blockers blockers_;
    bool luckyBlessIsOpen_ = false, isFree_ = false, isMildFree_ = false;
    engine::TimerId countdown_ = 0;

    technologyCard& card_;
    commonGoldNormalBtn& instant_;
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_condition");
    engine::Button& research_ = child<engine::Button>("Button_studying");
    engine::Button& speedUp_ = child<engine::Button>("Button_speedUp");
    engine::Ref<engine::Button> wait_;  // with the privilege only
    engine::Text& amberNote_ = child<engine::Text>("txtUnreach");
    engine::Text& timeLeft_ = engine::part<engine::Text>(child("Node_time"), "Text_time");
    engine::ProgressBar& bar_ = child<engine::ProgressBar>("LoadingBar_time");
};

/// Amber and the nebula palace's item: gold doesn't stand in for them.
bool isNeverBoughtForResearch(ItemId item);
