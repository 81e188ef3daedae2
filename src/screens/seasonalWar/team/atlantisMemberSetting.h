#pragma once
#include "base/records/seasonalWar.h"
#include "screens/alliance/members/allianceMemberSetting.h"
#include "screens/alliance/members/allianceSettingIcon.h"
#include "ui/panels/asking.h"

/// One player of the war team, large, between the ways to help him, to write to him and, for its leaders, to change his class.
class atlantisMemberSetting : public allianceMemberSetting {
public:
    atlantisMemberSetting();
    void initData(const CampPlayer& player);
    void open(const engine::Value& record) override;  // "uid", else the first of the team
    void onMessageListener() override;

private:
    void initView() override;
    void initMenu() override;
    void classChanged(const MESSAGE_ATLANTISWAR_MEMBERCLASS& news);
};

class atlantisMemberSettingIcon : public allianceSettingIcon {
public:
    explicit atlantisMemberSettingIcon(engine::Body body = "allianceSettingIcon") : allianceSettingIcon(std::move(body)) {}

private:
    void btnClickCallBack() override;
    bool looksForbidden() const override { return false; }
    void help() const;
    void changeClass(int by);

    Asking change_;
};
