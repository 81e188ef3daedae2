#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "base/constants/edition.h"

// clang-format off

/// What the client hands to the account service.
namespace gSDKDef {

/// Ids of analytics events.
namespace TDonEvent {
inline constexpr TextValue      // start, game files, login
    require_permssin_success = "1010001", start_obb_export = "1010002",          validata_obb_success = "1010003",
    export_obb_fail = "1010004",          validata_obb_error = "1010005",        start_obb_download = "1010006",
    download_obb_success = "1010007",     download_obb_error = "1010008",        export_obb_success = "1010009",
    star_game = "1010010",                star_check_innerVer = "1010020",       check_need_force_update = "1010030",
    check_innerVer_success = "1010040",   download_innerVer_fail = "1010060",    onClick_force_download = "1010070",
    start_downLoad_innerVer = "1010090",  downLoad_innerVer_success = "1010100", downLoad_fail = "1010110",
    star_login_sdk = "1010120",           end_login_sdk = "1010130",             opengl_version = "1010131",
    star_enter_city = "1010170",          enter_city = "1010171",                star_resVer = "1010180",
    connect_login = "1010140";
inline constexpr TextValue      // files fetched ahead
    click_pre_download = "7010600", pre_download_success = "7010601";
inline constexpr TextValue      // a purchase, from the offer to the goods; what ends in a way to the offer is put together below
    open_rechargegift = "40101",   open_rechargegift_bypage = "40102",       ready_buy = "40111",
    ready_buy_bypage = "40112",    ready_buy_onrechargeviewgold = "4011300", ready_buy_onrechargeview = "4011400",
    open_rechargeview = "4011500", cancel_buy = "4011600",                   delivered_payment = "4011700",
    received_payment = "4011800",  ready_buy_new = "4012000",                purchase = "purchase";
inline constexpr TextValue      // network and service
    server_maintain = "2010010", network_error = "2010020", connect_error = "2010030", client_breakdown = "2010040",
    click_feedback = "2010050";
inline constexpr TextValue      // event centre
    event_center = "5010010", events_title = "5010011", h5_events_title = "5010012", activity_label_select = "5010020",
    novice_gift = "5010030";
inline constexpr TextValue      // thresholds that a new account passes: digits only, as they end settings keys too
    advertise_cancel_pay = "6010010",  advertise_castle_level = "6010020", advertise_coin_btn = "6010030",
    advertise_fight_point = "6010040", advertise_lucky_gift = "6010050",   advertise_recharge_btn = "6010060",
    advertise_switch_gift = "6010070", advertise_trigger_pay = "6010080";
inline constexpr TextValue      // tutorial; a step's number follows guideStep
    guideStep = "302", guide_first_step_start = "guide_first_step_start", guide_first_step_finish = "guide_first_step_finish";
inline constexpr TextValue      // by name
    invite_friends_log = "8210001",                          upgrade_share_log = "upgrade_share_log",
    ad_deeplinking = "ad_deeplinking",                       facebook_treasure_log = "facebook_treasure_log",
    game_assistant_log = "game_assistant_log",               screen_recording_log = "screen_recording_log",
    game_option_noline = "game_option_noline",               open_kingdommail = "open_service_email",
    mail_link_click = "email_link",                          cityUnlock_main_button_click = "cityUnlock_main_button_click",
    cityUnlock_view_click = "cityUnlock_view_click",         click_alliance_settingview = "click_alliance_settingview",
    click_alliance_treasure = "click_alliance_treasure",     click_cancel = "click_cancel",
    click_chat_channel = "click_chat_channel",               click_check_box = "click_check_box",
    click_close_btn = "click_close_btn",                     click_continue_game = "click_continue_game",
    click_crazy_trio = "click_crazy_trio",                   click_emoticon_btn = "click_emoticon_btn",
    click_emoticon_group = "click_emoticon_group",           click_emoticon_single = "click_emoticon_single",
    click_newserverback_enter = "click_newserverback_enter", click_ok = "click_ok",
    click_read_agreement = "click_read_agreement",           lbs_upload_pos = "lbs_upload_pos",
    pet_share_begin = "pet_share_begin",                     treasurehunt_click = "treasurehunt_click";
}

/// A gift page opened by the way `entrance` (gRechargeActiveFromEnum), or reached by turning pages.
std::string openRechargeGiftEvent(std::string_view entrance, bool byPage);
/// Buy tapped on that page.
std::string readyBuyEvent(std::string_view entrance, bool byPage);
std::string guideStepEvent(int step);

/// Fields with a store's proof of purchase (receipt, signature, its own record). No event carries them: the order id names the purchase.
bool isPurchaseProof(std::string_view field);

/// A section of the help centre. It reads as the one for the sales channel, as some channels have their own.
struct HelpSection {
    TextValue all, WIB = nullptr, EN = nullptr, KO = nullptr;

    TextValue forChannel(std::string_view channel) const;
    operator TextValue() const { return forChannel(gGameDefaultChannel()); }
};
namespace FAQSectionType {
inline constexpr HelpSection
    ALLIANCE{.all = "101", .WIB = "201"},
    BUILD_MASTERY{.all = "102", .EN = "302", .KO = "402"},
    BUILD_STAR{.all = "103"},
    MASTERY_DRAW{.all = "104", .EN = "304", .KO = "404"},
    PYRAMID_BATTLE{.all = "105", .WIB = "205"};
}

/// Articles of the help centre.
namespace FAQSingleType {
inline constexpr TextValue
    ALLIANCE_ALTAR = "1001",      ALLIANCE_ALTAR_PET = "1002", ALLIANCE_BUILD = "1003",     ALLIANCE_MOBILIZATION = "1004",
    ALLIANCE_PET_REDUCE = "1005", ALLIANCE_TREASURE = "1006",  ALLIANCE_WAREHOUSE = "1007", GLOBAL_ARENA = "1008",
    GOLD_GIFT = "1009",           LOCAL_ARENA = "1010",        RESURGENCE_SPRINGS = "1011", RESURGENCE_TREE = "1012",
    STAR_BRAVE_STATUS = "1013",   WAR_LV = "1014";
}

/// The account service's number of a game language ("ar", "zh-CN"); none for a language that it lacks.
std::optional<int> ClientLanguage(std::string_view code);

/// What an account can be bound to.
namespace platformType { inline constexpr TextValue email = "email", mobile = "mobile"; }
/// From where something is shared.
namespace shareChannel { inline constexpr TextValue faction_button_click = "faction_button_click"; }

}
// clang-format on
