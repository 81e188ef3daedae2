#include "screens/daily/tasks/questView.h"
#include "ui/viewClass.h"

/// The daily tasks by a name of their own, as the lists of what opens after a login have it.
class dailyAward : public questView {};
REGISTER_VIEW(dailyAward)
