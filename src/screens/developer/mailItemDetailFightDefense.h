#pragma once
#include "screens/developer/testPanels/commonTestView.h"

/// A long text that scrolls.
class mailItemDetailFightDefense : public commonTestView {
public:
    struct Detail {
        std::string fightDetail;
        std::vector<std::string> otherMsg;  // each on lines of its own below
    };
    void open(const engine::Value& record) override;
    void initWithFightDetail(const Detail& detail);
};
