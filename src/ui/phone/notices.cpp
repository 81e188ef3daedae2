#include "ui/phone/notices.h"

#include "base/calendar.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/remainsWarDef.h"
#include "base/lists.h"
#include "base/settings.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/dev/log.h"
#include "engine/phone/phone.h"
#include "engine/time/clock.h"
#include "state/activities/activityShowCtrl.h"
#include "state/city/buildLogic.h"
#include "state/heroes/heroJailCtrl.h"
#include "state/heroes/heroTrainGroundCtrl.h"
#include "state/items/storesCtrl.h"
#include "state/purchases/growupFundCtrl.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/remains/remainsTeamCtrl.h"
#include "state/wars/epicWarCtrl.h"
#include "ui/phone/device.h"
#include "ui/phone/native.h"
#include "ui/playerFacts.h"

using engine::Value;

// --- The phone

namespace notificationManager {
namespace {
struct Id {
    std::string_view name;
    int id;
};
constexpr Id ids[] = {
    {"NOTIFICATION_LOCAL_TEST", 1001},
    {"NOTIFICATION_LOCAL_BUILD_MATOU", 1002},
    {"NOTIFICATION_LOCAL_TRAIN_CHARIOT", 1003},
    {"NOTIFICATION_LOCAL_TRAIN_STABLES", 1004},
    {"NOTIFICATION_LOCAL_TRAIN_RANGE", 1005},
    {"NOTIFICATION_LOCAL_TRAIN_BARRACKS", 1006},
    {"NOTIFICATION_LOCAL_TRAIN_FROTRESS", 1007},
    {"NOTIFICATION_LOCAL_HOSPITAL", 1008},
    {"NOTIFICATION_LOCAL_TECHNOLOGY", 1009},
    {"NOTIFICATION_LOCAL_BUILDHAMMERONE", 1010},
    {"NOTIFICATION_LOCAL_BUILDHAMMERTWO", 1011},
    {"NOTIFICATION_LOCAL_HARVESTTIME", 1012},
    {"NOTIFICATION_LOCAL_TIMELIMITEVENT", 1013},
    {"NOTIFICATION_LOCAL_MERCHANTE", 1014},
    {"NOTIFICATION_LOCAL_NOTICE_TREEDAY", 1015},
    {"NOTIFICATION_LOCAL_NOTICE_TODAY", 1016},
    {"NOTIFICATION_LOCAL_NOTICE_SEVENDAY", 1017},
    {"NOTIFICATION_LOCAL_NOTICE_FIFTEENDAY", 1018},
    {"NOTIFICATION_LOCAL_NOTICE_KINGRETURN_3", 1019},
    {"NOTIFICATION_LOCAL_NOTICE_KINGRETURN_6", 1020},
    {"NOTIFICATION_LOCAL_NOTICE_KINGRETURN_9", 1021},
    {"NOTIFICATION_LOCAL_NOTICE_KINGRETURN_12", 1022},
    {"NOTIFICATION_LOCAL_BACKGOLEEVNET", 1023},
    {"NOTIFICATION_LOCAL_GROWUPFUND", 1024},
    {"NOTIFICATION_LOCAL_TRAIN_ELITE", 1025},
    {"NOTIFICATION_LOCAL_WAR_TECHNOLOGY", 1026},
    {"NOTIFICATION_LOCAL_EPIC_WAR", 1027},
    {"NOTIFICATION_LOCAL_HERO_CANEXECUTE", 1028},
    {"NOTIFICATION_LOCAL_HERO_TRAINFINISH", 1029},
    {"NOTIFICATION_LOCAL_RECHARGEWEEKLY_NOTICE", 1030},
    {"NOTIFICATION_LOCAL_REMAINS_WAR_ACTIVIEY_MATCH1", 1031},
    {"NOTIFICATION_LOCAL_REMAINS_WAR_ACTIVIEY_MATCH2", 1032},
    {"NOTIFICATION_LOCAL_REMAINS_WAR_ACTIVIEY_MATCH3", 1033},
    {"NOTIFICATION_LOCAL_HOSPITAL_RADIANCE", 1034},
    {"NOTIFICATION_LOCAL_HOSPITAL_ATLANTIS", 1035},
    {"NOTIFICATION_LOCAL_HOSPITAL_NEBULA", 1036},
    {"NOTIFICATION_LOCAL_HOSPITAL_WAR", 1037},  // each hospital ends at its own time
    {"NOTIFICATION_LOCAL_MASTERY_RECEIVE", 1040},
    {"NOTIFICATION_LOCAL_BUILDSTAR_QUEUE", 1041},
    {"NOTIFICATION_LOCAL_WARFRAME_QUEUE", 1042},
    {"NOTIFICATION_LOCAL_PROCESS_STUDY_QUEUE", 1043},
    {"NOTIFICATION_LOCAL_STATUE_BRAVE_QUEUE", 1044},
    {"NOTIFICATION_LOCAL_NEBULA_TECHNOLOGY_QUEUE", 1045},
};
bool isDesktop() { return engine::platform() == engine::Platform::Desktop; }
}  // namespace

std::optional<int> getNotificationByDefine(std::string_view name) {
    const auto* found = findIn(ids, name, &Id::name);
    return found ? std::optional(found->id) : std::nullopt;
}
std::vector<int> getNotificationKeys() {
    std::vector<int> keys;
    for (const Id& each : ids) keys.push_back(each.id);
    return keys;
}
void registerNotification() { callIos({"registerNotificationByScript", Gives::Nothing, "NotificationHelper"}); }

void addNotification(const Notice& notice) {
    if (isDesktop()) {
        engine::ask("notices", "add",
                    {{"key", notice.key},
                     {"text", notice.message},
                     {"seconds", double(notice.seconds)},
                     {"replace", notice.isCoverOld},
                     {"daily", notice.isReaptUnitDay}});
        return;
    }
    const auto id = getNotificationByDefine(notice.key);
    if (!id) return engine::log(engine::LogLevel::Warning, "notice", "no notice is called " + notice.key);
    if (notice.isCoverOld) removeNotification(notice.key);
    const std::string seconds = std::to_string(notice.seconds);
    callAndroid({"addNotify", Gives::Nothing, "JavaUtils"}, {i18n("login_text_title"), notice.message, seconds, *id, 0});
    callIos({"addNotificationByScript", Gives::Nothing, "NotificationHelper"},
            {{"firedate", seconds}, {"key", std::to_string(*id)}, {"message", notice.message}, {"isReaptUnitDay", notice.isReaptUnitDay}});
}
void removeNotification(std::string_view key) {
    if (isDesktop()) return void(engine::ask("notices", "remove", {{"key", key}}));
    const auto id = getNotificationByDefine(key);
    if (!id) return;
    callAndroid({"removeNotify", Gives::Nothing, "JavaUtils"}, {*id});
    callIos({"removeNotificationByScript", Gives::Nothing, "NotificationHelper"}, {{"key", std::to_string(*id)}});
}
void removeAllNotification() {
    if (isDesktop()) return void(engine::ask("notices", "clear"));
    const std::vector<int> keys = getNotificationKeys();
    callAndroid({"removeAllNotify", Gives::Nothing, "JavaUtils"}, {Value::list({keys.begin(), keys.end()}).json()});
    callIos({"removeAllNotificationByScript", Gives::Nothing, "NotificationHelper"});
}
}  // namespace notificationManager

