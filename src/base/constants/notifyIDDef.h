/*
 * Gives each channel of unasked server messages a constant, so that code which listens needn't
 * spell out the text. The texts are the names used between server and client: a constant can be
 * renamed freely within the program, but its text has to stay equal to what the server sends. A
 * misspelt constant fails to compile, whereas a misspelt text would just match no message.
 */
#pragma once
#include "base/constants/edition.h"

// clang-format off

/// Channels on which the server speaks without being asked.
namespace gNotifyID {
// The text can't be derived from the constant's name. Most are the name after NOTIFY_, but
// KINGDOM_LIST, ROME_ACTIVITY, LORD_ACTIVITY, HERO_TRIAL, GROUPBUY, ACHIEVEMENT_BUFF_INFO,
// STUFFWORKSHOP_REFINERY, CONQUESTWAR and FACEBOOK_TREASURE go without that prefix. Others differ
// in wording: TIME is NOTIFY_SERVER_TIME, WEATHER is NOTIFY_WEATHER_CHANGE, and CUMUACTIVE has one
// more underscore in NOTIFY_CUMU_ACTIVE. Copy the text in full when adding or searching for a
// channel.
inline constexpr TextValue
    SERVER_STATUS = "NOTIFY_SERVER_STATUS",             BACKPACK = "NOTIFY_BACKPACK",
    CHAT = "NOTIFY_CHAT",                               CHAT_STATUS = "NOTIFY_CHAT_STATUS",
    CHATROOM = "NOTIFY_CHATROOM",                       WORLD = "NOTIFY_WORLD",
    KW = "NOTIFY_KW",                                   AW = "NOTIFY_AW",
    LLW = "NOTIFY_LLW",                                 RW = "NOTIFY_RW",
    ALLIANCE = "NOTIFY_ALLIANCE",                       ALLIANCE_RELATION = "NOTIFY_ALLIANCE_RELATION",
    ALLIANCE_GUIDE = "NOTIFY_ALLIANCE_GUIDE",           MAIL = "NOTIFY_MAIL",
    SETTLE = "NOTIFY_SETTLE",                           BUFF = "NOTIFY_BUFF",
    LORD = "NOTIFY_LORD",                               WATCHTOWER = "NOTIFY_WATCHTOWER",
    CITY = "NOTIFY_CITY",                               WALLS = "NOTIFY_WALLS",
    QUEST = "NOTIFY_QUEST",                             TREVIFOUNTAIN = "NOTIFY_TREVIFOUNTAIN",
    QUEUE = "NOTIFY_QUEUE",                             ARMY = "NOTIFY_ARMY",
    REWARD = "NOTIFY_REWARD",                           RECHARGE = "NOTIFY_RECHARGE",
    DAILYLOGIN_REWARD = "NOTIFY_DAILYLOGIN_REWARD",     TIME_REWARD = "NOTIFY_TIME_REWARD",
    TIME = "NOTIFY_SERVER_TIME",                        MAP_DATA = "NOTIFY_MAP_DATA",
    MAP_SYNC = "NOTIFY_MAP_SYNC",                       LOCAL_QUEUE_SYNC = "NOTIFY_LOCAL_QUEUE_SYNC",
    GUIDE = "NOTIFY_GUIDE",                             RECHARGE_ACTIVITY = "NOTIFY_RECHARGE_ACTIVITY",
    SHOP = "NOTIFY_SHOP",                               WEATHER = "NOTIFY_WEATHER_CHANGE",
    EQUIPMENT = "NOTIFY_EQUIPMENT",                     CUMUACTIVE = "NOTIFY_CUMU_ACTIVE",
    PYRAMID = "NOTIFY_PYRAMID",                         LUCKYGIFT = "NOTIFY_LUCKYGIFT",
    KINGDOM_LIST = "KINGDOM_LIST",                      ROME_ACTIVITY = "ROME_ACTIVITY",
    LORD_ACTIVITY = "LORD_ACTIVITY",                    ACCOUNT_EXTINFO = "NOTIFY_ACCOUNT_EXTINFO",
    HERO_TRIAL = "HERO_TRIAL",                          ACHIEVEMENT_INFO = "NOTIFY_ACHIEVEMENT_INFO",
    TREASUREMAP = "NOTIFY_TREASUREMAP",                 ACTIVITY_SHOW_CHANGE_TIME = "NOTIFY_ACTIVITY_SHOW_CHANGE_TIME",
    RAMADAN_REWARD = "NOTIFY_RAMADAN_REWARD",           REDENVELOPES_SEND_INFO = "NOTIFY_REDENVELOPES_SEND_INFO",
    GROUPBUY = "GROUPBUY",                              RAMADAN_RANK_LIST = "NOTIFY_RAMADAN_RANK_LIST",
    BADGE_EXCHANGE = "NOTIFY_BADGE_EXCHANGE",           ACHIEVEMENT_BUFF_INFO = "ACHIEVEMENT_BUFF_INFO",
    EVALUATION_OF_STARS = "NOTIFY_EVALUATION_OF_STARS", STUFFWORKSHOP_REFINERY = "STUFFWORKSHOP_REFINERY",
    CONQUESTWAR = "CONQUESTWAR",                        CONTINUE_RECHARGE = "NOTIFY_CONTINUE_RECHARGE",
    FACEBOOK_TREASURE = "FACEBOOK_TREASURE";
}
// clang-format on
