#include "screens/army/revival/resurgenceTreeView.h"
#include "ui/viewClass.h"

class lifeSpringsView : public resurgenceTreeView {
public:
    lifeSpringsView() : resurgenceTreeView(RevivalKind::springs()) {}
};

REGISTER_VIEW(lifeSpringsView)
