/*
 * Checks the general definitions against values written out by hand: ids and their kinds,
 * settings, analytics events, help keys, sounds, servers and languages. The first test gives a
 * table of rows to expectValues, which picks the column of the running edition; the others call
 * lookup functions with accepted and refused input side by side. Where editions differ,
 * IsArClient() chooses the expected value, so a run covers just the edition it runs in, and a
 * change to a definition has to be repeated here.
 */
#include "editionValues.h"

#include "base/constants/cmdDef.h"
#include "base/constants/constValue.h"
#include "base/constants/criwareAdxDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/googletranslate_lang.h"
#include "base/constants/mailDef.h"
#include "base/constants/notifyIDDef.h"
#include "base/constants/rechargeDef.h"
#include "base/constants/SDKDef.h"
#include "base/constants/settingDef.h"
#include "base/constants/soundDataList.h"
#include "base/constants/svrlist.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/constants/wholeDefineItem.h"

TEST(DefinitionsForAll, HaveTheValuesOfTheRunningEdition) {
    // In EACH the Yul value comes before the Wib value, and none marks a definition that the
    // edition lacks. A number means something only together with its edition: 155 is COMMON_AWAKE
    // in Yul but HERO_GIFT in Wib. Numbers may also be shared inside one edition, as 1043 is by
    // two ids of gIDType in Wib.
    expectValues({
        EACH(gIDType::ROYAL_SUMMONS_EXP, 1033, 1035),
        EACH(gIDType::PETRA_RARE_TREASURE_KEY, 1036, 1043),
        EACH(gIDType::PETRA_UNLOCKED_LUCKY_COIN, 1037, 1043),
        EACH(gItemType::HERO_GIFT, none, 155),
        EACH(gItemType::COMMON_AWAKE, 155, none),
        BOTH(gItemType::OPTIONAL_BOX, 154),
        EACH(gItemType::HALLOWEEN, none, 154),
        EACH(gItemEffectDef::WAR_GEM, none, 38),
        EACH(gItemEffectDef::OPTIONAL, 43, 44),
        EACH(gLanguage::KO, none, 21),
        EACH(gPandectType::masteryDraw, none, 4),
        EACH(gPandectType::heroTrain, 15, 16),
        EACH(gWarType::party, none, 16),
        EACH(gWarType::npcOccupy, 17, 18),
        EACH(gConstValue::GAME_LOGIN_TIME_OUT, 60, 30),
        EACH(gRechargeActiveModelType::HONOR_BACK_GIFT, 14, none),
        EACH(gRechargeActiveModelType::WEEKLYDISCOUNT, none, 14),
        EACH(gExtraGiftIDDef::LADDER_GIFT_BEGIN, 30000000, 30600000),
        EACH(gExtraGiftIDDef::LUCKY_GIFT_END, 30599999, 30899999),
        EACH(gMailNPCContentType::Content_Annihilation_Rank_Reward, 1025, 1033),
        EACH(gMailNPCContentType::Content_Activity_Supplement_Mail, none, 1025),
        BOTH(gMailType::CHAT, 5),
        BOTH(gMailSetType::CHAT, 1),
        BOTH(gErrDef::ERR_REQ_FREQUENTLY, 13),
    });
    // Wrapped in a string_view so that the characters are compared and not the addresses of two
    // literals.
    EXPECT_EQ(std::string_view(gNotifyID::TIME), "NOTIFY_SERVER_TIME");
    EXPECT_NE(gCmd::REQ_BUILD_BUILDING, gCmd::REQ_SPEED_UP_QUEUE);  // both are request 2, each of its module
    EXPECT_FALSE(gQualityTextColorDef(gQualityDef::NEBULA));
}

TEST(DefinitionsForAll, EveryIdHasTheKindOfItsRange) {
    using namespace gIDType;
    // The rows stand mostly at the edges of ranges, where an off-by-one shows: 301 is still BUILD,
    // 302 has no kind, 401 begins TROOP and 1000 is past it. Kind 0 stands for an id that belongs
    // to no range. The last ids, such as 7010009999, exceed 32 bits, so ItemId must be wider than
    // that.
    const struct {
        ItemId id;
        int kind;
    } rows[] = {
        {0, 0},
        {100, 0},
        {101, BUILD},
        {301, BUILD},
        {302, 0},
        {400, 0},
        {401, TROOP},
        {999, TROOP},
        {1000, 0},
        {gIDDef::TIME, 0},
        {gIDDef::PET_POINT, 0},
        {1027, CITYRES},
        {1028, SAFE_RES},
        {1029, 0},
        {100000, ITEM},
        {999999, ITEM},
        {1000000, 0},
        {1099999, 0},
        {1100000, LORD_SKILL_BATTLE},
        {9002099, 0},
        {9002100, DRESS},
        {9007999, DRESS},
        {10000400, 0},
        {10000401, TROOP},
        {10009999, TROOP},
        {40000000, EQUIPMENT_WITH_QUALITY},
        {49999999, EQUIPMENT_WITH_QUALITY},
        {1710000401, TROOP},
        {7010009999, TROOP},
        {7010010000, 0},
    };
    for (auto& row : rows) EXPECT_EQ(idTypeOf(row.id), row.kind) << row.id;
}

