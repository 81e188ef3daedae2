#pragma once
#include "screens/city/buildings/cityBuildBaseEntity.h"

/// The wishing fountain in the city. Its look says whether free wishes are left; over it stand the countdown of a dig and the mark of a
/// treasure that waits for its reward.
class cityBuildWishingWell : public cityBuildBaseEntity {
public:
    int64_t getTimes() const;  // free wishes left
    bool isHaveReward() const;
    bool isShowDig() const;  // a reward that waits comes first

private:
    void loadView() override;
    void onMessageListener() override;
    void msgUpdateView();
    void updateView();
};