// --- When they come

namespace noticeModule {
namespace {
int minuteOfDay(double at) {
    const LocalDate date = VeskDTimeToDate(int64_t(at));
    return date.hour * 60 + date.min;
}

struct QueueNotice {
    int64_t type;
    std::string_view notice, text;
    const Setting<bool>* wanted;
};
const std::vector<QueueNotice>& queueNotices() {
    using namespace gQueueTypeDef;
    static const Setting<bool>*const work = &Config::GameMessageView_LevelTrain, *const prize = &Config::GameMessageView_Price;
    static const std::vector<QueueNotice> all = {
        {free_build_queue, "NOTIFICATION_LOCAL_BUILDHAMMERONE", "common_text_1001", work},
        {charge_build_queue, "NOTIFICATION_LOCAL_BUILDHAMMERTWO", "common_text_1001", work},
        {hostpital_queue, "NOTIFICATION_LOCAL_HOSPITAL", "common_text_1005", work},
        {radiance_war_hostpital_queue, "NOTIFICATION_LOCAL_HOSPITAL_RADIANCE", "common_text_1005", work},
        {atlantis_war_hostpital_queue, "NOTIFICATION_LOCAL_HOSPITAL_ATLANTIS", "common_text_1005", work},
        {nebula_war_hostpital_queue, "NOTIFICATION_LOCAL_HOSPITAL_NEBULA", "common_text_1005", work},
        {war_hospital_queue, "NOTIFICATION_LOCAL_HOSPITAL_WAR", "common_text_1005", work},
        {chariot_plant_queue, "NOTIFICATION_LOCAL_TRAIN_CHARIOT", "common_text_1002", work},
        {stables_queue, "NOTIFICATION_LOCAL_TRAIN_STABLES", "common_text_1002", work},
        {range_queue, "NOTIFICATION_LOCAL_TRAIN_RANGE", "common_text_1002", work},
        {barracks_queue, "NOTIFICATION_LOCAL_TRAIN_BARRACKS", "common_text_1002", work},
        {frotress_queue, "NOTIFICATION_LOCAL_TRAIN_FROTRESS", "common_text_1003", work},
        {elite_queue, "NOTIFICATION_LOCAL_TRAIN_ELITE", "common_text_1002", work},
        {technology_upgrade_queue, "NOTIFICATION_LOCAL_TECHNOLOGY", "common_text_1004", work},
        {war_tech_research, "NOTIFICATION_LOCAL_WAR_TECHNOLOGY", "common_text_1004", work},
        {nebula_palace_technology, "NOTIFICATION_LOCAL_NEBULA_TECHNOLOGY_QUEUE", "common_text_1004", work},
        {build_star_queue, "NOTIFICATION_LOCAL_BUILDSTAR_QUEUE", "Glory_text_38", work},
        {glorious_upgrade, "NOTIFICATION_LOCAL_STATUE_BRAVE_QUEUE", "Soldiers_armor_text_61", work},
        {armor_forging, "NOTIFICATION_LOCAL_WARFRAME_QUEUE", "Soldiers_armor_text_62", work},
        {time_reward, "NOTIFICATION_LOCAL_BUILD_MATOU", "common_text_997", prize},
        {construction_drawing, "NOTIFICATION_LOCAL_MASTERY_RECEIVE", "system_push_01", nullptr},
    };
    return all;
}

void tell(std::string_view notice, int64_t seconds, std::string_view text, bool isCoverOld = true) {
    if (seconds > 0) VeskDAddNotice(double(seconds), std::string(notice), i18n(text), {.isCoverOld = isCoverOld});
}
/// What is told of heroes goes with what is told of work, until the player has switched it himself.
bool isWanted(const Setting<bool>* setting) {
    using namespace Config;
    if (!setting) return true;
    const bool isOfHeroes = setting == &heroJail_heroCanExecute || setting == &heroTrain_heroTrainFinish;
    return VeskDConfigGet(*setting).value_or(isOfHeroes && isWanted(&GameMessageView_LevelTrain));
}

// --- Seconds until something comes; 0 when it doesn't

int64_t merchant() {
    const auto& store = VeskDGetCtrl<storesCtrl>();
    return store.isStoreOpen() ? store.getRefreshRemainTime() : 0;
}
int64_t explorePoints() { return VeskDGetCastleLv() >= CASTLE_LV7_LIMITED ? VeskDGetCtrl<epicWarCtrl>().getAllExploreRecoverTime() : 0; }
template <int state>
int64_t remainsWar() {
    const auto coming = VeskDGetCtrl<remainsTeamCtrl>().checkActivityMatchTime();
    return valueIn(coming, state);
}
int64_t prisoner() { return VeskDGetCtrl<heroJailCtrl>().isAnyCanExecute().value_or(0); }
int64_t growthFund() {
    if (!VeskDGetCtrl<activityShowCtrl>().isShowGropupFundPage() || !VeskDGetCtrl<growupFundCtrl>().getReceiveStatusAndNum().any) return 0;
    const int64_t today = reFutureDayTheTime(0, 10, 30);
    return today > 0 ? today : reFutureDayTheTime(1, 10, 30);
}
/// On the last day but one; of a card that has exactly a day left, when it ends.
int64_t monthlyCard() {
    constexpr int64_t card = 11485;
    const auto [days, rest, hours] = VeskDConverSecondToDayAndHours(VeskDGetCtrl<rechargeActivityCtrl>().getRechargeLeftTime(card));
    return days < 1 ? 0 : rest + (days > 1 ? reFutureDayTheTime(int(days) - 1) : 0);
}

struct OtherNotice {
    std::string_view notice, text;
    int64_t (*seconds)();
    const Setting<bool>* wanted = nullptr;
};
const OtherNotice otherNotices[] = {
    {NOTIFICATION_LOCAL_MERCHANTE, "common_text_999", merchant, &Config::GameMessageView_Event},
    {NOTIFICATION_LOCAL_EPIC_WAR, "epicbattle_text_24", explorePoints},
    {"NOTIFICATION_LOCAL_REMAINS_WAR_ACTIVIEY_MATCH1", "mail_text_516", remainsWar<RUINS_WAR_STATE::MATCH1>},
    {"NOTIFICATION_LOCAL_REMAINS_WAR_ACTIVIEY_MATCH2", "mail_text_516", remainsWar<RUINS_WAR_STATE::MATCH2>},
    {"NOTIFICATION_LOCAL_REMAINS_WAR_ACTIVIEY_MATCH3", "mail_text_516", remainsWar<RUINS_WAR_STATE::MATCH3>},
    {NOTIFICATION_LOCAL_HERO_CANEXECUTE, "hero_text_94", prisoner, &Config::heroJail_heroCanExecute},
    {NOTIFICATION_LOCAL_GROWUPFUND, "common_text_3471", growthFund},
    {NOTIFICATION_LOCAL_RECHARGEWEEKLY_NOTICE, "common_text_4181", monthlyCard},
    {NOTIFICATION_LOCAL_HARVESTTIME, "common_text_1010", buildLogic::getLongHarvestTime, &Config::GameMessageView_Resource},
    {NOTIFICATION_LOCAL_NOTICE_TREEDAY, "common_text_1013", [] { return reFutureDayTheTime(3, 18); }},
    {NOTIFICATION_LOCAL_NOTICE_SEVENDAY, "common_text_1015", [] { return reFutureDayTheTime(7, 18); }},
    {NOTIFICATION_LOCAL_NOTICE_FIFTEENDAY, "common_text_1016", [] { return reFutureDayTheTime(15, 18); }},
};

/// Each hero has a notice of his own.
void tellTrainedHeroes() {
    for (const int64_t seconds : VeskDGetCtrl<heroTrainGroundCtrl>().getTrainFinishTime())
        tell(NOTIFICATION_LOCAL_HERO_TRAINFINISH, seconds, "herotrain_text_27", false);
}
}  // namespace

int64_t reFutureDayTheTime(int days, int hour, int min, int sec) {
    const auto now = int64_t(engine::wallSeconds());
    const LocalDate today = VeskDTimeToDate(now);
    return VeskDDateToTime({today.year, today.month, today.day + days, hour, min, sec}) - now;
}

double afterQuietHours(double now, double seconds, int begin, int end) {
    const double fire = now + seconds;
    const int at = minuteOfDay(fire);
    const bool isQuiet = begin <= end ? begin <= at && at < end : at >= begin || at < end;
    if (!isQuiet) return seconds;
    const LocalDate date = VeskDTimeToDate(int64_t(fire));
    return double(VeskDDateToTime({date.year, date.month, date.day + (at >= end), end / 60, end % 60})) - now;
}

double checkTime(double seconds) {
    if (!VeskDConfigGet(Config::GameMessageView_NoDisturb).value_or(false)) return seconds;
    const double now = engine::wallSeconds();
    const auto minute = [&](const Setting<int64_t>& setting) {
        return minuteOfDay(double(VeskDConfigGet(setting).value_or(int64_t(now))));
    };
    return afterQuietHours(now, seconds, minute(Config::GameMessageView_NoDisturbStart), minute(Config::GameMessageView_NoDisturbEnd));
}

std::optional<std::string> getContent(int64_t qid) {
    const auto* found = findIn(queueNotices(), qid, &QueueNotice::type);
    return found ? std::optional(i18n(found->text)) : std::nullopt;
}

void addNotice() {
    for (const QueueNotice& each : queueNotices()) {
        if (!isWanted(each.wanted)) continue;
        const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(each.type);
        if (queue && queue->totaltime > 0 && !queueCtrl::isTooLate(*queue, 0)) tell(each.notice, queue->remaining(), each.text);
    }
    for (const OtherNotice& each : otherNotices)
        if (isWanted(each.wanted)) tell(each.notice, each.seconds(), each.text);
    if (isWanted(&Config::heroTrain_heroTrainFinish)) tellTrainedHeroes();
}
}  // namespace noticeModule
