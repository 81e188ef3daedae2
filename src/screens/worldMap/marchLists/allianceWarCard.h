#pragma once
#include "base/records/worldmap.h"
#include "engine/list/scrollView.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "screens/worldMap/marchLists/refreshThrottle.h"
#include "ui/baseView.h"

class QueueRoot;

/// What a march is to the player's alliance.
struct MarchSides {
    int relation = 0;  // gAWarViewMemberType: it helps (HELPER), attacks (ATTACKER) or is defended against (DEFENDER); NONE
    MapEnd target;     // the goal, or where he comes from who has captured it
    bool hasCapture = false;
};
MarchSides sidesOf(const QueueRoot& root, const March& march);
/// In which titles and countdowns of such a march are drawn.
engine::Colour colourOfRelation(int relation);
/// The same for words on dark ground.
engine::Colour wordColourOfRelation(int relation);
/// In front of the name of who attacks, defends or helps.
std::string_view iconOfMember(int memberType);

/// A row of the war list: one line of the war hall, with a countdown. It is used again for other lines.
class allianceWarCard : public baseView {
public:
    explicit allianceWarCard(engine::Body body) : baseView(std::move(body)) {}

    /// Once, before all else.
    virtual void setScroll(engine::ScrollView& scroll, QueueRoot& queueRoot);
    /// Shows a line at once, as it stands in the war hall.
    void initData(int64_t indexID);
    /// It has changed: shown at once, or within two seconds.
    void updateData(int64_t indexID);
    /// Before it goes to the spare rows.
    virtual void resetData();

protected:
    /// Draws the line, whose first march is there.
    virtual void showMarches(const std::vector<March>& marches) = 0;
    /// With {time}, as long as there is some.
    virtual std::string_view countdownKey(const March&) const { return "common_text_295"; }
    bool needRefresh() { return throttle_.needRefresh(); }

    const std::optional<March>& shownMarch() const { return march_; }  // none: it shows nothing that still is
    /// A red frame, while the other side is on the black list.
    void showBlackWarnning(bool shown);
    void setFilterLook(bool greyed) { touchLayer_.setColour(greyed ? engine::Colour{123, 123, 123} : engine::Colour{}); }

    int64_t indexID_ = 0;
    bool isFilter_ = false;
    QueueRoot* queueRoot_ = nullptr;
    engine::Node& touchLayer_ = child("Panel_touch");
    engine::Text& state_ = child<engine::Text>("Text_state");

private:
    void openTimeUp(float dt);
    void stopTimer();

    std::optional<March> march_;
    RefreshThrottle throttle_;
    engine::TimerId timer_ = 0;
    engine::Ref<engine::Image> warning_;
    engine::Node& card_ = child("Image_card");
};
