/*
 * Small flows are run on a tabMachine to fix the order in which a context runs its steps and
 * hooks. Most hooks append to the fixture's text, so one string shows both what ran and in which
 * order. A step's name ends in a number, and when it ends the step with the next number follows; a
 * tab called under such a name takes that step's place. The tests go on from there to stopping,
 * errors, messages, joins and proxies. Time passes only through the fixture, so whatever is
 * expected straight from begin has to happen without a frame.
 */
#include "flow.h"

TEST_F(Flow, AStepFollowsWhatWasCalledUnderTheNameBeforeIt) {
    // The wait occupies the name s2, so its end leads to s3. The output given there becomes the
    // result of the whole tab.
    const Tab greeting{
        .steps = {{"s1", {[](context& c) { c.call(g_t::delay(1), "s2"); }}}, {"s3", {[](context& c) { c.output("good day"); }}}}};
    const Tab guest{.steps = {{"s1", {[=](context& c) {
                                   // The called tab's outputs are stored under these names before
                                   // s3 runs. Two names are asked for but one value is given, so
                                   // the second reads as null.
                                   c.call(greeting, "s2", {"words", "more"});
                               }}},
                              {"s3", {[this](context& c) { heard += c.v["words"].json() + c.v["more"].json(), c.output(1, 2); }}}}};
    EXPECT_EQ(begin(guest), "");
    EXPECT_TRUE(machine.isRunning());
    EXPECT_EQ(after(0.9f), "");
    EXPECT_EQ(after(0.2f), "\"good day\"null") << "what was not given is absent";
    EXPECT_FALSE(machine.isRunning());
    // What the root tab puts out is what the machine hands over at its end.
    EXPECT_EQ(outputs(), "[1,2]");
}

TEST_F(Flow, StepsRunInTheStatedOrder) {
    const Tab nothing;
    // Starts the first step and leaves it to the context to find the next. The number counts as a
    // number, so t10 follows t9 and t2 follows t01. A name without one is followed by 1, and a
    // name of digits alone counts as having none, so 12 leads to 121.
    const auto chain = [&](std::string first, std::string next) {
        return Tab{.steps = {{"s1", {[=](context& c) { c.start(first); }}}, {first, say("a")}, {next, say("b")}}};
    };
    // Final hooks wait for the end of the chain and then run from the last step to the first,
    // which gives 12ba; a step with a catch hook closes before its successor, hence 1a2. In the
    // case giving 31 the called tab ends inside call, so s3 has run before call returns and the 1
    // is written. An abort differs from a stop in that the following step does not start.
    const struct {
        const char* what;
        Tab tab;
        const char* order;
    } cases[] = {
        {"without steps", nothing, ""},
        {"a missing step ends the chain", {.steps = {{"s1", say("1")}, {"s2", say("2")}, {"s4", say("4")}}}, "12"},
        {"9 and 10", chain("t9", "t10"), "ab"},
        {"no number", chain("t", "t1"), "ab"},
        {"only a number", chain("12", "121"), "ab"},
        {"a zero in front", chain("t01", "t2"), "ab"},
        {"final hooks of a chain",
         {.steps = {{"s1", {.run = write("1"), .final = write("a")}}, {"s2", {.run = write("2"), .final = write("b")}}}},
         "12ba"},
        {"a step with a catch hook is through before the next",
         {.steps = {{"s1", {.run = write("1"), .final = write("a"), .catch_ = [] { return true; }}}, {"s2", say("2")}}},
         "1a2"},
        {"what ends at once is followed at once",
         {.steps = {{"s1", {[=, this](context& c) { c.call(nothing, "s2"), heard += "1"; }}}, {"s3", say("3")}}},
         "31"},
        {"hooks of the caller and the called",
         {.steps = {{"s1", {[this](context& c) {
                         // The called tab runs its x and its own final hook f, then the caller's
                         // hook for that name writes F, and only then does s3 begin.
                         c.call({.steps = {{"s1", say("x")}}, .own = {.final = write("f")}}, "s2");
                     }}},
                    {"s2", {.final = write("F")}},
                    {"s3", say("3")}}},
         "xfF3"},
        {"aborted: nothing follows",
         {.steps = {{"s1", {[](context& c) { c.call(g_t::tabError(), "s2"), c.abort("s2"); }}}, {"s3", say("3")}}},
         ""},
    };
    for (const auto& [what, tab, order] : cases) {
        EXPECT_EQ(begin(tab), order) << what;
        EXPECT_FALSE(machine.isRunning()) << what;
    }
}

