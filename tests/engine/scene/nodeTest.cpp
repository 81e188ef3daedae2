/*
 * Checks the life of nodes in the tree: entering, leaving and dying, finding, ordering, cloning,
 * the way from local points to the screen and back, and timers. The tests share a fixture with a
 * stage, and step it where something happens only as time goes on, such as timers firing or
 * removed nodes being freed. Witness writes what happens to its node into one global string, so a
 * test that reads it empties it first. The last test changes the tree at random from inside the
 * engine's own callbacks and then counts what is left alive.
 */
#include "engine/scene/node.h"

#include <gtest/gtest.h>

#include <random>

#include "engine/action/action.h"
#include "engine/dev/stage.h"
#include "engine/input/touch.h"
#include "engine/time/clock.h"

using namespace engine;

namespace {
struct Scene : testing::Test {
    Ref<Node> named(std::string name) {
        auto node = create<Node>();
        node->name = std::move(name);
        return node;
    }
    Stage stage;
};

std::string heard;
struct Witness : Behaviour {
    explicit Witness(Body body) : Behaviour(std::move(body)) {}
    // Reads the name while dying, so a behaviour must go before its node's name does.
    ~Witness() override { heard += "~" + node().name + " "; }
    void onEnter() override { heard += "+" + node().name + " "; }
    void onExit() override { heard += "-" + node().name + " "; }
};
}  // namespace

TEST_F(Scene, ARemovedNodeRunsToTheEndAndDiesAfterTheStep) {
    WeakRef<Node> watched;
    int after = 0, calls = 0;
    {
        auto node = create<Node>();
        watched = node;
        // The timer gets a bare pointer, as a Ref in it would keep the node alive. The pointer
        // still holds after remove() because the node is freed only after the step.
        scheduler().every(node->id(), 0, [&, raw = node.get()](float) {
            ++calls;
            raw->remove();
            after = raw->alive() ? 1 : 2;
        });
        stage.root().add(node);
    }
    stage.steps(3);
    // Three steps but one call: removing the node ended its timer, even though that happened
    // inside the timer's own call.
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(after, 2) << "nobody refers to it any more, yet it is still there";
    EXPECT_EQ(watched.get(), nullptr);
}

TEST_F(Scene, ParentsEnterFirstAndLeaveLast) {
    heard = "";
    {
        auto outer = named("outer");
        outer->attach<Witness>();
        outer->add(named("inner")).attach<Witness>();
        stage.root().add(outer);
        // The parent is already on the stage, so this child enters as it is added, and its Witness
        // is told although it is attached afterwards.
        outer->add(named("late")).attach<Witness>();
        // Attaching the same type again gives back the one that is there, so no second "+outer" is
        // heard.
        EXPECT_EQ(&outer->attach<Witness>(), outer->attached<Witness>());
        EXPECT_EQ(heard, "+outer +inner +late ");
        outer->remove();
        EXPECT_EQ(heard, "+outer +inner +late -inner -late -outer ");
        heard = "";
    }
    stage.steps();
    EXPECT_EQ(heard, "~outer ~inner ~late ");
}

TEST_F(Scene, SearchesAllDirectChildrenFirst) {
    auto root = named("root");
    auto& first = root->add(named("first"));
    // This one comes first in the tree but lies a level deeper, so the direct child with tag 2
    // must win.
    first.add(named("wanted")).tag = 1;
    root->add(named("wanted")).tag = 2;
    for (int i : {1, 2, 4}) first.add(named("row" + std::to_string(i)));
    EXPECT_EQ(root->find("wanted")->tag, 2);
    // With true only direct children count, and the rows hang under first.
    EXPECT_EQ(root->find("row2", true), nullptr);
    EXPECT_EQ(root->find<Sprite>("wanted"), nullptr);
    // Rows 1, 2 and 4 exist. The series ends at the missing 3, so two are found and not three.
    EXPECT_EQ(root->findSeries("row", 1, 9).size(), 2u);
}