TEST(DefinitionsForAll, SettingsTakeOnlyTheirOwnValues) {
    using namespace gSettingKeyType;
    // The two keys follow different rules: 0.5 passes for QueueShowSwitch, while
    // HideAllianceGiftMailNickname takes 0 and 1 but refuses the 0.5 between them. A single check
    // for all keys would fail one of these lines.
    EXPECT_TRUE(gSettingValueCheck(QueueShowSwitch, 0.5));
    for (double value : {2.0, -1.0}) EXPECT_FALSE(gSettingValueCheck(QueueShowSwitch, value)) << value;
    for (double value : {0.0, 1.0}) EXPECT_TRUE(gSettingValueCheck(HideAllianceGiftMailNickname, value)) << value;
    for (double value : {2.0, 0.5}) EXPECT_FALSE(gSettingValueCheck(HideAllianceGiftMailNickname, value)) << value;
    EXPECT_FALSE(gCanSettingKeyType(7));
}

TEST(DefinitionsForAll, AnalyticsNameThePurchaseButNeverProveIt) {
    using namespace gSDKDef;
    // The event ids are text, not numbers, and depend on the arguments: here on where the purchase
    // began and on the step of the guide.
    EXPECT_EQ(readyBuyEvent(gRechargeActiveFromEnum::ROAD16, false), "4011116");
    EXPECT_EQ(guideStepEvent(7), "3027");
    // Fields are recognised by their name alone. The order id is the counterexample: without it, a
    // function that answers true to everything would pass.
    for (auto* proof : {"receipt", "base64", "signature", "originalJson"}) EXPECT_TRUE(isPurchaseProof(proof)) << proof;
    EXPECT_FALSE(isPurchaseProof("orderid"));
}

TEST(DefinitionsForAll, HelpFollowsTheSalesChannel) {
    // Two sections that differ only in WIB, which withoutWib leaves unset, so that the fallback
    // can be seen. For "en" the first gives k_WIB, the second falls back to k_EN.
    constexpr gSDKDef::HelpSection all{.all = "k", .WIB = "k_WIB", .EN = "k_EN", .KO = "k_KO"},
        withoutWib{.all = "k", .EN = "k_EN", .KO = "k_KO"};
    // The result depends on the channel passed in and not on the running edition, hence no
    // IsArClient() here. "ko_ios" reaches the KO text although the channel carries a suffix, and
    // "ar" and "fa" get the general key even where WIB is set.
    const struct {
        const char *channel, *expected, *expectedWithoutWib;
    } rows[] = {{"ar", "k", "k"}, {"fa", "k", "k"}, {"en", "k_WIB", "k_EN"}, {"ko_ios", "k_WIB", "k_KO"}};
    for (auto& row : rows) {
        EXPECT_STREQ(all.forChannel(row.channel), row.expected) << row.channel;
        EXPECT_STREQ(withoutWib.forChannel(row.channel), row.expectedWithoutWib) << row.channel;
    }
}

TEST(DefinitionsForAll, SoundsAreListedForTheRunningEdition) {
    const struct {
        const char *group, *index;
        // An empty text and an empty optional are different answers: the first is an entry without
        // a cue, the second means that there is no entry. OpPrison, for example, has an entry in
        // Yul and none in Wib.
        std::optional<std::string_view> yul, wib;
    } rows[] = {
        {"innerbuildsound", "109", "", ""},  // listed as silence
        {"innerbuildsound", "119", "city_chariot", "City_Chariot"},
        {"buildopsound", "OpPrison", "Equip_Forge", {}},
        {"buildopsound", "OpCollect201", "gain_farm", "gain_farm"},
        {"buildopsound", "OpSpringOfLife", "click_lifewater", "click_lifewater"},
        {"nothing", "1", {}, {}},
    };
    for (auto& row : rows)
        EXPECT_EQ(gSoundDataList(row.group, row.index), IsArClient() ? row.yul : row.wib) << row.group << ' ' << row.index;
    // A language need not have a folder of its own: "fa" is sent to the English one, "ar" to its
    // own.
    EXPECT_EQ(gCriwareAdxDef::LanguagePath("fa"), "en/");
    EXPECT_EQ(gCriwareAdxDef::LanguagePath("ar"), "ar/");
}

TEST(DefinitionsForAll, ServersAndLanguagesAreCountedFromOne) {
    EXPECT_EQ(gSvrlist::serverConfig().size(), IsArClient() ? 24u : 8u);
    // Positions in the list count from zero but index counts from one, so the entry at 2 carries
    // 3. For the same reason the last language's index equals the size of its list, 10 or 17.
    EXPECT_EQ(gSvrlist::serverConfig()[2].index, 3);
    EXPECT_EQ(gSvrlist::langConfig().size(), IsArClient() ? 10u : 17u);
    EXPECT_EQ(gSvrlist::langConfig().back().index, IsArClient() ? 10 : 17);
    EXPECT_EQ(gSvrlist::ipConfig().size(), IsArClient() ? 1u : 12u);
    EXPECT_EQ(gSvrlist::planList().size(), IsArClient() ? 9u : 0u);
    // Codes have to match in their exact spelling: "zh-CN" is known, "zh_cn" is not, and an empty
    // code is refused as well.
    EXPECT_TRUE(gTranslateLanguage("zh-CN"));
    for (auto* code : {"zh_cn", "he", ""}) EXPECT_FALSE(gTranslateLanguage(code)) << code;
}
