#include "state/alliance/allianceSetting.h"

#include "state/alliance/rules/settings.h"

namespace {
ErrCode withNameRefusal(Realm& realm, ErrCode err) {
    if (err) realm.post(MESSAGE_ALLIANCE_CREATE_ERR_BACK{err});
    return err;
}
}  // namespace

bool allianceSetting::isRankNameAllowed(std::string_view title) { return isRankTitle(title); }

void allianceSetting::reqModifyFlag(int64_t flag) {
    request("reqModifyFlag", {flag}, [=](Realm& realm) { return changeFlag(realm, realm.uid(), flag); });
}
void allianceSetting::reqModifyNotice(const std::string& text) {
    request("reqModifyNotice", {}, [=](Realm& realm) { return changeNotice(realm, realm.uid(), text); });
}
void allianceSetting::reqModifyName(const std::string& name) {
    request("reqModifyName", {}, [=](Realm& realm) { return withNameRefusal(realm, changeName(realm, realm.uid(), name)); });
}
void allianceSetting::reqModifyAbbr(const std::string& abbr) {
    request("reqModifyAbbr", {}, [=](Realm& realm) { return withNameRefusal(realm, changeAbbr(realm, realm.uid(), abbr)); });
}
void allianceSetting::reqModifyRankName(const std::map<int, std::string>& titles) {
    request("reqModifyRankName", {}, [=](Realm& realm) { return changeRankTitles(realm, realm.uid(), titles); });
}
void allianceSetting::reqModifyLanguage(int lid) {
    request("reqModifyLanguage", {lid}, [=](Realm& realm) { return changeLanguage(realm, realm.uid(), lid); });
}
void allianceSetting::reqModifyRecruitType(std::string_view recruitType) {
    request("reqModifyRecruitType", {},
            [type = std::string(recruitType)](Realm& realm) { return changeRecruitType(realm, realm.uid(), type); });
}
void allianceSetting::reqModifyRecruitCondition(int level, int64_t power) {
    request("reqModifyRecruitCondition", {level, power},
            [=](Realm& realm) { return changeJoinConditions(realm, realm.uid(), level, power); });
}
void allianceSetting::reqModifyManifesto(const std::string& text) {
    request("reqModifyManifesto", {}, [=](Realm& realm) { return changeManifesto(realm, realm.uid(), text); });
}
