/*
 * Covers the ready-made tabs that flows are built from: waiting for clicks and messages,
 * sequences, races and loops, separate time, animations and the task queue. Each is installed as
 * the root of the machine and judged by the text it leaves, by its outputs or by the state of a
 * node. Times are chosen a little before or after a limit, because a wait can end only on a frame.
 * Where begin already writes something that matters, goesOn is used, since after would erase it.
 */
#include "base/records/scenes.h"
#include "engine/widget/widgets.h"
#include "flow.h"
#include "ui/tabMachine/tabAction.h"
#include "ui/tabMachine/tabQueue.h"

using engine::Value;

TEST_F(Flow, WaitsForAClickOrATimeOut) {
    auto button = engine::create<engine::Button>();
    button->setSize({100, 50});
    button->setPosition({50, 50});
    stage.root().add(button);
    const Tab asks = g_t::select({g_t::click(*button, true), g_t::delay(2)});
    begin(asks);
    EXPECT_EQ(after(1), "");
    EXPECT_TRUE(machine.isRunning());
    stage.tap(*button);
    EXPECT_FALSE(machine.isRunning());
    // First comes the number of the winner, counted from 1, then its outputs filled up with nulls
    // to ten.
    EXPECT_EQ(outputs(), "[1,true,null,null,null,null,null,null,null,null,null]");
    begin(asks);
    after(2.1f);
    EXPECT_EQ(machine.getOutputs().at(0), Value(2));
}

TEST_F(Flow, WaitsForMessagesOfTheBus) {
    using News = MESSAGE_MAINSCEN_MESSAGEINFO;
    const auto long_ = [](const News& news) { return news.content.size() > 3; };
    // The first function decides which message ends the wait, and the second turns that message
    // into the output.
    begin(g_t::waitMessageWithFilter<News>(long_, [](const News& news) { return Value(news.content); }));
    VeskDSendMessage(News{"no"});
    EXPECT_TRUE(machine.isRunning());
    VeskDSendMessage(News{"peace"});
    EXPECT_EQ(outputs(), "[\"peace\"]");

    const auto listens = [this](context& c) {
        c.registerMsg<News>([this](const News&) { heard += "old"; });
        // A second registration for the same message type replaces the first, so old is never
        // written. The error is reported like that of any other hook.
        c.registerMsg<News>([this](const News&) { heard += "new", throw std::runtime_error("E"); });
    };
    // The event hook keeps the flow alive after s1, so that there is still somebody to hear the
    // message.
    begin({.steps = {{"s1", {listens}}}, .own = {.event = g_t::empty_event}});
    VeskDSendMessage(News{});
    EXPECT_EQ(heard, "new!E");
    machine.stop();
    VeskDSendMessage(News{});
    EXPECT_EQ(heard, "new!E") << "nothing is heard after the end";
}

TEST_F(Flow, ComposedTabsRunInOrder) {
    // Writes its name with an opening bracket at the start and a closing one at the end, so
    // overlapping runs can be told from consecutive ones.
    const auto takes = [this](float seconds, std::string name) {
        return Tab{.steps = {{"s1", {[=, this](context& c) { heard += name + "(", c.call(g_t::delay(seconds), "s2"); }}},
                             {"s3", {[=, this](context& c) { heard += name + ")", c.output(name); }}}}};
    };
    begin(g_t::seq({takes(1, "a"), takes(0.5f, "b")}));
    EXPECT_EQ(goesOn(2), "a(a)b(b)");
    begin(g_t::join({takes(1, "a"), takes(0.5f, "b")}));
    // Both have begun at once and b is through at 0.5 seconds; the join still waits for a, which
    // needs the full second.
    EXPECT_EQ(goesOn(0.8f), "a(b(b)");
    EXPECT_TRUE(machine.isRunning());
    after(0.3f);
    EXPECT_FALSE(machine.isRunning());
    begin(g_t::select({takes(1, "a"), takes(0.5f, "b")}));
    // The loser is stopped when b wins, so a never gets its closing bracket.
    EXPECT_EQ(goesOn(2), "a(b(b)");
    EXPECT_EQ(outputs(), "[2,\"b\",null,null,null,null,null,null,null,null,null]");
    // The empty tab wins before the second one has been started.
    EXPECT_EQ(begin(g_t::select({{}, takes(1, "a")})), "") << "one that ends at once leaves the others out";
    EXPECT_FALSE(machine.isRunning());

    const Tab echo{.steps = {{"s1", {[](context& c, const Values& given) { c.output(given.at(0), given.at(1)); }}}}};
    begin(g_t::bind(echo, 7, "x"));
    EXPECT_EQ(outputs(), "[7,\"x\",null,null,null,null,null,null,null,null]");

    std::string told;
    const Tab caller{.steps = {{"s1", {[=](context& c) {
                                    c.call(g_t::seq({{}, {}, {}}), "s2");
                                }}},
                               {"s2", {.event = [&](const TabMessage& message) { return told += message.name + " ", false; }}}}};
    begin(caller);
    // The caller's hook for the name hears the sequence's message, and hears it once although
    // three tabs were given.
    EXPECT_EQ(told, "concurrentSteps_step_start ");
}

