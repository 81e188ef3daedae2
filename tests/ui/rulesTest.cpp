/*
 * These tests pin down the plain rule functions by giving them fixed inputs and comparing the
 * results with literal values: gold prices, the reading of ids, text handling and weighted chance.
 * They run without a flow or a stage, and most are tables of rows walked by a loop, with the
 * failing input streamed into the message. Language, random source and server clock are shared by
 * the whole process. A test that changes the language or the clock therefore puts it back at its
 * end, and the chance tests sow before they draw.
 */
#include <gtest/gtest.h>

#include <set>

#include "base/chance.h"
#include "base/constants/armyDef.h"
#include "base/prices.h"
#include "base/records/serverTime.h"
#include "base/text/textRules.h"
#include "engine/text/language.h"
#include "state/army/armyltCtrl.h"
#include "state/army/troopIds.h"
#include "state/descriptions/publicRead.h"

using namespace serviceFunctions;

// Nothing or less than nothing missing costs no gold, while a single unit already costs 2. The
// price is not linear: 100000 of 1002 cost 345, but five times as many cost 1101 and not 1725.
TEST(Prices, OfMissingResources) {
    const struct {
        ItemId resource;
        int64_t count, gold;
    } rows[] = {
        {1002, 0, 0},         {1002, -5, 0},         {1002, 1, 2},         {1002, 1000, 5},    {1002, 100000, 345},
        {1002, 500000, 1101}, {1003, 1000000, 2201}, {1004, 100000, 2063}, {1005, 10000, 985}, {1027, 1000, 401},
    };
    for (auto& row : rows) EXPECT_EQ(resConvertToGold(row.resource, row.count), row.gold) << row.resource << " x " << row.count;
}

// The same time has a different price for each kind of work. The material column is one gold per
// 120 seconds, rounded up: 300 / 120 = 2.5 gives 3, and 86400 / 120 gives 720.
TEST(Prices, OfTime) {
    const struct {
        double seconds;
        int64_t any, army, alliance, material;
    } rows[] = {
        {0, 0, 0, 0, 0},
        {1, 1, 1, 1, 1},
        {60, 1, 3, 1, 1},
        {300, 1, 14, 1, 3},
        {600, 15, 28, 4, 5},
        {3600, 150, 164, 38, 30},
        {86400, 3600, 3743, 933, 720},
        {604800, 20418, 20431, 5105, 5040},
        {2592000, 78926, 78939, 19732, 21600},
    };
    for (auto& row : rows) {
        EXPECT_EQ(timeConvertToGold(row.seconds), row.any) << row.seconds;
        EXPECT_EQ(timeConvertToGold(row.seconds, GoldWork::Army), row.army) << row.seconds;
        EXPECT_EQ(timeConvertToGold(row.seconds, GoldWork::AllianceTech), row.alliance) << row.seconds;
        EXPECT_EQ(timeConvertToGold(row.seconds, GoldWork::MaterialFactory), row.material) << row.seconds;
    }
}

TEST(Ids, TellTroopsAndTheirLevels) {
    // The last three digits decide, whatever stands before them: 405 gives 5 from its last two
    // digits and 4 from the one in front.
    for (ItemId id : {405, 10000405, 1710000405}) EXPECT_EQ(getArmyLvNType(id), (ArmyLevelAndClass{5, 4})) << id;
    EXPECT_FALSE(getArmyLvNType(10000099));
    EXPECT_EQ(getArmyViewLev(405), 50);
    EXPECT_EQ(getArmyViewLev(1710000405), 55);
    EXPECT_EQ(getArmyTypeByArmyId(10000405), 1);
    EXPECT_FALSE(getArmyTypeByArmyId(803));
    EXPECT_EQ(getArmyClassByArmyId(10000405), "infantry");
    EXPECT_EQ(getArmyClassByArmyId(803), "rockfall");
    EXPECT_FALSE(isTrapID(800));
    EXPECT_TRUE(isTrapID(899));
    EXPECT_EQ(getIDType(846901), gIDType::ITEM);
    EXPECT_FALSE(getIDType(1015));
    EXPECT_EQ(getPermillageValue(10250), 250);
    // A leading 2 yields no permillage, although the 250 is there and getValue reads it from the
    // same id.
    EXPECT_EQ(getPermillageValue(20250), 0);
    EXPECT_EQ(getValue(20250), 250);
}

