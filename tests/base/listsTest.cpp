/*
 * Checks the helpers for lists, records and file names. Lists are passed in and come back as
 * changed copies, records are JSON-like values sorted or built by field names, and file names get
 * their extension from the platform or the hardware. The last tests change the platform and the
 * device service, which are shared, and therefore have to put them back.
 */
#include "base/lists.h"

#include <gtest/gtest.h>

#include "base/fileNames.h"
#include "engine/phone/desktop.h"

using engine::Value;
using namespace serviceFunctions;

TEST(Lists, AreChangedAsCopies) {
    const std::vector<int> list{1, 2, 3};
    EXPECT_TRUE(VeskDisInList(3, list));
    // A list is contained only if all its elements are, so the 4 decides here; an empty list is
    // contained.
    EXPECT_FALSE(VeskDisInList(std::vector{1, 4}, list));
    EXPECT_TRUE(VeskDisInList(std::vector<int>{}, list));
    // Positions count from zero, and without one the last element goes. Position 3 lies past the
    // end and changes nothing.
    EXPECT_EQ(VeskDRemoveTableEx(list, 1), (std::vector{1, 3}));
    EXPECT_EQ(VeskDRemoveTableEx(list), (std::vector{1, 2}));
    EXPECT_EQ(VeskDRemoveTableEx(list, 3), list);
    EXPECT_EQ(VeskDSortMessTable(std::unordered_map<int, char>{{3, 'c'}, {1, 'a'}, {2, 'b'}}), (std::vector{'a', 'b', 'c'}));
    EXPECT_EQ(VeskDchangeToMap(std::vector{1, 10, 2, 20}), (std::vector<std::pair<int, int>>{{1, 10}, {2, 20}}));
    // Three elements cannot be split into pairs, so there is no result.
    EXPECT_FALSE(VeskDchangeToMap(list));
}

TEST(Records, AreSortedByTheFirstFieldThatDiffers) {
    // Highest lv first, then lowest id: ids 9 and 12 share lv 5, so 9 leads. The record without lv
    // comes last.
    const SortCondition order[] = {{"lv", '>'}, {"id", '<'}};
    std::vector<Value> list{{{"lv", 3}, {"id", 1}}, {{"lv", 5}, {"id", 12}}, {{"id", 0}}, {{"lv", 5}, {"id", 9}}};
    EXPECT_EQ(tableMax(list, order), 3u);
    EXPECT_FALSE(tableMax({}, order));
    sort(list, order);
    std::vector<int> ids;
    for (const Value& each : list) ids.push_back(each.value("id", -1));
    EXPECT_EQ(ids, (std::vector{9, 12, 1, 0}));
}

TEST(Records, AreReadFromFlatLists) {
    const auto rewards = tableFormat({101, 5, 102, 7}, {"id", "count"});
    ASSERT_TRUE(rewards);
    ASSERT_EQ(rewards->size(), 2u);
    EXPECT_EQ((*rewards)[1], (Value{{"id", 102}, {"count", 7}}));
    EXPECT_FALSE(tableFormat({101, 5, 102}, {"id", "count"})) << "cut short";
    const int64_t pairs[] = {1, 2, 3, 4, 1, 9};
    // Key 1 occurs twice and the later 9 replaces the 2.
    EXPECT_EQ(tableFormatToMap(pairs), (std::map<int64_t, int64_t>{{1, 9}, {3, 4}}));

    Value into{{"a", {{"x", 1}, {"y", 2}}}, {"b", 3}};
    // Objects on both sides are merged field by field, so x survives; otherwise the new value
    // wins, as for b.
    deepMerge(into, {{"a", {{"y", 5}}}, {"b", {{"z", 1}}}, {"c", 4}});
    EXPECT_EQ(into, (Value{{"a", {{"x", 1}, {"y", 5}}}, {"b", 3}, {"c", 4}}));
}

TEST(FileNames, AreTakenApart) {
    // A leading dot starts no extension, and neither does a dot followed by "p-g".
    for (auto [name, stem] : {std::pair("a.b.png", "a.b"), {".png", ".png"}, {"name", "name"}, {"a.p-g", "a.p-g"}})
        EXPECT_EQ(VeskDStripExtension(name), stem);
    EXPECT_EQ(VeskDGetFileName("ui/bag/item.csb"), "item.csb");
    EXPECT_EQ(VeskDGetFileName("item.csb"), "item.csb");
    EXPECT_FALSE(VeskDGetFileName("ui/bag/"));
    for (auto [platform, file] : {std::pair(engine::Platform::Android, "map.pkm"),
                                  {engine::Platform::Ios, "map.pvr.ccz"},
                                  {engine::Platform::Desktop, "map.png"}}) {
        // The setting outlasts the loop. Desktop comes last, which the "png" expected in the next
        // test depends on.
        engine::setPlatform(platform);
        EXPECT_EQ(getImageFileNameByPlatform("map"), file);
        EXPECT_EQ(getImageFileNameByPlatform("map", "astc"), "map.astc");
    }
}

TEST(FileNames, PicturesAreAskedForInTheBestFormatThatTheHardwareReads) {
    bool reads = true;
    engine::provide("device", [&](std::string_view, const Value&) { return reads; });
    EXPECT_EQ(getASTCFormatOrPlatform("pvr.ccz"), "astc");
    reads = false;
    EXPECT_EQ(getASTCFormatOrPlatform("pvr.ccz"), "pvr.ccz");
    EXPECT_EQ(getASTCFormatOrPlatform(), "png");
    engine::setPlatform(engine::Platform::Android);
    EXPECT_EQ(getASTCFormatOrPlatform(), "pkm");
    engine::setPlatform(engine::Platform::Desktop);
    engine::provide("device", engine::desktopServices().at("device"));
}
