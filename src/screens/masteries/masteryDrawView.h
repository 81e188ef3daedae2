#pragma once
#include "base/records/city.h"
#include "engine/widget/widgets.h"
#include "state/masteries/drawingRead.h"
#include "ui/basePanel.h"

/// Has construction drawings made: the player chooses a duration and tools, watches the run, and collects.
class masteryDrawView : public basePanel {
public:
    masteryDrawView();
    void onMessageListener() override;
    void endShow() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

protected:
    void fitToScreen() override;

private:
    enum class DRAWING_STATE { ERR, READY, DRAWING, FINISH };
    static DRAWING_STATE getDrawState();
    void msgUpdateView();
    void refreshState();
    void showEnterAction();

    // Before a run
    void initChoices();
    void chooseDuration(int index);
    void onClick_add(size_t slot);
    void putTool(size_t slot, ItemId tool);  // 0 empties the slot
    std::map<ItemId, int64_t> costItems() const;
    void refreshFinalCount();
    void start();

    // During and after it
    void showRun(const DrawingRun& run);
    void showPenAction();
    void updateTime(float seconds);
    void removePenAction();
    void showResult(const DrawingRun& run);
    void cancel();
    void receive();

    DRAWING_STATE state = DRAWING_STATE::ERR;
    int curCheckIndex = 1;
    std::array<ItemId, drawingRead::toolSlots> tools_{};
    struct {
        int64_t base = 0, extra = 0, toolPercent = 0, masteryPercent = 0;
    } shown_;  // from which the labels count on
    engine::Ref<engine::Node> sketch_, pen_;
    float appear_ = 0, alpha_ = 0;
    uint64_t sketchTimer_ = 0;
    engine::Node& ready_ = child("Node_ready");
    engine::Node& drawing_ = child("Node_drawing");
    engine::Node& finish_ = child("Node_finish");
};