TEST_F(Flow, AWaitingStepEndsWhenItIsStopped) {
    int frames = 0;
    // The step calls nothing; its update, tick and event hooks keep it alive until it is stopped.
    // Its update runs in every frame, its tick once a second.
    const Tab tab{.steps = {{"s1",
                             {.run = write("1"),
                              .update = [&] { ++frames; },
                              .tick = write("t"),
                              .event =
                                  [this](context& c, const TabMessage& message) {
                                      // The stop takes effect inside the hook: the final hook and
                                      // the run of s2 are both through before the closing bracket
                                      // is written.
                                      heard += "(", c.stop("s1"), heard += ")";
                                      return message.name == "mine";
                                  },
                              .final = write("f")}},
                            {"s2", {.run = write("2"), .event = [this] { return heard += "e", true; }}}}};
    EXPECT_EQ(begin(tab), "1");
    EXPECT_EQ(after(2.5f), "tt");
    // 2.5 seconds at 60 frames each.
    EXPECT_EQ(frames, 150);
    heard.clear();
    EXPECT_TRUE(machine.notify({.name = "mine"}));
    EXPECT_EQ(heard, "(f2)") << "the next step begins within the hook and does not hear the same message";
    EXPECT_TRUE(machine.notify({.name = "other"}));
    // The step s2 has an event hook and nothing that ends it, so it would wait on.
    machine.stop();
    EXPECT_FALSE(machine.isRunning());
}

TEST_F(Flow, StoppingAStepSparesTheRoundThatBeginsThen) {
    // Here w2 starts w1 again while the stop of w1 is still under way. A stop that looked the name
    // up once more would end the new w1 too and go round again.
    const Tab tab{.steps = {{"s1", {.run = [](context& c) { c.start("w1"), c.start("t1"); }}},
                            {"w1", {.run = write("w"), .event = g_t::empty_event}},
                            {"w2", {[](context& c) { c.start("w1"); }}},
                            {"t1", {.run = [] {}, .event = [](context& c, const TabMessage&) { return c.stop("w1"), true; }}}}};
    EXPECT_EQ(begin(tab), "w");
    EXPECT_TRUE(machine.notify({.name = "again"}));
    EXPECT_EQ(heard, "ww");
    EXPECT_TRUE(machine.isRunning());
}

TEST_F(Flow, AnErrorIsOfferedToTheCatchHooksAndTheFlowGoesOn) {
    const auto fails = [](context&) { throw std::runtime_error("E"); };
    // Writes who was asked; returning true means the error is dealt with and nobody further out is
    // asked.
    const auto notes = [this](std::string who, bool catches) { return [=, this](const TabException&) { return heard += who, catches; }; };
    const auto steps = [&](bool atStep, bool atTab, bool atCaller) {
        // An error in s1 is offered to the step's own hook, then to the tab's, then to the one the
        // caller has for that name. Wherever it ends up, the failed step counts as ended, so 2 and
        // 3 still follow.
        const Tab inner{.steps = {{"s1", {.run = fails, .catch_ = notes("s", atStep)}}, {"s2", say("2")}},
                        .own = {.catch_ = notes("t", atTab)}};
        return Tab{
            .steps = {{"s1", {[=](context& c) { c.call(inner, "s2"); }}}, {"s2", {.catch_ = notes("c", atCaller)}}, {"s3", say("3")}}};
    };
    EXPECT_EQ(begin(steps(true, false, false)), "s23");
    EXPECT_EQ(begin(steps(false, true, false)), "st23");
    EXPECT_EQ(begin(steps(false, false, true)), "stc23");
    EXPECT_EQ(begin(steps(false, false, false)), "stc!E23") << "reported when nobody catches it";
    // The flow has already ended when the error is thrown, so it isn't reported.
    EXPECT_EQ(begin({.steps = {{"s1", {[&](context& c) { c.stop(), fails(c); }}}}}), "") << "of no interest once it has ended";
    // A catch hook that fails itself has not caught anything: the error is reported once and the
    // chain goes on.
    EXPECT_EQ(begin({.steps = {{"s1", {.run = fails, .catch_ = [&](context& c) { return fails(c), true; }}}, {"s2", say("2")}}}), "!E2");
    EXPECT_EQ(begin({.steps = {{"s1", {[](context& c) { c.throw_(5); }}}, {"s2", say("2")}}}), "2")
        << "what is thrown and not caught is forgotten";
    // A thrown value reaches the catch hook in the field e, unlike an error, which brings a
    // message.
    EXPECT_EQ(begin({.steps = {{"s1", {[](context& c) { c.throw_(5); }}}},
                     .own = {.catch_ = [this](const TabException& thrown) { return heard += thrown.e.json(), true; }}}),
              "5");

    const Tab beats{.steps = {{"s1", {.run = [] {}, .update = fails, .updateInterval = 0.5f}}}};
    begin(beats);
    // The hook is due at 0.5 and 1.0 seconds and fails both times.
    EXPECT_EQ(after(1.2f), "!E!E") << "a failing hook does not end its step";
}