TEST(Ids, AnArmyIsSharedOutAmongItsSoldiers) {
    // A step n above zero gives 10000000 + (n - 1) * 1000 + the last three digits, so 405 at 3
    // becomes 10002405. An id that already has a step gets the new one in its place: 10002405 at 2
    // is 10001405. Step 0 changes nothing here, and 499 and 803 come back as they are at step 3.
    for (const auto& [id, step, expected] :
         {std::tuple(405, 3, 10002405), {405, 1, 10000405}, {10002405, 2, 10001405}, {405, 0, 405}, {499, 3, 499}, {803, 3, 803}})
        EXPECT_EQ(transformArmyID(id, step), expected) << id << " at " << step;
    EXPECT_EQ(publicRead::getName(10002405), publicRead::getName(405));
    // The keys are read from the configuration, so the expectation holds whatever numbers the two
    // types have there.
    const int foot = int(armyltCtrl::armyAttr(401, ARMY_ATTR::ARMY_TYPE)), horse = int(armyltCtrl::armyAttr(501, ARMY_ATTR::ARMY_TYPE));
    const ItemStack army[] = {{401, 1}, {10002501, 2}, {801, 50}, {0, 5}, {601, 0}};
    // Only 1 + 2 = 3 soldiers count, for the 50 of 801 and the 5 of id 0 are left out and the
    // empty stack makes no entry. The shares are cut, not rounded: 2 / 3 gives 66, so they need
    // not add up to 100.
    EXPECT_EQ(getArmyPercentData(army), (std::map<int, int>{{foot, 33}, {horse, 66}}));
    EXPECT_TRUE(getArmyPercentData({}).empty());
}

TEST(TextRules, SplitKeepsEmptyPieces) {
    using Pieces = std::vector<std::string_view>;
    // There is one piece more than there are separators, so three commas give four pieces and an
    // empty text gives one empty piece.
    EXPECT_EQ(VeskDStringSplit("a,,b,", ","), (Pieces{"a", "", "b", ""}));
    EXPECT_EQ(VeskDStringSplit("a,b", ";"), (Pieces{"a,b"}));
    EXPECT_EQ(VeskDStringSplit("", ","), (Pieces{""}));
    EXPECT_EQ(hex2bin("41 42 "), "AB");
    // A pair of hex digits is converted when a blank follows it, so the last 41 stays as text. The
    // expected literal is in two parts because \xA9 would otherwise swallow the digits 41 as well.
    EXPECT_EQ(hex2bin("see 41 C3 A9 41"),
              "see A\xC3\xA9"
              "41");
    EXPECT_EQ(VeskDStringSplit("https://a.b", "://"), (Pieces{"https", "a.b"}));
    EXPECT_EQ(formatStr2Table("x1, y2;z"), (Pieces{"x1", "y2", "z"}));
}

TEST(TextRules, AKingdomsNumberStandsBehindItsName) {
    const std::string before = engine::language(), leftToRight = "\u200e";
    engine::setLanguage("en");
    EXPECT_EQ(getKingdomFormatName("", 7), "Kingdom#7");
    EXPECT_EQ(getKingdomFormatName("Yiğit 2", 7), "Yiğit 2#7");
    // The invisible left-to-right mark keeps the number behind a name that runs from right to left
    // when the language itself does not.
    EXPECT_EQ(getKingdomFormatName("حسن", 7), "حسن" + leftToRight + "#7");
    engine::setLanguage("ar");
    EXPECT_EQ(getKingdomFormatName("حسن", 7), "حسن#7") << "it reads on from there";
    engine::setLanguage(before);
}