TEST_F(Scene, SiblingsStandByTheirZThenInTheOrderOfAdding) {
    const auto order = [&] {
        std::string names;
        for (const auto& child : stage.root().children()) names += child->name;
        return names;
    };
    auto& a = stage.root().add(named("a"), 1);
    stage.root().add(named("b"), 0.5f);
    stage.root().add(named("c"), 1);
    stage.root().add(named("d"));
    EXPECT_EQ(order(), "dbac");
    // The value is the same as before, but setting it still puts the node behind its equals: a now
    // comes after c.
    a.setZ(1);
    EXPECT_EQ(order(), "dbca");
}

TEST_F(Scene, ACloneHasWhatWasSetAndNothingThatRuns) {
    heard = "";
    auto row = named("row");
    row->tag = 1'234'567'890'123;
    row->setPosition({3, 4}), row->setScale({2, -1}), row->setOpacity(127.5f), row->setGrey(true);
    row->add(create<Sprite>("icon"), 2).name = "icon";
    row->attach<Witness>();
    onTap(*row, [](Touch&) { heard += "tapped"; });
    row->run(moveBy(1, {60, 0}));
    const auto copy = row->clone();
    // The copy gets a size and a plain scale so that the tap can hit it. Neither the Witness nor
    // the tap function may have come along, or something would be heard.
    copy->setSize({100, 100}), copy->setScale(1);
    stage.root().add(copy);
    stage.tap(*copy);
    EXPECT_EQ(heard, "");
    EXPECT_EQ(copy->tag, row->tag);
    EXPECT_EQ(copy->position(), Vec2(3, 4));
    EXPECT_EQ(copy->opacity(), 127.5f);
    EXPECT_TRUE(copy->grey());
    // How touches are treated is copied, though the function that onTap was given is not.
    EXPECT_EQ(touchMode(*copy), Touch::Swallow);
    EXPECT_EQ(copy->find<Sprite>("icon")->frame(), "icon");
    EXPECT_EQ(copy->find("icon")->z(), 2);
}

TEST_F(Scene, PointsGoToTheScreenAndBackHoweverNodesAreTurned) {
    auto& ring = stage.root().add(create<Node>());
    ring.setPosition({320, 480}), ring.setRotation3D({73, 0, 0});
    auto& card = ring.add(create<Node>());
    card.setSize({100, 60}), card.setAnchor({0.5f, 0.5f}), card.setPosition({120, 50});
    card.setScale({-1.5f, 0.5f}), card.setRotation(30), card.setSkew({10, 5});
    for (const Vec2 local : {Vec2(0, 0), Vec2(100, 60), Vec2(33, 12)}) {
        const Vec2 back = card.toLocal(card.toWorld(local));
        EXPECT_NEAR(back.x, local.x, 0.01f);
        EXPECT_NEAR(back.y, local.y, 0.01f);
    }
    EXPECT_TRUE(card.contains(card.toWorld({1, 1})));
    // One point outside the card's left edge in its own measure, however it is turned on the
    // screen.
    EXPECT_FALSE(card.contains(card.toWorld({-1, 1})));
    EXPECT_EQ(ring.toWorld({0, 0}), Vec2(320, 480));
    EXPECT_GT(ring.toWorld({0, 100}).y, 480);

    auto& turned = stage.root().add(create<Node>());
    turned.setSize({100, 20}), turned.setPosition({200, 200}), turned.setRotation(90);
    EXPECT_TRUE(turned.contains({210, 101})) << "clockwise: its right end points down";
    EXPECT_EQ(turned.box().h, 100);
    // Flattened to nothing, the node has no way back from the screen to its own points, and
    // contains must answer no.
    turned.setScale({1, 0});
    EXPECT_FALSE(turned.contains({200, 200}));
}

TEST_F(Scene, DetachingPausesTimersAndRemovingEndsThem) {
    int calls = 0;
    auto marker = named("marker");
    auto& inner = marker->add(named("inner"));
    scheduler().every(inner.id(), 0, [&](float) { ++calls; });
    stage.steps(2);
    EXPECT_EQ(calls, 2) << "an owner that has not entered yet";
    stage.root().add(marker);
    // The timer sleeps while the node is off the stage and goes on when it returns. After remove()
    // it is gone for good: adding the node again brings no more calls, although marker has kept it
    // alive.
    marker->detach();
    stage.steps(2);
    EXPECT_EQ(calls, 2);
    stage.root().add(marker);
    stage.steps(2);
    EXPECT_EQ(calls, 4);
    marker->remove();
    stage.root().add(marker);
    stage.steps(2);
    EXPECT_EQ(calls, 4);
}

