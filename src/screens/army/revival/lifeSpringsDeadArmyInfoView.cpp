#include "app/game/buildView/revivalView/resurgenceDeadArmyInfoView.h"
#include "app/game/buildView/revivalView/resurgenceTreeView.h"
#include "app/game/viewClass.h"

class lifeSpringsDeadArmyInfoView : public resurgenceDeadArmyInfoView {
public:
    lifeSpringsDeadArmyInfoView() : resurgenceDeadArmyInfoView(RevivalKind::springs()) {}
};

REGISTER_VIEW(lifeSpringsDeadArmyInfoView)
