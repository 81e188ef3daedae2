#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/object/callList.h"
#include "engine/time/clock.h"

using namespace engine;

TEST(CallList, ARenewedEntryNeitherLoopsNorSilencesTheOthers) {
    CallList<> list;
    std::string heard;
    list.add(1, [&] { heard += 'a'; list.add(1, [&] { heard += 'A'; }); });
    list.add(2, [&] { heard += 'b'; list.remove(3); list.add(4, [&] { heard += 'd'; }); });
    list.add(3, [&] { heard += 'c'; });
    list();
    EXPECT_EQ(heard, "abd");
    list();
    EXPECT_EQ(heard, "abdbAd");
}

TEST(Node, RemovedInItsOwnTimerRunsToTheEndAndDiesAfterTheStep) {
    Stage stage;
    WeakRef<Node> watched;
    int after = 0, calls = 0;
    {
        auto node = create<Node>();
        watched = node;
        scheduler().every(node->id(), 0, [&, raw = node.get()](float) { ++calls; raw->remove(); after = raw->alive() ? 1 : 2; });
        stage.root().add(node);
    }
    stage.steps(3);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(after, 2) << "nobody refers to it any more, yet it is still there";
    EXPECT_EQ(watched.get(), nullptr);
}
