#pragma once
#include <map>
#include <optional>

#include "base/records/league.h"
#include "engine/text/text.h"
#include "ui/baseView.h"

/// A place in the bracket: a legion, or the number that still waits for one.
class alliancePBLMatchSingle : public baseView {
public:
    explicit alliancePBLMatchSingle(engine::Body body = "alliancePBLMatchSingle");
    /// The legion is described in `known`; 0 shows the number.
    void setData(int64_t legionId, int index, const std::map<int64_t, DrawnLegion>& known, int64_t ownLegion);
    /// It has lost there: who is still in stands out.
    void setOut(bool isOut);

    /// Room and letters for a bracket that is shown smaller.
    void setLook(float width, float letters);

private:
    void showName(const DrawnLegion& legion);

    std::optional<int64_t> drawnFlag_;
    engine::Node &flag_ = child("Node_flag"), &own_ = child("Image_own");
    engine::Text& name_ = child<engine::Text>("Text_name");
};
