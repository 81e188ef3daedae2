#pragma once
#include "base/records/worldmap.h"
#include "engine/text/text.h"
#include "state/worldMap/mapObject.h"
#include "ui/basePanel.h"

class timerLabel;

/// A battery of the seasonal war: whether it may be attacked, when it opens, and who holds it.
class atlantisWarBatteryStateView : public basePanel {
public:
    explicit atlantisWarBatteryStateView(engine::Body body = "atlantisWarBatteryStateView");
    void open(const engine::Value& record) override;  // {id} of the place on the map
    void initData(const MapObject& place);
    void onMessageListener() override;

protected:
    void onCreate() override;
    virtual void initWidget();
    virtual int64_t example() const { return 911; }  // without a record
    virtual void showEffect();
    virtual void fitView();
    void fitToScreen() final;
    std::string name() const;
    void addEffect(std::string_view animation, std::string_view node);

    int64_t siteClassID = 902;
    engine::Sprite& picture_ = child<engine::Sprite>("Sprite_building");

private:
    void refreshWarStatues();
    void reqInfo();
    void showOcuppyInfo(const Occupant& occupant);
    void btnHelpClick();

    MapObject place_;
    engine::Text &state_ = child<engine::Text>("Text_state"), &time_ = child<engine::Text>("Text_time");
    timerLabel& countdown_;
};