TEST_F(Flow, LoopsEndByTheirConditionOrTheirBody) {
    const auto body = [this](std::string name, bool breaks = false) {
        return Tab{.steps = {{"s1", {[=, this](context& c) { heard += name, breaks ? c.break_() : void(); }}}}};
    };
    int left = 2;
    const auto never = [] { return false; };
    // The condition is asked before the first round here and after it in the next case.
    EXPECT_EQ(begin(g_t::tabWhile(never, body("x"))), "");
    EXPECT_EQ(begin(g_t::tabDoWhile(body("x"), never)), "x");
    EXPECT_EQ(begin(g_t::tabWhile([&] { return left-- > 0; }, body("x"))), "xx");
    // The break in round 4 ends the whole loop, not just that round, so 5 to 9 are never built.
    EXPECT_EQ(begin(g_t::tabForIndex(1, 9, [&](int i) { return body(std::to_string(i), i == 4); })), "1234");
    EXPECT_EQ(
        begin(g_t::tabForItems<std::string>({"p", "q"}, [&](int i, const std::string& item) { return body(std::to_string(i) + item); })),
        "1p2q");
    const std::map<std::string, int> ages{{"ann", 1}, {"bob", 2}, {"cid", 3}};
    // The pairs come in the order of the map's keys, and the break at bob leaves out cid.
    EXPECT_EQ(begin(g_t::tabForPairs(ages, std::function([&](const std::string& name, const int& age) { return body(name, age == 2); }))),
              "annbob");
}

TEST_F(Flow, TimeCanBePausedAndSlowedDownForAPart) {
    const Tab part{.steps = {{"s1", {[](context& c) {
                                  // A controller running inside a context gives that context its
                                  // own time, which the nap beside it follows too.
                                  c.call(tabOf<schedulerCtrl>(engine::Ref(&c)), "time");
                                  c.call(g_t::delay(1), "nap");
                              }}},
                             {"nap1", say("awake")}}};
    begin({.steps = {{"s1", {[=, this](context& c) { c.call(part, "part"), c.call(g_t::delay(1), "s2"); }}}, {"s3", say("outside ")}},
           .own = {.event = g_t::empty_event}});
    auto* time = machine.getObject("part")->getSub<schedulerCtrl>("time");
    time->setTimeScale(0.5f);
    // The outer second is over, but at half speed the nap has had only 0.75 of its own.
    EXPECT_EQ(after(1.5f), "outside ");
    time->pause();
    EXPECT_EQ(after(5), "");
    time->resume();
    // The pause added nothing; 0.6 seconds at half speed add 0.3 and bring the nap to 1.05.
    EXPECT_EQ(after(0.6f), "awake");
    machine.getObject("part")->call(g_t::delay(5), "long");
    after(4);
    // Without the controller the part falls back to the main clock.
    machine.getObject("part")->stop("time");
    EXPECT_EQ(&machine.getObject("part")->getScheduler(), &engine::mainClock());
    // The 4 seconds waited before do not count, so the full 5 are due again: 4.9 is too short and
    // 5.1 is enough.
    after(4.9f);
    EXPECT_TRUE(machine.getObject("part.long")) << "on another scheduler the wait begins anew";
    after(0.2f);
    EXPECT_FALSE(machine.getObject("part.long"));
}

