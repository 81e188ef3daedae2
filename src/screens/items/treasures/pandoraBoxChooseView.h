#pragma once
#include "base/records/items.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// What a Pandora box gives: a treasure crystal, or what else lies in it.
class pandoraBoxChooseView : public touchBaseView {
public:
    pandoraBoxChooseView();
    /// `copy`: which of several.
    void setItemData(ItemId itemID, const BagItem& copy);
    void open(const engine::Value& record) override;

protected:
    void fitToScreen() override;

private:
    void initAnimation();
    void initAwards(const std::vector<ItemStack>& rewards);
    void btnClickChooseAward(int effect);
    void changeAnimation(engine::Node& option, bool isChosen);
    void btnClickChoose();
    std::optional<std::vector<ItemStack>> pandoraBoxData() const;

    ItemId itemID_ = 0;
    int64_t limitedTime_ = 0, index_ = 0;
    int chooseType_ = 0;  // gPandoraBoxUseEffect; 0: nothing yet
    engine::Node& top_ = child("Top_Node");
    engine::Node& down_ = child("Down_Node");
    engine::Node& crystal_ = child("Top_Left_Node");
    engine::Node& rewards_ = child("Top_Right_Node");
    engine::Button& choose_ = child<engine::Button>("Button_Choose");
    engine::Ref<engine::Node> idle_, opening_, mark_;
};
