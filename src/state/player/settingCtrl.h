#pragma once
#include <set>
#include <string>

#include "state/ctrl.h"

/// Which languages the player reads in translation.
class settingCtrl : public Ctrl {
public:
    std::string getTranslateLanguage() const;  // into which: the interface's
    std::set<std::string> getTLList() const;   // from which, without being asked to
};