TEST_F(Flow, StepsThatEndAtOnceNeverFillTheStack) {
    int rounds = 0;
    const Tab nothing;
    // Turns false at every multiple of 20000, so each of the three loops runs its full length
    // without a reset and together they count to 60000.
    const auto more = [&] { return ++rounds % 20000 != 0; };
    const struct {
        const char* what;
        Tab tab;
    } cases[] = {
        {"a loop", g_t::tabWhile(more, nothing)},
        {"a loop written by hand", {.steps = {{"s1", {[=](context& c) { c.call(nothing, "s2"); }}}, {"s3", {[=](context& c) {
                                                                                                         if (more()) c.start("s1");
                                                                                                     }}}}}},
        {"a step that starts itself", {.steps = {{"s1", {[=](context& c) {
                                                      if (more()) c.start("s1");
                                                  }}}}}},
        {"one after the other", g_t::seq(std::vector<Tab>(2000, g_t::bind(nothing)))},
    };
    for (const auto& [what, tab] : cases) {
        // The wrapper shows that the end of the long flow also reaches its caller, and within
        // begin. With a nested call for every round the stack would overflow before that.
        begin({.steps = {{"s1", {[=](context& c) { c.call(tab, "s2"); }}}, {"s3", say("done")}}});
        EXPECT_EQ(heard, "done") << what;
        stage.steps();
    }
    EXPECT_EQ(rounds, 60000);
}

TEST_F(Flow, MessagesGoDownToALevelAndEndWhereTheyAreCaptured) {
    const auto hears = [this](std::string who, bool captures = false) -> TabFunction<bool, const TabMessage&> {
        return [=, this] { return heard += who, captures; };
    };
    // The root r has the children a and b, and a has the grandchild g. B is the root's own hook
    // for the name b, not a part of the child.
    const auto family = [&](bool olderCaptures) {
        const Tab older{.steps = {{"s1", {[=](context& c) { c.call({.own = {.event = hears("g")}}, "grandchild"); }}}},
                        .own = {.event = hears("a", olderCaptures)}};
        return Tab{.steps = {{"s1", {[=](context& c) { c.call(older, "a"), c.call({.own = {.event = hears("b")}}, "b"); }}},
                             {"b", {.event = hears("B")}}},
                   .own = {.event = hears("r")}};
    };
    const auto told = [&](int level) { return heard.clear(), machine.notify({.name = "news"}, level), heard; };
    begin(family(false));
    // Each context hears a message before its children, and the older child's whole branch comes
    // before the younger child. The caller's hook B is asked before b itself.
    EXPECT_EQ(told(-1), "ragBb");
    EXPECT_EQ(told(0), "");
    EXPECT_EQ(told(1), "r");
    // The level counts generations from the root: 1 is the root alone, 2 adds its children, and -1
    // sets no limit.
    EXPECT_EQ(told(2), "raBb");
    heard.clear();
    EXPECT_FALSE(machine.getObject("a.grandchild")->upwardNotify({}));
    EXPECT_EQ(heard, "gar");
    begin(family(true));
    // Capturing ends the message altogether: neither the grandchild below nor the sibling b hears
    // it.
    EXPECT_EQ(told(-1), "ra");
    heard.clear();
    EXPECT_TRUE(machine.getObject("a.grandchild")->upwardNotify({}));
    EXPECT_EQ(heard, "ga");
}

TEST_F(Flow, AJoinWaitsForAllItsNames) {
    const Tab tab{.steps = {{"s1", {[this](context& c) {
                                 // The join runs under s2, so its end leads to s3. Its names are a
                                 // and b, ready after 2 seconds; c runs on and is not waited for.
                                 c.join({"a", "b"}, "s2", write("joined "));
                                 c.call(g_t::delay(2), "a"), c.call(g_t::delay(1), "b"), c.call(g_t::delay(3), "c");
                             }}},
                            {"s3", say("3")}}};
    begin(tab);
    EXPECT_EQ(after(1.5f), "");
    EXPECT_EQ(after(1), "joined 3");
    begin(tab);
    machine.getObject("")->abort("a");
    EXPECT_EQ(after(4), "") << "an aborted one has not ended under its name";
    EXPECT_TRUE(machine.isRunning());
}

