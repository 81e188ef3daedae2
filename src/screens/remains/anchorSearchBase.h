#pragma once
#include "base/records/seasonalWar.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class timerLabel;

/// Who leads the two sides of a battle of the remains war, and their points.
class teamInfoScore : public baseView {
public:
    explicit teamInfoScore(engine::Body body);
    void initViewAnchor(const AnchorRoom& room) { updateData(room); }
    void initViewWar();  // the watched battle
    virtual void updateData(const AnchorRoom& war);

protected:
    AnchorRoom data;
};

/// The same with the battle's clock. The watched battle keeps itself up to date.
class anchorSearchBase : public teamInfoScore {
public:
    explicit anchorSearchBase(engine::Body body = "anchorSearchBase");
    void open(const engine::Value& record) override;
    void onMessageListener() override;

    void initData(const AnchorRoom& room) { updateAnchorData(room); }
    void updateAnchorData(const AnchorRoom& room);
    void updateWarData();
    /// That battle, or the watched one.
    void initInfoData(bool isAnchor, const AnchorRoom& room = {}) { isAnchor ? updateAnchorData(room) : updateWarData(); }
    void updateData(const AnchorRoom& war) override;

private:
    int64_t getStatusTime() const;
    void updateTimeView();

    bool isWatched_ = false;
    engine::Node& clock_ = child("Image_protect_bg");
    timerLabel& countdown_;
};
