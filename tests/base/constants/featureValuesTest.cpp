/*
 * Checks the definitions behind single features: queues, castles, buffs, technologies, city cells,
 * troops and chat. Plain numbers go through the table of expectValues; lookups are called
 * directly, and their misses are checked along with their hits, as a null pointer, an empty list
 * or false. Several numbers have another meaning in the other edition, so the chat checks ask by
 * number and expect a name that depends on IsArClient().
 */
#include "editionValues.h"

#include "base/constants/armyDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/chatClientDef.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/chatTypeDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/factionDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/technologyDef.h"

// The values that are easily got wrong: where the editions part, where numbering starts anew, where a name misleads.
TEST(DefinitionsOfFeatures, HaveTheValuesOfTheRunningEdition) {
    // Look out for numbers that change hands: 305 is RUINS_WAR_SEND_ROME in Yul and
    // IN_DEFENDING_SOLDIER_ATTACK_BOOST in Wib. Inserting a definition for one edition may shift
    // those behind it there and leave the other edition as it was.
    expectValues({
        BOTH(gQueueTypeDef::walls_burn, 1224),
        BOTH(gQueueTypeDef::time_reward, 1227),
        EACH(gQueueTypeDef::prompt_army, 1253, 1254),
        EACH(gQueueTypeDef::miraculous_weapon_unlock, 1254, none),
        EACH(gQueueTypeDef::luckyday_activity_tempinfo, none, 1251),
        BOTH(BUILD_CASTLE_MODEL::ICECASTLE, 47),
        BOTH(BUILD_CASTLE_MODEL::CORBAN2022, 56),
        BOTH(cityBuildConstDef::topType::TOP_TYPE_PAVILION_ACTIVITY, 44),
        BOTH(gArmySpeciality::spurting, 29),
        BOTH(gBuffEffect::MITHRIL_OUTPUT_BOOST, 36),
        EACH(gBuffEffect::RUINS_WAR_SEND_ROME, 305, 332),
        EACH(gBuffEffect::IN_DEFENDING_SOLDIER_ATTACK_BOOST, 309, 305),
        EACH(gBuffEffect::DRAWING_OUTPUT_ADD, none, 327),
        EACH(gBuffSource::HERO_CENOTAPH, 17, 18),
        EACH(gBuffSource::ABEAST_BLESSING, 20, 17),
        EACH(gBuffSource::MIRACULOUS_WEAPON, 21, none),
        BOTH(gTechnologyType::MARCH_SPEED, 41),
        BOTH(gLordTechnologyType::SNEAK_INTO, 59),
        EACH(gChatTypeUI::newTrial, none, 7),
        EACH(gChatTypeDef::chat_content_devil_valley_battle, 31, 32),
        EACH(gChatSysMsgType::hero_share, 25, 28),
        EACH(gChatDataType::dataType_party_share, none, 24),
        EACH(gChatDataType::dataType_devil_valley_battle, none, 26),
        EACH(gChatDataType::dataType_op_tip, 29, none),
        EACH(gChatDataType::dataType_hegemonWar, 20, 28),
    });
}

TEST(DefinitionsOfFeatures, CityLooksUpCellsAndProduce) {
    // Cell numbers have a gap: position 17 holds 1067 and position 18 holds 1100. They must be
    // looked up, since counting on from the first would give 1068.
    EXPECT_EQ(BUILD_INDEX[17], 1067);
    EXPECT_EQ(BUILD_INDEX[18], 1100);
    EXPECT_EQ(BUILD_INDEX.back(), 1134);
    EXPECT_TRUE(gCanHarvestBatchRes(BUILDID::STEEL));
    EXPECT_FALSE(gCanHarvestBatchRes(BUILDID::MATERIAL_WORKSHOP));
    EXPECT_EQ(FACTION_COMM_PRELOAD(FACTION_TYPE::FACTION_NORMAL).front().format, "png");
    // A type without points gives an empty list, so callers can loop over it without asking first.
    EXPECT_TRUE(cityBuildConstDef::movePoints(cityBuildConstDef::moveType4).empty());
    EXPECT_EQ(cityBuildConstDef::attackOffset(cityBuildConstDef::attackOffset_Type4), glm::vec2(-730, 570));
    EXPECT_EQ(std::string_view(TECHNOLOGY_ATTR::warlight), IsArClient() ? "warlight" : "");
}

