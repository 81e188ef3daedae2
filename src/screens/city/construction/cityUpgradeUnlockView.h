#pragma once
#include "state/city/maincityDesRead.h"
#include "ui/touchBaseView.h"

namespace engine {
class Button;
class ScrollView;
class Text;
}  // namespace engine

/// Pop-up about what grows with the castle: what its next level opens, what this one has opened, or which land there is.
class cityUpgradeUnlockView : public touchBaseView {
public:
    enum Mode { unlockInfo = 1, unlockSuccess = 2, unlockBlock = 3 };

    cityUpgradeUnlockView();
    void open(const engine::Value& record) override;
    void initData(Mode mode);
    void onExitPanel() override;

private:
    using Entry = maincityDesRead::Entry;
    void showEntries(const std::vector<Entry>& entries);
    engine::Ref<engine::Node> createSingle(const Entry& entry) const;
    void btnClickCallBack();

    Mode mode_ = unlockInfo;
    int castleLv_;
    bool isLeading_ = false;  // its button sends him to the castle
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_list");
    engine::Node& single_ = child("Node_single");
    engine::Button& button_ = child<engine::Button>("Button_go");
};