TEST_F(Flow, ValuesTextsAndNodesMoveAsWritten) {
    std::vector<float> values;
    begin(g_t::tween([&](float value) { values.push_back(value); }, 10, 20, 0.055f, engine::Ease::QuadIn));
    after(0.1f);
    // 0.055 seconds are 3.3 frames: the start value, three frames on the way and the exact end
    // value.
    ASSERT_EQ(values.size(), 5u);
    EXPECT_FLOAT_EQ(values[0], 10);
    // After one frame 1 / 3.3 of the time is over, and the quadratic curve squares that share:
    // about 10.92.
    EXPECT_NEAR(values[1], 10 + 10 / (3.3f * 3.3f), 1e-3f);
    EXPECT_FLOAT_EQ(values.back(), 20);

    values.clear();
    begin(g_t::tween([&](float value) { values.push_back(value); }, 1, 2, 0, engine::Ease::QuadIn));
    after(0.1f);
    EXPECT_EQ(values, (std::vector{1.f, 2.f})) << "no time at all";
    values.clear();
    begin(g_t::tween([&](float value) { values.push_back(value); }, 1, 2, 0));
    // A step of zero length must still finish a tween of zero length; dividing the passed time by
    // the duration would be 0 / 0.
    engine::mainClock().step(0);
    EXPECT_EQ(values, (std::vector{1.f, 2.f})) << "nor in a frame that lasts none";

    auto label = engine::create<engine::Text>();
    begin(g_t::printText(label, "aéß", 0.1f));
    std::string shown = label->text();
    while (machine.isRunning()) after(0.1f), shown += "," + label->text();
    // The text grows by whole letters, so the two bytes of é or ß are never torn apart.
    EXPECT_EQ(shown, "a,a,aé,aéß,aéß");

    auto node = engine::create<engine::Node>();
    stage.root().add(node);
    node->setPosition({10, 10});
    // Entries are divided by bars, and t is a moment on one common line: all is over at 2 seconds,
    // not after 1 + 1 + 2. A plus makes the value relative, so y goes from 10 to 15. The entry e
    // names a function in the map.
    begin(
        g_t::timeLine(node, "t=1,x=20,+y=5,curve=quadEaseIn,cr=0|t=1,a=100,+a=9|t=2,+r=90,cr=0,cg=0,cb=0,e=end", {{"end", write("end")}}));
    after(0.5f);
    // Halfway in time the quadratic curve has covered a quarter of the way from 10 to 20.
    EXPECT_NEAR(node->position().x, 12.5f, 0.1f);
    EXPECT_EQ(node->colour(), engine::Colour{}) << "colours come in threes";
    after(0.5f), after(0.05f);
    EXPECT_EQ(node->position(), engine::Vec2(20, 15));
    // Where an entry has both a fixed and a relative value, the fixed one holds, so the 9 is not
    // added.
    EXPECT_FLOAT_EQ(node->opacity(), 100);
    EXPECT_EQ(after(1), "end");
    EXPECT_FLOAT_EQ(node->rotation(), 90);
    EXPECT_EQ(node->colour(), engine::Colour::hex(0));
    EXPECT_FALSE(machine.isRunning());
    EXPECT_NE(begin(g_t::timeLine(node, "t=1,x")).find("!No value"), std::string::npos);

    begin(g_t::catmullRom(node, 1, {{0, 0}, {100, 100}}, true));
    after(0.5f);
    EXPECT_NEAR(node->position().x, node->position().y, 1e-3f);
    EXPECT_NEAR(node->rotation(), -45, 1e-3f);
    after(0.6f);
    EXPECT_EQ(node->position(), engine::Vec2(100, 100));
    // A duration of zero is refused when the tab is built, before any machine runs it.
    EXPECT_THROW(g_t::catmullRom(node, 0, {{0, 0}, {1, 1}}), std::invalid_argument);

    begin(g_t::waitForAct(node, engine::moveTo(1, {0, 0})));
    after(0.5f);
    node->stopActions();
    after(0.1f);
    EXPECT_FALSE(machine.isRunning()) << "nor for an action that somebody ended";

    begin(g_t::waitForAct(node, engine::moveTo(1, {0, 0})));
    after(0.5f);
    EXPECT_TRUE(machine.isRunning());
    node->remove();
    after(0.1f);
    EXPECT_FALSE(machine.isRunning()) << "nobody waits for a node that has left";
}