TEST(TextRules, NamesAreOfLettersAndDigits) {
    for (const char* name : {"Team7", "فريق٧", "a"}) EXPECT_TRUE(isMatchEnNumAndArPerfectly(name)) << name;
    // The last of these is a byte that cannot occur in UTF-8; it has to be refused and not
    // skipped.
    for (const char* name : {"", "Team 7", "Team-7", "😀", "\xff"}) EXPECT_FALSE(isMatchEnNumAndArPerfectly(name)) << name;
    // The four characters take one, two, three and four bytes.
    EXPECT_EQ(convertStringToArray("aé漢😀"), (std::vector<std::string>{"a", "é", "漢", "😀"}));
    for (char32_t emoji : {0x1f600, 0x2122, 0x2764}) EXPECT_TRUE(isEmojiCodePoint(emoji));
    for (char32_t plain : {0xe9, 0xa9, 0x2190}) EXPECT_FALSE(isEmojiCodePoint(plain));
    // Case is ignored and the order of the arguments matters: the first has to begin the second. A
    // percent sign stands for itself.
    EXPECT_EQ(vagueCompare("ABC", "abcdef"), NameMatch::Begins);
    EXPECT_EQ(vagueCompare("a%", "a%"), NameMatch::Equal);
    EXPECT_EQ(vagueCompare("abcd", "abc"), NameMatch::None);
    // These three bytes encode a surrogate, which UTF-8 forbids, and each of them becomes a
    // question mark.
    EXPECT_EQ(VeskCheckUtf8String("\xed\xa0\x80"), "???");
}

TEST(TextRules, ALetterHasACodePointWhenItIsWellWritten) {
    EXPECT_EQ(utf8_decode("é"), U'é');
    // Empty, a continuation byte alone, zero written in two bytes, and two letters instead of one.
    for (const char* text : {"", "\x80", "\xc0\x80", "ab"}) EXPECT_FALSE(utf8_decode(text));
    EXPECT_TRUE(isEmojiChar("😀"));
    EXPECT_FALSE(isEmojiChar("é") || isEmojiChar(""));
    EXPECT_FALSE(VeskDStringsSplit("a,b", ""));
    EXPECT_EQ(VeskDStringsSplit("a::b", "::")->size(), 2u);
}

TEST(Chance, IsSownWithTheTimeBackwards) {
    setServerClock([] { return 1700001234; });
    setRandomSeed();
    // 1700001234 read backwards is 4321000071, of which the first six digits are the seed.
    // Generators compare equal by their state, so nothing may be drawn before this line.
    EXPECT_EQ(randomSource(), std::mt19937_64(432100));
    setServerClock({});
}

TEST(Chance, FollowsTheWeights) {
    setRandomSeed(1);
    int second = 0;
    // The result is an index from zero, so the weight 3 out of 4 should win about 3000 of 4000
    // draws. The allowed 150 is more than five standard deviations, and the fixed seed makes the
    // run repeatable.
    for (int i = 0; i < 4000; ++i) second += *randomItem(std::vector<double>{1, 0, 3}) == 2;
    EXPECT_NEAR(second, 3000, 150);
    EXPECT_FALSE(randomItem({}));
    EXPECT_FALSE(randomItem(std::vector<double>{0, 0}));
    const auto order = VeskDGetRandList(5);
    EXPECT_EQ(std::set<int>(order.begin(), order.end()), (std::set<int>{1, 2, 3, 4, 5}));
    for (int64_t number : VeskDGetRandNum(50, 3, 5)) EXPECT_TRUE(3 <= number && number <= 5);
}

TEST(Chance, ProgressRunsOverTheSteps) {
    const std::vector<double> from0{0, 100, 300}, from100{100, 200, 300};
    const struct {
        double score;
        int percent;
    } rows[] = {{-5, 0}, {0, 0}, {50, 25}, {100, 50}, {200, 75}, {300, 100}, {400, 100}};
    // Every stretch between two steps has the same share, here 50. A score of 200 is halfway from
    // 100 to 300 and gives 50 + 25; scores outside are held at 0 and 100.
    for (auto& row : rows) EXPECT_EQ(VeskDGetStagePercent(row.score, from0), row.percent) << row.score;
    const struct { double score, percent; } newer[] = {{50, 10}, {150, 40}, {250, 80}, {300, 100}};
    // These rows fit a first step worth 20 and two further stretches of 40 each: 50 is half of the
    // first, 10, and 150 gives 20 + 20.
    for (auto& row : newer) EXPECT_DOUBLE_EQ(VeskDGetStagePercentNew(row.score, from100), row.percent) << row.score;
}
