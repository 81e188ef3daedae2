#include "screens/alliance/menuEntries.h"

#include "base/constants/allianceMenuDef.h"
#include "base/constants/gameDefines.h"
#include "screens/alliance/menuFeature.h"
#include "state/alliance/allianceHelp.h"
#include "state/alliance/treasure/allianceTreasureCtrl.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
int64_t plainBadgeCount(int menuType) {
    if (menuType == ALLIANCE_MAIN_MENU_TYPE::HELP) return VeskDGetCtrl<allianceHelp>().getOpenCalls();
    if (menuType != ALLIANCE_MAIN_MENU_TYPE::STOREHOUSE) return 0;
    const auto& treasure = VeskDGetCtrl<allianceTreasureCtrl>();
    return treasure.getDigRewardCount() + treasure.getHelpRewardCount();
}

/// What an entry says while no feature has told it more.
AllianceMenuFeature::Answers plainAnswers(int menuType) {
    using namespace ALLIANCE_MAIN_MENU_TYPE;
    return {.count = [=] { return plainBadgeCount(menuType); },
            .secondLine = [] { return std::string(); },
            .isOpen = [=] { return menuType != PET; },
            .cooling = [] { return int64_t{0}; },
            .hasGuideMail = [] { return false; },
            .screen = [=] { return allianceMenuEntry(menuType).screen; }};
}

AllianceMenuFeature::Answers& answersOfEntry(int menuType) {
    static std::map<int, AllianceMenuFeature::Answers> answers;
    if (!answers.contains(menuType)) answers[menuType] = plainAnswers(menuType);
    return answers[menuType];
}
}  // namespace

AllianceMenuFeature::AllianceMenuFeature(int menuType, const Answers& answers) {
    Answers& known = answersOfEntry(menuType);
    const auto take = [&](auto field) {
        if (answers.*field) known.*field = answers.*field;
    };
    take(&Answers::count), take(&Answers::secondLine), take(&Answers::isOpen);
    take(&Answers::cooling), take(&Answers::hasGuideMail), take(&Answers::screen);
}

const AllianceMenuFeature::Answers& AllianceMenuFeature::of(int menuType) { return answersOfEntry(menuType); }

const AllianceMenuEntry& allianceMenuEntry(int menuType) {
    using namespace ALLIANCE_MAIN_MENU_TYPE;
    namespace news = GREEN_POINT_NOTICE_TYPE;
    constexpr int always = AllianceMenuEntry::always, never = AllianceMenuEntry::never;
    static constexpr AllianceMenuEntry none,
        entries[] = {
            {BATTLE, "common_text_047", "btn_alliance_war", "allianceWarView", news::ALLIANCE_WAR},
            {SCIENCE, "common_text_191", "btn_alliance_donate", "allianceScienceView", always, {.hasPoint = true}},
            {STORE, "common_text_192", "btn_alliance_shop", "allianceShopView"},
            {HELP, "common_text_193", "btn_alliance_help", "embassyView", news::ALLIANCE_HELP},
            {MESSAGE, "common_text_181", "btn_alliance_message"},
            {BUILD, "alliance_stronghold_text_001", "btn_alliance_build", "allianceBuildView", news::ALLIANCE_BUILD},
            {STRONGPOINT, "alliance_stronghold_text_100", "btn_alliance_lianemgn", "allianceStrongPointView"},
            {STOREHOUSE, "allitreas_title_01", "btn_alliance_box", "allianceStoreHouseView", always},
            {ALLIANCE_TASK, "mail_text_417", "btn_alliance_mobilization", {}, news::ALLIANCE_TASK},
            {HUNT, "alliance_hunt_btn_02", "btn_alliance_hunt", "allianceHuntView", news::HUNT, {.needsPeace = true}},
            {PET,
             "alliance_beast_text_31",
             "btn_alliance_altar",
             "alliancePetMainView",
             never,
             {.needsPeace = true, .whyGrey = "common_text_4459"}},
            {COUNTER_SYS, "CounterSystem_btn_05", "frame_fjxt_lmzy", "allianceCounterSysView", news::COUNTER_SYS},
            {ALLIANCE_WAREHOUSE, "common_text_3012", "alliancebutton_warehouse", "allianceWarehouseView"},
            {ACTIVE,
             "alliance_text_21",
             "frame_alliance_active",
             "allianceActiveView",
             always,
             {.needsPeace = true, .showsLevel = true, .beginsMarked = true}},
        };
    const auto* entry = std::ranges::find(entries, menuType, &AllianceMenuEntry::type);
    return entry == std::end(entries) ? none : *entry;
}

bool isAwayAtWar() { return worldMapDefine::isInKingdomBattle() || worldMapDefine::isInWar(); }

bool isAllianceMenuShown(int menuType) {
    using namespace ALLIANCE_MAIN_MENU_TYPE;
    switch (menuType) {
        case BUILD:
        case SCIENCE:
        case STORE:
        case STOREHOUSE:
        case COUNTER_SYS:
            return !worldMapDefine::isInWarForbid(true);
        case MESSAGE:
            return !worldMapDefine::isInNewTrial();
        case ALLIANCE_TASK:
            return !isAwayAtWar();
        default:
            return true;
    }
}

bool isAllianceMenuBright(int menuType) {
    if (allianceMenuEntry(menuType).manners.needsPeace && isAwayAtWar()) return false;
    const auto& feature = AllianceMenuFeature::of(menuType);
    return feature.isOpen() && feature.cooling() <= 0;
}
