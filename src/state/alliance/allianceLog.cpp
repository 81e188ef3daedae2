#include "state/alliance/allianceLog.h"

#include "base/text/format.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/chronicle.h"
#include "state/alliance/rules/warChronicle.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/periods.h"

namespace {
std::vector<AllianceLogDay> groupedByDay(const std::vector<AllianceLogRef>& log) {
    std::vector<AllianceLogDay> days;
    std::optional<int64_t> labelled;  // the last time whose day was looked up
    for (const AllianceLogRef& entry : log) {
        if (std::exchange(labelled, entry->time) != entry->time)
            if (std::string key = VeskDConvertTimeToYear(entry->time); days.empty() || days.back().key != key)
                days.emplace_back(std::move(key));
        days.back().data.push_back(entry);
    }
    return days;
}
}  // namespace

bool takesPlaceOf(const AllianceLog& newer, const AllianceLog& older) {
    using namespace gALogType;
    const bool isPlunder = newer.tp == CITY_PLUNDER || newer.tp == RES_POINT_PLUNDER;
    const bool isAgain = isPlunder && newer.user == older.user && newer.time < older.time + span::day;
    return newer.tp == older.tp && (newer.tp == NOTICE || isAgain);
}

void allianceLog::reqAllianceLogData() {
    request("reqAllianceLogData", {}, [](Realm& realm) -> ErrCode {
        const int64_t aid = allianceIdOf(realm, realm.uid());
        if (!aid) return allianceErrors::notMember;
        realm.afterSaving([aid, days = groupedByDay(allianceLogOf(realm, aid))]() mutable {
            allianceLog& log = VeskDGetCtrl<allianceLog>();
            log.aid_ = aid;
            log.days_ = std::move(days);
        });
        realm.post(MESSAGE_ALLIACNE_GET_LOG_SUCCESS{});
        return gErrDef::Err_None;
    });
}

void allianceLog::reqBattleRecord(int64_t aid, int64_t index) {
    request("reqBattleRecord", {aid, index}, [=](Realm& realm) -> ErrCode {
        if (!aid || aid != allianceIdOf(realm, realm.uid())) return allianceErrors::notMember;
        if (index < 1) return gErrDef::Err_ILLEGAL_PARAMS;
        realm.post(MESSAGE_ALLIANCE_GET_WAR_HISTORY_SUCCESS{warHistoryOf(realm, aid, index)});
        return gErrDef::Err_None;
    });
}

const std::vector<AllianceLogDay>& allianceLog::getLogList() const {
    static const std::vector<AllianceLogDay> none;
    return aid_ == allianceIdOf(realm(), realm().uid()) ? days_ : none;
}

void allianceLog::receive(int64_t aid, const AllianceLog& entry) {
    if (aid == aid_) {
        for (AllianceLogDay& day : days_) std::erase_if(day.data, [&](const AllianceLogRef& old) { return takesPlaceOf(entry, *old); });
        std::erase_if(days_, [](const AllianceLogDay& day) { return day.data.empty(); });
        if (std::string key = VeskDConvertTimeToYear(entry.time); days_.empty() || days_.front().key != key)
            days_.insert(days_.begin(), {.key = std::move(key)});
        days_.front().data.insert(days_.front().data.begin(), std::make_shared<AllianceLog>(entry));
    }
    if (entry.tp == gALogType::NOTICE) VeskDSendMessage(MESSAGE_ALLIACNE_NOTICE_CHANGE_SUCCESS{});
    else VeskDSendMessage(MESSAGE_ALLIACNE_LOG_ADD_SUCCESS{});
}
