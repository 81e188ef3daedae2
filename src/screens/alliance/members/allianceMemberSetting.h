#pragma once
#include "base/records/alliance.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class allianceKingSettingIcon;
class allianceSettingIcon;

/// One member, large, between the things that the player may do with him. It follows his rank while it is open.
class allianceMemberSetting : public basePanel {
public:
    allianceMemberSetting();
    void initData(const AllianceMember& member, bool isOwnAlliance);
    void open(const engine::Value& record) override;  // "uid" of a fellow member, else the player himself
    void onMessageListener() override;

protected:
    using MakeSlot = allianceSettingIcon& (*)(engine::Node& slot);
    explicit allianceMemberSetting(MakeSlot makeSlot);
    virtual void initView();
    virtual void initMenu();
    void refreshLordSpine(int64_t iconID);
    void refreshMenuBtn(const MemberMenu& menuList);
    void addUpRankEffect();
    void addDownRankEffect();

    AllianceMember tableSingleData;
    std::vector<allianceSettingIcon*> tableBtnLeftSingle, tableBtnRightSingle;
    engine::Image& spriteTitle = child<engine::Image>("Sprite_title");
    engine::Node& Node_officialName = child("Node_officialName");
    engine::Text& lableName = child<engine::Text>("Text_name");

private:
    void updateData();

    bool isOwnAlliance_ = false;
    engine::Ref<engine::Node> spine_;
    engine::Node& stage_ = child("Center_Node");
    engine::Node& ground_ = child("Node_ground");
    engine::Image& portrait_ = child<engine::Image>("Sprite_portrait");
    engine::Text& officialName_ = child<engine::Text>("Text_officialName");
    allianceKingSettingIcon& kingButton_ = widget<allianceKingSettingIcon>("CCS_allianceKingSettingIcon_middle");
};
