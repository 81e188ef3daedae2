/*
 * Gives each stored setting a typed constant, so that its key, value type and scope are written
 * down once. Callers pass such a constant to VeskDConfigGet or VeskDConfigSet, which hand key and
 * scope on to the engine's store. Setting has one fixed key, while SettingForEach builds a key
 * from an id at each call. The constants in Config are grouped by scope and then by type.
 */
#pragma once
#include "engine/store/settings.h"

/// What the client remembers on the device, from an option to a hint that was seen. The key ends in its type.
template <class T>
struct Setting {
    // The key is what the stored value is found by, spelling included. Renaming the constant
    // changes nothing on a device, but after a change to the key the old value is no longer found.
    std::string_view key;
    engine::Scope scope;
    // Being consteval, it runs only while compiling, and the throw below then stops the build.
    // Without a scope the setting belongs to the device.
    consteval Setting(const char* key, engine::Scope scope = engine::Scope::Device) : key(key), scope(scope) {
        if (!this->key.ends_with(type())) throw "the key names another type";
    }
    static consteval std::string_view type() {
        // Comes before the integers because bool is an integral type too and would otherwise end
        // in "~integer".
        if (std::is_same_v<T, bool>) return "~bool";
        if (std::is_integral_v<T>) return "~integer";
        if (std::is_floating_point_v<T>) return "~float";
        // What is neither number nor text counts as a table, as engine::Value does. Integers of
        // different widths share one ending, so the check does not tell them apart.
        return std::is_same_v<T, std::string> ? "~string" : "~table";
    }
};
/// The same for each of many things: their number stands between the two parts of the key.
template <class T>
struct SettingForEach {
    // `after` carries the type ending, as in "~bool". Nothing compares it with T here, so the two
    // have to be kept in step by hand.
    std::string_view before, after;
    // Unlike a single setting, this one belongs to the player unless told otherwise.
    engine::Scope scope = engine::Scope::Player;
    // processStudyView_unlock with id 12 gives "Game:processStudyView:unlock12~bool". No separator
    // stands before the number, so a `before` ending in a digit could collide: "a1" with 2 and "a"
    // with 12 both give "a12".
    std::string key(int64_t id) const { return std::string(before).append(std::to_string(id)).append(after); }
};

/// Nothing when it was never set, or when nobody is known whom it could belong to.
template <class T>
std::optional<T> VeskDConfigGet(const Setting<T>& setting) {
    // T is named because the key alone does not tell the store which type to read. The result is
    // empty for a setting that was never set, so a default is up to the caller.
    return engine::getSetting<T>(setting.key, setting.scope);
}
/// The one that belongs to that id.
template <class T>
std::optional<T> VeskDConfigGet(const SettingForEach<T>& setting, int64_t id) {
    return engine::getSetting<T>(setting.key(id), setting.scope);
}
/// Keeps it, also for the next start.
template <class T>
void VeskDConfigSet(const Setting<T>& setting, const std::type_identity_t<T>& value) {
    // T comes from the setting alone, and the value is converted to it. So a plain 3 fits
    // ChatTheme; were T deduced from the value as well, int and int64_t would contradict each
    // other and the call would not compile.
    engine::setSetting(setting.key, value, setting.scope);
}
/// The one that belongs to that id.
template <class T>
void VeskDConfigSet(const SettingForEach<T>& setting, int64_t id, const std::type_identity_t<T>& value) {
    // The id only chooses the key; the scope is the same for each id.
    engine::setSetting(setting.key(id), value, setting.scope);
}

