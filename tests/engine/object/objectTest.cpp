#include "engine/object/object.h"

#include <gmock/gmock.h>

#include "engine/object/fn.h"
#include "engine/object/value.h"

using namespace engine;

namespace {
struct Counted : Object {
    explicit Counted(int& living) : living(living) { ++living; }
    ~Counted() override { --living; }
    void dismantle() override {
        if (atEnd) atEnd(*this);
    }
    Ref<Counted> next;
    std::function<void(Counted&)> atEnd;
    int& living;
};
}  // namespace

TEST(Object, DiesAtTheEndOfTheStepUnlessTakenUpAgain) {
    int living = 0;
    Ref<Counted> kept;
    WeakRef<Counted> watched;
    {
        auto first = create<Counted>(living);
        first->next = create<Counted>(living);
        watched = first->next;
        first->atEnd = [&](Counted& dying) {
            Ref<Counted> self = &dying;  // taken and let go of again: still destroyed once
            kept = dying.next;
        };
    }
    EXPECT_EQ(living, 2);
    destroyUnreferenced();
    EXPECT_EQ(living, 1);
    EXPECT_EQ(watched.get(), kept.get());
    kept = nullptr;
    EXPECT_EQ(watched.get(), nullptr) << "nobody refers to it, though it still stands";
    destroyUnreferenced();
    EXPECT_EQ(living, 0);
}

TEST(Fn, MayReplaceItselfWhileItRuns) {
    std::string heard;
    Fn<> fn;
    fn = [&, text = std::string("long enough to need memory of its own")] {
        fn = [&] { heard += "new"; };
        heard += text.substr(0, 4);
    };
    fn();
    fn();
    EXPECT_EQ(heard, "longnew");
}

TEST(Value, ReadsWhatIsThereAndElseTheDefault) {
    const auto record = Value::parse(R"({"id": 500501, "far": 9007199254740993, "rate": 1.5, "name": "x", "list": [1, {"a": true}]})");
    ASSERT_TRUE(record);
    EXPECT_EQ(record->value("id", 0), 500501);
    EXPECT_EQ(record->value("far", int64_t{0}), 9007199254740993);
    EXPECT_EQ(record->value("far", 7), 7) << "does not fit";
    EXPECT_EQ(record->value("name", 7), 7);
    EXPECT_EQ(record->value("rate", 0.0), 1.5);
    EXPECT_TRUE((*record)["list"].items()[1].value("a", false));
    EXPECT_TRUE((*record)["none"]["deeper"].items().empty());
    EXPECT_EQ(Value::parse(record->json()), record);
    EXPECT_FALSE(Value::parse("{broken"));
    EXPECT_THAT(Value::faultOf("{\n \"a\": 1,\n \"b\" 2}"), testing::StartsWith("3:6: "));
    EXPECT_FALSE(Value::parse(std::string(200'000, '[') + std::string(200'000, ']'))) << "nested deeper than any record";
}
