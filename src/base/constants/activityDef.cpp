/*
 * Answers two questions about an activity id: whether it is an exchange mall in the running
 * client, and which effect file goes with it. Neither function keeps state; the first also depends
 * on IsArClient(), so the same id can give different answers in different clients.
 */
#include "base/constants/activityDef.h"

#include <algorithm>
#include <iterator>

// clang-format off

bool exchangeMallActivityID(int64_t activityID) {
    using namespace gActivityTimeActivityID;
    // Searched first, whatever the client is; a mall that both clients have belongs here.
    static constexpr int inBoth[] = {
        RIDES_EXCHANGE_MALL,                   EXCHANGE_MALL_GREEN_GEM,           EXCHANGE_MALL_RED_GEM,
        EXCHANGE_MALL_CRAZY_HEART,             EXCHANGE_MALL_YEAR,                EXCHANGE_MALL_RAMADAN,
        FOURTH_ANNIVERSARY_EXCHANGE,           EXCHANGE_MALL_SPIRITUAL_GIFT,      EXCHANGE_MALL_RAMADAN_NEW,
        EXCHANGE_MALL_SPRING_FESTIVAL,         EXCHANGE_MALL_SALARY,              EXCHANGE_MALL_BARBEQUE,
        EXCHANGE_MALL_CEREMONY,                EXCHANGE_MALL_9001213,             EXCHANGE_MALL_2020_ANNIVERSARY,
        EXCHANGE_MALL_MES_CASTLE,              EXCHANGE_MALL_GF_CASTLE,           EXCHANGE_MALL_ICE_CRAZY,
        EXCHANGE_ROAD_TO_GLORY,                EXCHANGE_MALL_NEW_DAY_TASK,        EXCHANGE_FIVE_YEAR_BACK,
        EXCHANGE_MALL_RAMADAN_2021,            EXCHANGE_MALL_9001224,             EXCHANGE_MALL_KIND,
        EXCHANGE_MALL_COMMON_DRESS,            EXCHANGE_MALL_DRESS_ROLL,          EXCHANGE_MALL_DRESS_ICE_CASTLE,
        EXCHANGE_MALL_STAR_MOON_KEY,           EXCHANGE_MALL_THUNDERCLOUD,        EXCHANGE_MALL_COFFEE_TIMES,
        EXCHANGE_MALL_NUMBER_ONE,              EXCHANGE_MALL_STAR_MOON_TREASURE,  EXCHANGE_MALL_SIXTH_YEAR_ANNIVERSARY,
        EXCHANGE_MALL_TROOPS_MARCHING_EFFECT,  EXCHANGE_MALL_PAY_DRESS_UP,        EXCHANGE_MALL_ACTIVITY_9001385,
        EXCHANGE_MALL_ACTIVITY_9001386,        EXCHANGE_MALL_RAMADAN_2022,        EXCHANGE_MALL_NEBULA,
        EXCHANGE_MALL_CORBAN_FESTIVAL,         EXCHANGE_MALL_TRICK_HUNTER,        EXCHANGE_MALL_NEBULA_ADVANCE,
    };
    // Consulted only when IsArClient() is true. Under the other client an id found solely here
    // gives false.
    static constexpr int inYul[] = {
        EXCHANGE_MALL_ICE,           EXCHANGE_MALL_HEART,          EXCHANGE_MALL_HEART_NEW,             EXCHANGE_MALL_NEW_YEAR,
        EXCHANGE_MALL_HIGH_RAMADAN,  EXCHANGE_MALL_NEW_YEAR_RUBY,  EXCHANGE_MALL_RED_GEM_CROSS_SERVER,
    };
    // Taking the list by reference keeps its array type, and so its length; by value it would
    // decay to a pointer, which std::end() does not accept.
    const auto stands = [&](auto& malls) { return std::ranges::find(malls, activityID) != std::end(malls); };
    return stands(inBoth) || (IsArClient() ? stands(inYul) : activityID == EXCHANGE_MALL_HALLOWEEN);
}

// Empty for every other activity. The view refers to a string literal, so it stays valid for the
// whole run.
std::string_view gActivityShowEffect(int64_t activityID) {
    return activityID == gActivityTimeActivityID::WISE_TUTOR_ACTIVITY ? "dh_zhgtbgx.usm" : "";
}
// clang-format on
