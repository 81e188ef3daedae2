/*
 * Declares the panel that forges one kind of warframe. The fields from armorId to meteorResEnough
 * are its state: initData sets the kind and the queue, the slider the number, and updateCosts the
 * needs and flags that forge() and jump() read.
 */
#pragma once
#include "base/records/queues.h"
#include "ui/basePanel.h"
#include "ui/dialogs/resourceBuyView.h"
#include "ui/widgets/costRow.h"

class commonSlider;
class queueBlock;

/// Forges one kind of warframes, or shows how long that still takes.
class warframeForgDetail : public basePanel {
public:
    warframeForgDetail();
    void initData(int64_t kind);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    // True shows the slider and the costs, false shows the running queue.
    void showForge(bool forges);
    void showKind();
    void updateOwn();
    void updateArrows();
    void turn(int by);

    void initSlider();
    void updateCosts();
    void jump(ItemId resid);
    void forge();
    void send(int mode);
    void wear();

    int64_t armorId = 0, armorNum = 1;
    std::optional<Queue> forgQueue;  // of any kind
    // Rebuilt by updateCosts for the present kind and number.
    std::vector<resourceBuyView::ResNeed> needResList;
    bool needRes = false, meteorResEnough = true;

    engine::Node &own_ = child("Own_Node"), &figure_ = child("Node_figure");
    // The place from the layout, read once before fitToScreen moves the node. It must stay
    // declared after own_, because members are initialised in that order.
    const float ownPlace_ = own_.position().y;
    engine::Node& forgeNode_ = child("Node_forge");
    engine::Node& queueNode_ = child("Node_queue");
    costRow costs_{child("Node_cells"), 100};
    queueBlock& queue_ = widget<queueBlock>("CCS_queueBlock_speedUp");
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_slider");
    engine::Text& time_ = child<engine::Text>("Text_trainTime");
    engine::Button& forge_ = child<engine::Button>("Button_train");
    engine::Button& left_ = child<engine::Button>("Button_Left");
    engine::Button& right_ = child<engine::Button>("Button_Right");
};
