#include "app/game/buildView/revivalView/resurgenceTreeView.h"
#include "app/game/viewClass.h"

class lifeSpringsView : public resurgenceTreeView {
public:
    lifeSpringsView() : resurgenceTreeView(RevivalKind::springs()) {}
};

REGISTER_VIEW(lifeSpringsView)