TEST_F(Flow, AProxyLivesAsLongAsItsHost) {
    const Tab worker{
        .steps = {{"s1", {[](context& c) { c.output(1), c.call(g_t::delay(1), "s2"); }}}, {"s3", {[](context& c) { c.output(2); }}}}};
    // Waits with the given tab and writes its first output.
    const auto follows = [&](const Tab& wait) {
        return Tab{.steps = {{"s1", {[=](context& c) { c.call(wait, "s2", {"got"}); }}},
                             {"s3", {[this](context& c) { heard += c.v["got"].json(); }}}}};
    };
    // Only serves as a root that does not end by itself, so that the calls below can be added from
    // outside.
    begin(g_t::tabError());
    context& root = *machine.getObject("");
    // The proxy is made before the worker exists and simply waits for it to appear.
    root.call(follows(root.tabProxy("worker")), "early");
    root.call(worker, "worker");
    root.call(follows(root.tabProxy("worker")), "late");
    root.call(follows(root.tabWait({"worker"}, "waited")), "waits");
    root.call(follows(root.tabWaitStart("worker", true)), "begin");
    EXPECT_EQ(after(0.5f), "");
    // The wait gives true and both proxies give the worker's last output, 2, not the 1 it put out
    // first. The waiter for a start is still silent.
    EXPECT_EQ(after(0.6f), "true22") << "the newest listener first, then the newest proxy";
    root.call(worker, "worker");
    EXPECT_EQ(heard, "true22null") << "one that had begun before did not count";

    // With true the proxy owns its host, so stopping the proxy stops the worker too.
    root.call(root.tabProxy("worker", true), "owner");
    root.stop("owner");
    EXPECT_FALSE(root.hasSub("worker"));

    const Tab outer{
        .steps = {{"s1", {[=](context& c) { c.call(g_t::delay(1), "s2"); }}}, {"s3", {[=](context& c) { c.call(worker, "inner"); }}}}};
    root.call({.steps = {{"s1", {[&](context& c) { c.call(root.tabProxyByPath("outer.inner"), "s2"); }}}, {"s3", say("gone")}}}, "deep");
    root.call(outer, "outer");
    EXPECT_EQ(after(1.5f), "");
    // The worker begins as outer.inner after one second; the proxy, made when that path led
    // nowhere, has attached itself by now.
    EXPECT_EQ(root.getSub("deep")->getSub<contextProxy>("s2")->getHost(), machine.getObject("outer.inner"));
    EXPECT_EQ(after(1), "gone");
    machine.stop();
    // Ended contexts get one more round of the stage before they are counted; any still alive
    // after that are being held by something.
    stage.steps();
    for (const auto& [kind, count] : engine::countLivingObjects()) EXPECT_FALSE(kind.starts_with("context")) << count << " of " << kind;
}

TEST_F(Flow, RemovingOneListenerLeavesTheOthers) {
    begin(g_t::tabError());
    context& root = *machine.getObject("");
    for (const char* name : {"a", "b", "c"}) {
        // Returning false lets the next listener hear the event as well.
        root.call({.own = {.event = [=, this] { return heard += name, false; }}}, name);
        root.registerLifeTimeListener("child", *root.getSub(name));
        // Registering the same listener twice must not make it hear twice, and one unregistering
        // must remove it completely.
        root.registerLifeTimeListener("child", *root.getSub(name));
    }
    root.unregisterLifeTimeListener("child", *root.getSub("c"));
    root.call(g_t::tabError(), "child");
    EXPECT_EQ(heard, "ba");
    root.stop("b"), root.stop("child");
    // The start of the child was heard by b and a, its end by a alone, because a stopped context
    // is no longer told.
    EXPECT_EQ(heard, "baa");
}

TEST_F(Flow, ADeveloperSeesWhatRuns) {
    // The switch is global, so it is turned off again before the first expectation.
    g_t::debug = true;
    struct Worker : context {
        Worker() : context({.own = {.event = g_t::empty_event}}) {}
    };
    begin({.steps = {{"s1", {[](context& c) { c.call(tabOf<Worker>(), "s2"), c.getSub("s2")->call(g_t::delay(1), "nap"); }}}}});
    const std::string tree = machine.getObject("")->getTreeMsg();
    g_t::debug = false;
    // Each level is indented by one blank more. The text before Worker depends on how the type's
    // name is spelled, so only both ends are compared.
    EXPECT_TRUE(tree.starts_with("\nroot\n s2(") && tree.ends_with("Worker)\n  nap[delay]\n   s1")) << tree;
    EXPECT_EQ(machine.getObject("s2.nap")->_getPath(), "root.s2.nap");
    EXPECT_EQ(machine.getObject("s2.nap")->getObject("^"), machine.getObject("s2"));
    // A path that breaks off midway gives null.
    EXPECT_EQ(machine.getObject("s2.missing.nap"), nullptr);
}
