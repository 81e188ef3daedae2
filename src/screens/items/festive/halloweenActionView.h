#pragma once
#include <string>
#include <vector>

#include "screens/items/festive/prankEffects.h"
#include "ui/basePanel.h"

/// Pranks that others play on the player: their spiders, pumpkins and butterflies over whatever he looks at, and their names.
class halloweenActionView : public basePanel {
public:
    struct Prank {
        std::vector<std::string> fromData;  // who plays it
        bool isAFK = false;                 // while he was away
        bool noShowName = false;            // the names wait for the next call
        bool isShowWarning = false;         // a red border blinks
    };
    halloweenActionView();
    void open(const engine::Value& record) override;
    /// With `tip` a few butterflies, and nothing else. More pranks may join those that are still playing.
    void initData(bool tip, const Prank& prank);
    void initData(bool tip) { initData(tip, Prank()); }
    void onExitPanel() override;

private:
    void playEffect();
    void play(std::vector<PrankSprite> sprites);
    void showName();
    void showAway();
    void showWarning();
    void btnClickCallBack();
    void updateClose(int ended);

    engine::Node& stage_ = child("Node_stage");
    int closeCount_ = 0;                                // sprites and names that still move
    std::vector<PrankEffect> tableRand_ = allPranks();  // not played yet
    int baseCount_ = 1;                                 // while he is away, only a part of the pumpkins
    std::vector<std::string> fromData_;                 // names that wait
    engine::Ref<engine::Node> warning_;
};