namespace Config {
// Short names for the lists below, where a constant without either of them falls to the device.
inline constexpr auto player = engine::Scope::Player, account = engine::Scope::Account;

// What belongs to the device.
inline constexpr Setting<bool> AdvertisingStrategy_Report{"System:AdvertisingStrategy:Report~bool"},
    cityBuildFunction_guideNewServerReturn{"Game:cityBuildFunction:guideNewServerReturn~bool"},
    GameDevelopMode{"System:GameDevelopMode~bool"}, GameDevelopService{"System:GameDevelopService~bool"},
    GameMessageView_Event{"System:GameMessageView:Event~bool"}, GameMessageView_LevelTrain{"System:GameMessageView:LevelTrain~bool"},
    GameMessageView_NoDisturb{"System:GameMessageView:NoDisturb~bool"}, GameMessageView_Price{"System:GameMessageView:Price~bool"},
    GameMessageView_Resource{"System:GameMessageView:Resource~bool"}, Guide_allianceCounterSys{"Game:Guide:allianceCounterSys~bool"},
    heroJail_heroCanExecute{"Game:heroJail:heroCanExecute~bool"}, heroTrain_heroTrainFinish{"Game:heroTrain:heroTrainFinish~bool"},
    RepotrError{"System:RepotrError~bool"};
// The beginning and end of the quiet time are kept apart from the switch
// GameMessageView_NoDisturb, so changing one of the three leaves the others as they are.
inline constexpr Setting<int64_t> ChatTheme{"ChatTheme~integer"},
    GameMessageView_NoDisturbEnd{"System:GameMessageView:NoDisturbEnd~integer"},
    GameMessageView_NoDisturbStart{"System:GameMessageView:NoDisturbStart~integer"},
    IOSNoticePush_saveTime{"Game:IOSNoticePush:saveTime~integer"}, LoginView_setKingdomID{"Game:LoginView:setKingdomID~integer"},
    logView_channel{"Escort:logView:channel~integer"},
    MaterialFactoryView_materialQuality{"Game:MaterialFactoryView:materialQuality~integer"};
// Until a volume is set, reading it gives nothing rather than 0, so a missing value can be told
// from silence.
inline constexpr Setting<float> GameOptionsView_musicVolume{"System:GameOptionsView:musicVolume~float"},
    GameOptionsView_soundVolume{"System:GameOptionsView:soundVolume~float"};
inline constexpr Setting<std::string> GameLanguageView_language{"System:GameLanguageView:language~string"},
    LoginView_UserName{"System:LoginView:UserName~string"};
// A table is read and written whole: to change one field, get it, change the copy and set it
// again.
inline constexpr Setting<engine::Value> loginView_codeUpdateCache{"Game:loginView:codeUpdateCache~table"};

// What belongs to the player.
inline constexpr Setting<bool> alliance_mobilization{"Game:alliance:mobilization~bool", player},
    allianceActiveView_weakPoint{"Game:allianceActiveView:weakPoint~bool", player},
    anchorTeamInfo_checkBoxStatus{"Game:anchorTeamInfo:checkBoxStatus~bool", player},
    atlantisWarActivity_managerRedTip{"Game:atlantisWarActivity:managerRedTip~bool", player},
    castleChangeSetting_PrisonHeroIcon{"Game:castleChangeSetting:PrisonHeroIcon~bool", player},
    castleChangeSetting_ShowCastle{"Game:castleChangeSetting:ShowCastle~bool", player},
    castleChangeSetting_ShowLight{"Game:castleChangeSetting:ShowLight~bool", player},
    GameOptionsView_showImgQuality{"Game:GameOptionsView:showImgQuality~bool", player},
    GameOptionsView_showImgQuality_iran{"Game:GameOptionsView:showImgQuality_iran~bool", player},
    Guide_collegeSpeed{"Game:Guide:collegeSpeed~bool", player}, Guide_stablesSpeed{"Game:Guide:stablesSpeed~bool", player},
    legendMPageKings_scrollHandTip{"Game:legendMPageKings:scrollHandTip~bool", player},
    mainCityView_guideBuildLegendMonument{"Game:mainCityView:guideBuildLegendMonument~bool", player},
    MainCityView_WIBKOChoice{"Game:MainCityView:WIBKOChoice~bool", player},
    radianceWar_openWarning{"Game:radianceWar:openWarning~bool", player},
    sinbadTreasurePopVew_first{"Game:sinbadTreasurePopVew:first~bool", player},
    worldMapOfficeIcon_OfficeIcon{"Game:worldMapOfficeIcon:OfficeIcon~bool", player},
    YULMigrate_PopSuccess{"Game:YULMigrate:PopSuccess~bool", player};
// `player` has to be repeated for each name. Leaving it out still compiles, but the value would
// then be shared by the players on the device. The start of a key does not decide this:
// avatarDiyCfg_status begins with "System:" and yet belongs to the player.
inline constexpr Setting<int64_t> allianceHuntView_saveTime{"Game:allianceHuntView:saveTime~integer", player},
    allianceInfoView_applyTime{"Game:allianceInfoView:applyTime~integer", player},
    ArenaReadyView_enterLog{"Game:ArenaReadyView:enterLog~integer", player},
    avatarDiyCfg_status{"System:avatarDiyCfg:status~integer", player},
    avatarDiyCfg_uploadTime{"System:avatarDiyCfg:uploadTime~integer", player}, chat_castleLv{"Game:chat:castleLv~integer", player},
    chat_version{"Game:chat:version~integer", player},
    MainCityView_clickPetExchangeBtn{"Game:MainCityView:clickPetExchangeBtn~integer", player},
    MainCityView_clickPremiumVipMallBtn{"Game:MainCityView:clickPremiumVipMallBtn~integer", player},
    MainCityView_saveTime{"Game:MainCityView:saveTime~integer", player},
    MainCityView_WIBKOChoiceInit{"Game:MainCityView:WIBKOChoiceInit~integer", player},
    warGemView_starLv{"Game:warGemView:starLv~integer", player};
// The key has a hyphen where the constant needs an underscore, so one cannot be derived from the
// other.
inline constexpr Setting<std::string> atlantisWarActivity_season_round{"Game:atlantisWarActivity:season-round~string", player};
// These hold records or lists under a single key, so their shape is agreed between the code that
// writes and the code that reads them; the type here checks only the ending.
inline constexpr Setting<engine::Value> AllianceGroup_memberList{"Game:AllianceGroup:memberList~table", player},
    allianceGuideCtrl_isEnterFirsr{"Game:allianceGuideCtrl:isEnterFirsr~table", player},
    ArenaReadyView_dispatchArms{"Game:ArenaReadyView:dispatchArms~table", player},
    ArenaReadyView_dispatchArmy{"Game:ArenaReadyView:dispatchArmy~table", player},
    ArenaReadyView_dispatchHero{"Game:ArenaReadyView:dispatchHero~table", player},
    CastleLvUpView_castleLvList{"Game:CastleLvUpView:castleLvList~table", player},
    chatPopupMenu_reportHead{"Game:chatPopupMenu:reportHead~table", player},
    dailyRemindManager_saveTime{"Game:dailyRemindManager:saveTime~table", player},
    GetCrashlytics_track{"Game:GetCrashlytics:track~table", player},
    MainCityView_popActivity{"Game:MainCityView:popActivity~table", player},
    MainCityView_popData{"Game:MainCityView:popData~table", player}, newPlayerTask_chapterID{"Game:newPlayerTask:chapterID~table", player},
    SoldiersCampView_trainSoldiersLog{"Game:SoldiersCampView:trainSoldiersLog~table", player},
    WallLvUpView_wallLvList{"Game:WallLvUpView:wallLvList~table", player};

// What belongs to the account, which may have players in several kingdoms.
inline constexpr Setting<bool> pyramidWar_pyramidWarStatus{"Game:pyramidWar:pyramidWarStatus~bool", account};
// Shared by the players of one account, so a value set with one of them is also found with
// another.
inline constexpr Setting<int64_t> godEquipmentView_index{"Game:godEquipmentView:index~integer", account};
inline constexpr Setting<std::string> GameSettingView_newStartCode{"Game:GameSettingView:newStartCode~string", account};

// What belongs to the player, for each technology, quality or analytics event.
inline constexpr SettingForEach<bool> processStudyView_unlock{"Game:processStudyView:unlock", "~bool"},
    processStudyView_OpenLv{"Game:processStudyView:OpenLv", "~bool"};
// The id goes between the parts: id 7 gives "System:AdvertiseCollect:TriggerNum7~integer". The two
// counts of one id have separate keys and are set separately.
inline constexpr SettingForEach<int64_t> AdvertiseCollect_TriggerNum{"System:AdvertiseCollect:TriggerNum", "~integer"},
    AdvertiseCollect_CollectNum{"System:AdvertiseCollect:CollectNum", "~integer"};
}  // namespace Config