TEST_F(Flow, AQueueRunsTheMostUrgentTaskFirst) {
    using Queue = tabQueue;
    begin({.steps = {{"s1", {[](context& c) { c.call(tabOf<Queue>(), "queue"); }}}}});
    Queue& queue = *machine.getObject("")->getSub<Queue>("queue");
    const auto task = [&](std::string name, double priority, std::string tag = {},
                          Queue::DUPLICATE_ACTION duplicate = Queue::DUPLICATE_ACTION::NONE) {
        // Writes its name when it begins and then holds the queue for a tenth of a second, so the
        // tasks added meanwhile have to wait.
        return Queue::Task{.tab = {.steps = {{"s1", {[=, this](context& c) { heard += name, c.call(g_t::delay(0.1f), "s2"); }}}}},
                           .priority = priority,
                           .tag = tag,
                           .duplicateAction = duplicate,
                           .merge = [=, this](const Queue::Task& added, const Queue::Task& waiting) {
                               Queue::Task both = added;
                               both.tab = {.steps = {{"s1", say("m")}}};
                               // One above the waiting task, whatever the added one asked for.
                               both.priority = waiting.priority + 1;
                               return both;
                           }};
    };
    const auto run = [&](std::vector<Queue::Task> tasks) {
        heard.clear();
        for (auto& each : tasks) queue.add(each);
        // Two seconds are ample for these few short tasks, so the queue is empty before the next
        // run.
        return goesOn(2);
    };
    using enum Queue::DUPLICATE_ACTION;
    // The 0 begins at once because nothing else is there yet. The others go by priority, and of
    // the two with 3 the one added first comes first.
    EXPECT_EQ(run({task("0", 0), task("1", 1), task("5", 5), task("3", 3), task("e", 3)}), "053e1");
    // The running task is no duplicate: 1 is accepted although 0 has the same tag, but 2 finds 1
    // waiting and is dropped.
    EXPECT_EQ(run({task("0", 0, "x"), task("1", 1, "x", IGNORE), task("2", 2, "x", IGNORE)}), "01");
    // At equal priority the replacement takes over the place of 1 and so stays ahead of 2.
    EXPECT_EQ(run({task("0", 0), task("1", 1, "x"), task("2", 1, "y"), task("3", 1, "x", REPLACE)}), "032");
    EXPECT_EQ(run({task("0", 0), task("1", 1, "x"), task("2", 2, "y"), task("3", 3, "x", REPLACE)}), "032");
    // The merged task gets 2 + 1 = 3 and overtakes 2, although the added one had priority 0.
    EXPECT_EQ(run({task("0", 0), task("1", 2, "x"), task("2", 2, "y"), task("3", 0, "x", MERGE)}), "0m2");
    queue.add(task("0", 0, "x")), queue.add(task("1", 0, "x")), queue.add(task("2", 0, "y"));
    queue.removeAllByTag("x");
    // Only waiting tasks are removed; the running one keeps going in spite of its tag.
    EXPECT_TRUE(queue.getCurTask());
    heard.clear();
    EXPECT_EQ(after(1), "2");
    EXPECT_TRUE(machine.isRunning()) << "it waits for more";
}
