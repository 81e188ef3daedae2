#pragma once
#include "engine/scene/node.h"
#include "engine/widget/widgets.h"
#include "screens/developer/testPanels/commonTestView.h"

class commonScrollView;

/// Lists and wheels of made-up records, by which testers try out the common scroll view. A pull past the end brings the next ten, up to
/// thirty. This one runs downwards.
class scrollViewTest : public commonTestView {
public:
    scrollViewTest();

    void open(const engine::Value&) override {}

    struct Item {
        int index = 0, nodeType = 1;  // its place, from 1; 1 to 3: how large it is
        std::string name;
        engine::Size size{580, 100};
    };

protected:
    struct Kind {
        bool isSideways = false, isWheel = false;
        engine::Vec2 corner{30, 30};
        engine::Size size{580, 800};
    };
    explicit scrollViewTest(const Kind& kind);
    void onCreate() override;
    void fitToScreen() override;

private:
    void requestHandler();
    void req4Data(int startIndex);
    void rspData(int idx, bool wget, std::vector<Item> dataList);
    void onSelWheelNode(int index);
    engine::Size nodeSize(int nodeType) const;

    Kind kind_;
    std::vector<Item> listData_;  // all that came
    int sIndex_ = 1;              // where the next page begins
    bool wGet_ = false;           // there may be one
    engine::Ref<commonScrollView> scroll_;
    engine::Ref<engine::Text> labelName_;  // of a wheel: what it has selected
};