TEST(DefinitionsOfFeatures, TroopsAreKnownByTheLastThreeDigitsOfTheirId) {
    // The class follows from the id modulo 1000: 1401 gives 401 and is infantry like 401 itself,
    // and 10000713 gives 713. An empty tag stands for an id without a class. The gaps lie between
    // the classes too, as 806 and 816 show.
    const struct {
        int64_t id;
        std::string_view tag;
    } rows[] = {
        {401, "infantry"}, {1401, "infantry"}, {10000713, "charists"}, {910, "elite"}, {821, "bowls"}, {414, ""}, {400, ""}, {806, ""},
        {816, ""},         {905, ""}};
    for (const auto& row : rows) {
        const auto found = armyClassOf(row.id);
        EXPECT_EQ(found ? found->tag : "", row.tag) << row.id;
    }
    EXPECT_EQ(gArmyClassRefArmyClassId(gArmyClass::elite)->mailTargetId, 8);
    // Having a class does not imply having a mail target: 801 has the first but gets a null
    // pointer for the second, so the result must be tested before use.
    EXPECT_EQ(gArmyClassRefArmyClassId(armyClassOf(801)->armyClassType), nullptr);
    // The building's name does not tell its troops: infantry belongs to CHARIOT_PLANT.
    EXPECT_EQ(gTroopTypeRefBuildID(gTroopType::infantry), BUILDID::CHARIOT_PLANT);
}

TEST(DefinitionsOfFeatures, ChatKnowsItsChannelsAndKindsOfRows) {
    using namespace gChatChannel;
    EXPECT_EQ(gChatTypeUI2ChatChannel(gChatTypeUI::teamMsg), TEAMMSG);
    EXPECT_EQ(gChatChannel2ChatTypeUI(CAMP), gChatTypeUI::camp);
    for (int channel : {ESCORTKINGDOM, ESCORTALLIANCE, DJ, 0}) EXPECT_FALSE(gNeedInsertDate(channel)) << channel;
    EXPECT_TRUE(gNeedInsertDate(TEAMMSG));
    // The answer depends on both arguments: CAMP counts for TOTAL but not for NOTICE, and TOTAL
    // does not count for MAIL.
    EXPECT_TRUE(gNeedCountExist(CAMP, gChatSet::TOTAL));
    EXPECT_FALSE(gNeedCountExist(CAMP, gChatSet::NOTICE));
    EXPECT_FALSE(gNeedCountExist(MAIL, gChatSet::TOTAL));

    EXPECT_TRUE(gFakeDataTypeMap(gChatDataType::dataType_date));
    EXPECT_EQ(gFakeDataTypeMap(29), IsArClient());  // a tip, which only one edition has
    EXPECT_EQ(gChatDataTypeCfg(25)->name, IsArClient() ? "dataType_alliance_beast_rally" : "dataType_devil_valley_team");
    EXPECT_EQ(gChatDataTypeCfg(24)->name, IsArClient() ? "dataType_beast_mass" : "dataType_party_share");
    EXPECT_EQ(gChatDataTypeCfg(gChatDataType::dataType_pet)->tailType, gChatTailType::custom);
    EXPECT_EQ(gChatDataTypeCfg(48), nullptr);
    // Walks the whole numbering so that a type added without a configuration is noticed. The
    // permitted gaps are 31 in Yul, 29 and 32 in Wib; whoever fills or opens a gap must change
    // this condition too.
    for (int type = gChatDataType::dataType_text; type <= gChatDataType::dataType_starking; ++type) {
        const bool unused = IsArClient() ? type == 31 : type == 29 || type == 32;
        EXPECT_EQ(gChatDataTypeCfg(type) == nullptr, unused) << type;
    }
}