namespace {
/// Does something to the tree whenever it is called, also while it enters, leaves or is touched.
struct Troublemaker : Behaviour {
    explicit Troublemaker(Body body) : Behaviour(std::move(body)) {}
    void onEnter() override { act(); }
    void onExit() override { act(); }
    static void act();
};

std::mt19937 dice(7);
int actsLeft = 0;
// From 0 to sides - 1; sides must be above 0.
int roll(int sides) { return int(dice() % unsigned(sides)); }

// Walks down from the scene and goes one level deeper three times out of four, until the roll or
// the children run out. It may give the scene itself, which is why the callers look at parent()
// before they remove or move a node.
Node& anyNode() {
    Node* node = &scene();
    while (!node->children().empty() && roll(4)) node = node->children()[size_t(roll(int(node->children().size())))].get();
    return *node;
}

void Troublemaker::act() {
    static int depth = 0;
    // Adding or removing a node can call act() again through onEnter and onExit. At most four
    // calls stand inside one another, and all draw on the same actsLeft, so a round comes to an
    // end.
    if (depth > 3 || actsLeft <= 0) return;
    ++depth, --actsLeft;
    Node& node = anyNode();
    switch (roll(9)) {
        case 0:
        case 1:
        case 2: {
            auto made = create<Node>();
            made->setSize({300, 300});
            made->setPosition({float(roll(300)), float(roll(300))});
            if (roll(2)) made->attach<Troublemaker>();
            if (roll(2))
                onTouch(*made, [](Touch& touch, Phase) {
                    act();
                    if (!roll(5)) touch.capture(anyNode());
                    return roll(5) > 0;
                });
            if (roll(2)) onTap(*made, [](Touch&) { act(); });
            // The number from 0 to 2 is the tag by which case 7 may stop the action later, perhaps
            // while it is running.
            if (roll(2)) made->run(forever(sequence({moveBy(0.02f, {1, 0}), call([] { act(); })})), roll(3));
            if (roll(2)) scheduler().every(made->id(), 0.03f, [](float) { act(); });
            node.add(made, float(roll(3)));
            break;
        }
        case 3:
            if (node.parent()) node.remove();
            break;
        case 4:
            if (node.parent()) anyNode().add(node.clone());
            break;
        case 5:
            if (node.parent()) {
                // Detached before the new parent is chosen, so anyNode cannot pick the node itself
                // or something below it, which would close a ring. The Ref keeps it alive in
                // between.
                auto moved = node.detach();
                anyNode().add(moved);
            }
            break;
        case 6:
            node.setZ(float(roll(5)));
            break;
        case 7:
            node.stop(roll(3));
            break;
        case 8:
            node.dropHandlers();
            break;
    }
    --depth;
}
}  // namespace

TEST_F(Scene, TenThousandRandomAddsRemovesAndClonesFromEveryKindOfCallBack) {
    setTouch(stage.root(), Touch::Pass);
    for (int round = 0; round < 1000; ++round) {
        // Ten acts are started directly; the rest of the 30 is left for the callbacks of touches,
        // timers and actions in this round.
        actsLeft = 30;
        for (int i = 0; i < 10; ++i) Troublemaker::act();
        const Vec2 at(float(roll(600)), float(roll(600)));
        input::press(at);
        input::move(at + Vec2(float(roll(20)), 0));
        stage.steps();
        input::lift(at);
        // Clears the scene when it grows past 40 children, and one time in fifty without that
        // reason.
        if (stage.root().children().size() > 40 || !roll(50)) stage.root().removeChildren();
    }
    // With no acts left, onExit cannot add new nodes while the scene is emptied. The step after it
    // frees what was removed, so the count finds only what something still holds.
    actsLeft = 0;
    stage.root().removeChildren();
    stage.steps();
    int nodes = 0, troublemakers = 0;
    for (const auto& [name, count] : countLivingObjects()) {
        if (name == "engine::Node") nodes = count;
        if (name.ends_with("Troublemaker")) troublemakers = count;
    }
    EXPECT_EQ(nodes, 1) << "only the scene is left";
    EXPECT_EQ(troublemakers, 0);
}
