#pragma once
#include "screens/alliance/territory/marchRow.h"

/// A march that guards one of the alliance's main buildings.
class allianceBuildMainArmySingle : public marchRow {
public:
    explicit allianceBuildMainArmySingle(engine::Body body = "allianceBuildMainArmySingle");
    void initData(const March& march, bool isLaunched);
    static float getSingleH(const March* unfolded) { return heightOf(unfolded, look); }

private:
    static constexpr Look look{.button = 70};
    void recallOrShowProfile() const;

    int64_t queueId_ = 0;
    Uid playerId_ = 0;
};
