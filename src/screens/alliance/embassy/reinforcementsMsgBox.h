#pragma once
#include "base/records/worldmap.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// How much room an ally has for troops, on the way to sending him some.
class reinforcementsMsgBox : public touchBaseView {
public:
    /// Whom to help. Of his city nothing but `uid` needs to be known.
    struct Target {
        Uid uid = 0;
        int dispatchType = 0;    // worldMapDefine::worldMapTipButtonType_...
        int64_t instanceID = 0;  // MapObject::id; 0: his city
        std::optional<int> instanceType;
    };

    reinforcementsMsgBox();
    void initData(const Target& target);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void showRoom(const MESSAGE_WORLD_MAP_ARMYHELP_REQDATA& answer);
    void send();

    Target target_;
    HelpRoom room_;
    bool isBetray_ = false;
    engine::Node& plate_ = child("Image_txtBg");
    engine::Text& count_ = child<engine::Text>("Text_count");
    engine::Text& noRoom_ = child<engine::Text>("Text_noEmbass");
    engine::Button& send_ = child<engine::Button>("Button_doIt");
};
