#pragma once
#include "base/records/heroes.h"
#include "engine/list/scrollView.h"
#include "screens/warGems/gemParts.h"
#include "screens/warGems/wargemCompositeListSingle.h"
#include "screens/warGems/wargemCompositeSingle.h"
#include "ui/basePanel.h"

/// Merges copies of a gem into one of the next level: in the bag, as often as they last, or in a hole, where the result stays.
class wargemCompositeView : public basePanel {
public:
    wargemCompositeView();
    void open(const engine::Value& record) override;  // {gemID}
    void onMessageListener() override;
    void onEnterPanel() override;
    void initData(ItemId mid, bool isInHole = false, const GemHoleRecord& hole = {});

private:
    void fitToScreen() override;
    void initBtnStatus();
    void initScroll();
    void updateScroll();
    void setToMid(ItemId mid);
    void setMaterialItemInfo();
    void setBaseItemInfo();
    void itemClickCallBack(ItemId gem, int level);
    void btnDirClickCallBack(float cells);
    void updateArrows();
    void merge(bool all);
    void endMerge();
    void onMsgRsp(const MESSAGE_UI_WARGEM_MERGE_RSP& answer);
    void playTap();
    void playSuccess();
    void setFreeEffects(bool visible);
    bool getLockStatus(int level) const;

    ItemId curMid = 0, toMid = 0;
    bool inlay = false, enable = true;
    GemHoleRecord otherData;
    int curIndex = 0;                                                     // the chosen cell; 0: none
    std::vector<wargemCompositeSingle*> tableShowMaterialSinge;           // from where reading starts, clockwise
    std::vector<engine::Ref<wargemCompositeListSingle>> tableItemSingle;  // by level, from 1
    float arm_ = 0;                                                       // as long as they are on a screen of the usual height
    engine::Node& list_ = child("Bottom_Node_list");
    engine::ScrollView& scroll_ = child<engine::ScrollView>("ScrollView_content");
    engine::Button &merge_ = child<engine::Button>("Button_compound"), &mergeAll_ = child<engine::Button>("Button_compoundAll");
    engine::Button &left_ = child<engine::Button>("Button_left"), &right_ = child<engine::Button>("Button_right");
    engine::Node& result_ = child("Sprite_result");
    engine::Ref<engine::Node> shine_;
};
