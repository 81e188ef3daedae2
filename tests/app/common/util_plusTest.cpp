#include "app/common/util_plus.h"

#include <gtest/gtest.h>

using engine::Value;

TEST(LooseRecords, AreReadChangedAndComparedByPaths) {
    Value record{{"units", Value::list({Value{{"hp", 5}}})}};
    EXPECT_EQ(getByPath(record, "units.[1].hp"), Value(5));
    EXPECT_TRUE(getByPath(record, "units.[2].hp").isNothing());
    std::string told;
    monitor watched(record, [&](const std::string& path, const Value& now, const Value& before) { told += path + " " + before.json() + ">" + now.json() + " "; });
    watched.set("units.[1].hp", 6);
    watched.set("units.[1].hp", 6);
    watched.set("a.b", 1);
    EXPECT_EQ(told, "units.[1].hp 5>6 a.b null>1 ");

    const RecordChanges changes = diff({{"a", 1}, {"b", 2}, {"in", Value{{"x", 1}, {"y", 1}}}}, {{"a", 1}, {"c", 3}, {"in", Value{{"x", 2}, {"y", 1}}}});
    EXPECT_EQ(changes.add, (Value{{"c", 3}}));
    EXPECT_EQ(changes.modify, (Value{{"in", Value{{"x", 2}}}}));
    EXPECT_EQ(changes.removed, (Value{{"b", 2}}));
    merge(record, {{"more", Value{{"x", 1}}}});
    EXPECT_EQ(getByPath(record, "more.x"), Value(1));
}
