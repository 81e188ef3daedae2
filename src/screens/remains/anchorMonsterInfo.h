#pragma once
#include "base/records/tile.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

struct Occupant;
class timerLabel;

/// Something on the watched map that both sides want: who is after it. A tap leads there.
class anchorMonsterInfoBase : public baseView {
public:
    explicit anchorMonsterInfoBase(engine::Body body);
    void onMessageListener() override;

protected:
    void setPlace(Tile tile);
    void updateStatus();
    std::optional<Tile> uPos;

private:
    void resetUI();
    void addStatusAcction(engine::Node& marker);
    Tile uStatusPos;  // counted from 1
    engine::Node &status_ = child("Node_status"), &statusGround_ = child("Node_status_bg");
    engine::Node &attack_ = child("Node_attack"), &help_ = child("Node_help");
};

/// One of the two bosses: who slew it, and when it returns.
class anchorMonsterInfoSingle : public anchorMonsterInfoBase {
public:
    explicit anchorMonsterInfoSingle(engine::Body body = "anchorMonsterInfoSingle");
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void initView(bool isMy, Tile pos);  // My: the north's

private:
    void updateBoss();
    void showKiller(const std::string& name);
    bool isMy_ = true;
    engine::Sprite& icon_ = child<engine::Sprite>("Image_icon");
    engine::Node &time_ = child("Node_time"), &killer_ = child("Node_killer");
    engine::Text& beast_ = child<engine::Text>("Text_beast");
    timerLabel& returns_;
};

/// The building in the middle: who holds it.
class anchorBuildingInfoSingle : public anchorMonsterInfoBase {
public:
    explicit anchorBuildingInfoSingle(engine::Body body = "anchorBuildingInfoSingle");
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void initView(Tile pos);

private:
    void askOwner();
    void showOwner(const Occupant& owner);
    engine::Node& occupy_ = child("Node_occupy");
};

/// All three, in a sheet that slides in from below.
class anchorMonsterInfo : public touchBaseView {
public:
    anchorMonsterInfo();
    void endShow() override;

private:
    void leave();
    float hidden() const { return -200 - inset_; }
    engine::Node& content_ = child("Node_content");
    float inset_ = 0;  // of the screen's lower edge
};
