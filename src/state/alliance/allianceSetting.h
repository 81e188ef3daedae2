#pragma once
#include "base/records/alliance.h"
#include "state/ctrl.h"

/// Changes the settings of the player's alliance. Where no other answer is named it is MESSAGE_ALLIACNE_SETTINGS_SUCCESS.
class allianceSetting : public Ctrl {
public:
    void reqModifyFlag(int64_t flag);               // for gold: MESSAGE_ALLIACNE_CHANGE_FLAG_SUCCESS
    void reqModifyNotice(const std::string& text);  // MESSAGE_ALLIACNE_NOTICE_CHANGE_SUCCESS
    /// Both for gold. A refusal also comes as MESSAGE_ALLIANCE_CREATE_ERR_BACK.
    void reqModifyName(const std::string& name);
    void reqModifyAbbr(const std::string& abbr);
    void reqModifyRankName(const std::map<int, std::string>& titles);  // by rank; the others stay
    void reqModifyLanguage(int lid);
    void reqModifyRecruitType(std::string_view recruitType);  // gARecruit
    void reqModifyRecruitCondition(int level, int64_t power);
    void reqModifyManifesto(const std::string& text);

    /// Length, characters, shielded words: what the realm asks of a rank's title.
    static bool isRankNameAllowed(std::string_view title);
    static constexpr int64_t mostJoinPower = 100'000'000;
};
