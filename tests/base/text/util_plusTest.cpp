#include "base/text/util_plus.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

using engine::Value;

TEST(LooseRecords, AreReadChangedAndComparedByPaths) {
    Value record{{"units", Value::list({Value{{"hp", 5}}})}};
    EXPECT_EQ(getByPath(record, "units.[1].hp"), Value(5));
    EXPECT_TRUE(getByPath(record, "units.[2].hp").isNothing());
    std::string told;
    monitor watched(record, [&](const std::string& path, const Value& now, const Value& before) {
        told += path + " " + before.json() + ">" + now.json() + " ";
    });
    watched.set("units.[1].hp", 6);
    watched.set("units.[1].hp", 6);
    watched.set("a.b", 1);
    watched.set("a.c", Value{{"d", 1}});
    EXPECT_EQ(told, "units.[1].hp 5>6 a.b null>1 ");

    const RecordChanges changes =
        diff({{"a", 1}, {"b", 2}, {"in", Value{{"x", 1}, {"y", 1}}}}, {{"a", 1}, {"c", 3}, {"in", Value{{"x", 2}, {"y", 1}}}});
    EXPECT_EQ(changes.add, (Value{{"c", 3}}));
    EXPECT_EQ(changes.modify, (Value{{"in", Value{{"x", 2}}}}));
    EXPECT_EQ(changes.removed, (Value{{"b", 2}}));
    Value into{{"more", Value{{"x", 1}}}, {"list", Value::list({1, 2})}};
    merge(into, {{"more", Value{{"y", 2}}}, {"list", Value::list({5})}});
    EXPECT_EQ(into, (Value{{"more", Value{{"x", 1}, {"y", 2}}}, {"list", Value::list({5, 2})}}));
}

TEST(LooseRecords, AreSortedOutAndListed) {
    const Value heroes = Value::list({Value{{"id", 1}, {"name", "Salma"}}, Value{{"id", 2}}, Value{{"id", "x"}, {"name", "Idris"}}});
    EXPECT_EQ(pickupkv(heroes, "id", "name"), (Value{{"1", "Salma"}, {"x", "Idris"}}));
    Value settings{{"a", 1}, {"b", 2}};
    replaceSameKey(settings, {{"b", 3}, {"c", 4}});
    EXPECT_EQ(settings, (Value{{"a", 1}, {"b", 3}}));
    EXPECT_EQ(removeEmpty({{"a", 1}, {"in", Value{{"deep", Value::list({})}}}}), (Value{{"a", 1}}));
    EXPECT_EQ(vardump({{"b", 1}, {"a", "x"}}), (std::vector<std::string>{"<var> = {", "    a = \"x\",", "    b = 1,", "}"}));
}

TEST(Texts, AreComparedAndSplitAtTheirEnds) {
    EXPECT_TRUE(util::startwith("Common/kapai", "common", true));
    EXPECT_FALSE(util::startwith("Common/kapai", "common") || util::startwith("Com", "Common"));
    EXPECT_TRUE(util::endwith("a.PNG", ".png", true));
    EXPECT_FALSE(util::endwith("g", ".png"));
    EXPECT_EQ(util::lcfirst("Abc"), "abc");
    EXPECT_TRUE(util::isalnum("aZ9") && util::isalnum("") && !util::isalnum("a b"));
    using Parts = std::pair<std::string_view, std::string_view>;
    EXPECT_EQ(util::splitlast("a/b/c", "/"), Parts("a/b", "c"));
    EXPECT_EQ(util::splitlast("a/b/", "/"), Parts("a", "b/"));
    EXPECT_FALSE(util::splitlast("/b", "/"));
}

TEST(Folders, RemovingOneLeavesWhatStandsBesideItAndTellsTheTruth) {
    const std::string root = testing::TempDir() + "folders";
    EXPECT_TRUE(util::mkdir(root + "/a/b"));
    EXPECT_FALSE(util::mkdir(root + "/a/b")) << "it is there already";
    EXPECT_TRUE(util::mkdir(root + "/ab/x.txt")) << "of a file, its folder";
    std::ofstream(root + "/a/b/one.txt") << "100%s";
    EXPECT_TRUE(util::copyfile(root + "/a/b/one.txt", root + "/ab/new.1/two.txt")) << "a folder with a point in its name";
    EXPECT_TRUE(util::rmdir(root + "/ab/new.1"));
    EXPECT_TRUE(util::copyfile(root + "/a/b/one.txt", root + "/ab/new/two.txt"));
    EXPECT_FALSE(util::copyfile(root + "/a/b/one.txt", root + "/ab/new/two.txt", false));
    EXPECT_FALSE(util::copyfile(root + "/none.txt", root + "/ab/new/two.txt"));
    std::filesystem::create_directory_symlink(root + "/ab", root + "/a/link");

    EXPECT_EQ(util::dir(root).size(), 2u);
    EXPECT_EQ(util::dir(root + "/ab", {.recursion = true}), std::vector{root + "/ab/new/two.txt"});
    EXPECT_FALSE(util::rmdir(root + "/a/link/")) << "a link is no folder of ours";
    EXPECT_TRUE(util::rmdir(root + "/a/"));
    EXPECT_FALSE(util::rmdir(root + "/a"));
    EXPECT_FALSE(util::rmdir(root + "/ab/new/two.txt"));
    EXPECT_EQ(util::dir(root), std::vector{root + "/ab"});
    EXPECT_EQ(util::dir(root + "/ab", {.recursion = true}).size(), 1u);
    EXPECT_TRUE(util::rmdir(root));
}
