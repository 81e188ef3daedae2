#pragma once
#include <set>

#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonAutoScrollList;

/// The players whom the leaders of the war team hold back from the fight.
class atlantisSettingZeroView : public basePanel {
public:
    atlantisSettingZeroView();
    void onEnterPanel() override;
    void onMessageListener() override;

private:
    void noteLeaders();
    void rebuild();
    void add();

    std::set<Uid> leaders_, notOffered_;
    commonAutoScrollList& list_ = widget<commonAutoScrollList>("Top_Size_ScrollView");
};
