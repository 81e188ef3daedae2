#include "screens/army/revival/resurgenceDeadArmyInfoView.h"
#include "screens/army/revival/resurgenceTreeView.h"
#include "ui/viewClass.h"

class lifeSpringsDeadArmyInfoView : public resurgenceDeadArmyInfoView {
public:
    lifeSpringsDeadArmyInfoView() : resurgenceDeadArmyInfoView(RevivalKind::springs()) {}
};

REGISTER_VIEW(lifeSpringsDeadArmyInfoView)
