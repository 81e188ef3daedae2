#pragma once
#include "screens/warGems/gemParts.h"
#include "ui/touchBaseView.h"

class commonSlider;

/// By how many levels an enchantment is strengthened at once.
class wargemInlayStrength : public touchBaseView {
public:
    wargemInlayStrength();
    void open(const engine::Value& record) override;
    void initData(int posIdx, const GemHoleRecord& hole);

private:
    void refreshView();
    void btnClickCallBack();
    std::string strengthText(int level) const;

    int storeIdx = 1;
    GemHoleRecord otherData;
    warGemCtrl::Enchanted info;
    int64_t itemNum = 0, curValue = 1;  // essence, chosen levels
    std::vector<int64_t> costValues;    // of so many levels
    commonSlider& slider_;
    engine::Button& use_ = child<engine::Button>("Button_use");
};
