/*
 * Pins down how the message bus behaves when handlers change it while a message is being
 * delivered. Each test subscribes targets named by letters, posts, and compares the string of
 * letters heard with the expected order. Further tests cover the log entry for a replaced handler,
 * changes made to a message on its way, the queries about subscribers, and access by message name.
 * The bus is shared by the whole program, so the fixture empties it before and after each test.
 */
#include "base/gameMessageManager.h"

#include <gtest/gtest.h>

#include "base/records/scenes.h"
#include "engine/dev/log.h"

namespace {
using News = MESSAGE_MAINSCEN_NEWDAY;

/// Targets are letters; what they heard is written down in order.
class Bus : public testing::Test {
protected:
    Bus() { VesDRemoveAllMessage(); }
    // Handlers hold a pointer to this fixture, so none may stay subscribed once it is gone.
    ~Bus() override { VesDRemoveAllMessage(); }
    static engine::OwnerId target(char who) { return engine::ownerKey(std::string("bus ") + who); }
    /// It writes `as`, and the first time also does what is planned for that letter.
    void add(char who, char as) {
        VeskDAddMessage<News>(target(who), [this, as](auto&) {
            heard += as;
            // The plan is taken out before it runs. Otherwise the case that posts from inside a
            // handler would start its own plan again without end.
            if (const auto plan = std::exchange(plans[as], nullptr)) plan();
        });
    }
    void drop(char who) { VeskDRemoveMessageByTarget(target(who)); }
    std::string post() {
        // Only the outer post clears what was heard. Plans therefore send with VeskDSendMessage,
        // since calling post() would wipe the letters before them.
        heard.clear();
        VeskDSendMessage(News{});
        return heard;
    }
    std::string heard;
    std::map<char, std::function<void()>> plans;
};
}  // namespace

TEST_F(Bus, HandlersThatChangeItAreCalledInTheStatedOrder) {
    const struct {
        const char* what;
        char when;
        std::function<void()> plan;
        // `now` is what is heard in the post during which the plan runs, `next` in the one after
        // it. A small letter marks a replacement handler: when P replaces itself, the running post
        // stops after "P", and the next gives "QRp" because the replacement went to the end. In
        // the case of the inner post, P and Q are heard, then the full "PQR", then the outer R,
        // which makes "PQPQRR".
        const char *now, *next;
    } cases[] = {
        {"nothing", 'P', [] {}, "PQR", "PQR"},
        {"one is removed before its turn", 'P', [&] { drop('Q'); }, "PR", "PR"},
        {"one removes itself", 'Q', [&] { drop('Q'); }, "PQR", "PR"},
        {"one removes itself and the next", 'P', [&] { drop('P'), drop('Q'); }, "PR", "R"},
        {"a newcomer is called last", 'P', [&] { add('S', 'S'); }, "PQRS", "PQRS"},
        {"a newcomer after the newest has gone waits for the next post", 'R', [&] { drop('R'), add('S', 'S'); }, "PQR", "PQS"},
        {"who replaces its own handler ends the post", 'P', [&] { add('P', 'p'); }, "P", "QRp"},
        {"unless it is the newest anyway", 'R', [&] { add('R', 'r'); }, "PQR", "PQr"},
        {"another one is moved to the end", 'P', [&] { add('Q', 'q'); }, "PRq", "PRq"},
        {"also when it had its turn", 'Q', [&] { add('P', 'p'); }, "PQRp", "QRp"},
        {"the newest only gets its new handler", 'P', [&] { add('R', 'r'); }, "PQr", "PQr"},
        {"removed and added again: called again", 'Q', [&] { drop('Q'), add('Q', 'q'); }, "PQRq", "PRq"},
        {"but not when it was the newest", 'R', [&] { drop('R'), add('R', 'r'); }, "PQR", "PQr"},
        {"a post inside is delivered first", 'Q', [&] { VeskDSendMessage(News{}); }, "PQPQRR", "PQR"},
        {"a wipe ends nothing that runs", 'P', [&] { VesDRemoveAllMessage(), drop('Q'), add('S', 'S'); }, "PQR", "S"},
    };
    for (const auto& [what, when, plan, now, next] : cases) {
        SCOPED_TRACE(what);
        // The fixture is built once for the whole table, so each case has to clear away the
        // subscribers of the previous one.
        VesDRemoveAllMessage();
        for (const char who : {'P', 'Q', 'R'}) add(who, who);
        plans = {{when, plan}};
        EXPECT_EQ(post(), now);
        plans.clear();
        EXPECT_EQ(post(), next);
    }
}

TEST_F(Bus, TellsOfAHandlerThatSilencesAnother) {
    engine::forgetLog();
    add('P', 'P');
    drop('P');
    add('P', 'P');
    add('Q', 'Q');
    EXPECT_TRUE(engine::recentLog().empty());
    // Only this call is logged: P still has a handler. Subscribing again after a drop, or for
    // another target, left the log empty above.
    add('P', 'p');
    ASSERT_EQ(engine::recentLog().size(), 1u);
    EXPECT_NE(engine::recentLog().front().find("MESSAGE_MAINSCEN_NEWDAY"), std::string::npos) << engine::recentLog().front();
}

TEST_F(Bus, AllSeeOneMessageAndWhatOthersChangedInIt) {
    std::string seen;
    // P has to subscribe first, as Q sees the change only when its turn comes later. P takes the
    // message by plain reference in order to change it.
    VeskDAddMessage<MESSAGE_MAINSCEN_MESSAGEINFO>(target('P'), [](auto& message) { message.content += " changed"; });
    VeskDAddMessage<MESSAGE_MAINSCEN_MESSAGEINFO>(target('Q'), [&](const auto& message) { seen = message.content; });
    VeskDSendMessage(MESSAGE_MAINSCEN_MESSAGEINFO{"news"});
    EXPECT_EQ(seen, "news changed");
}

TEST_F(Bus, KnowsWhoSubscribes) {
    add('P', 'P');
    EXPECT_TRUE(VesDIsMessageAddByTarget<News>(target('P')) && VesDHasMessageByTarget(target('P')) && VesDIsMessageAdd<News>());
    VeskDRemoveMessageFromTargetByName<News>(target('P'));
    EXPECT_FALSE(VesDIsMessageAddByTarget<News>(target('P')));
    EXPECT_FALSE(VesDIsMessageAdd<News>());
    EXPECT_TRUE(VesDHasMessageByTarget(target('P'))) << "it is known until it leaves";
    drop('P');
    EXPECT_FALSE(VesDHasMessageByTarget(target('P')));
}

TEST_F(Bus, ToolsKnowOnlyNames) {
    add('P', 'P');
    messageBus::subscribe(target('Q'), "MESSAGE_MAINSCEN_NEWDAY", [&] { heard += 'Q'; });
    // A name that the bus does not know leaves no subscription behind, and posting it reaches
    // nobody. With a known name, the post also reaches P, which subscribed by type.
    messageBus::subscribe(target('R'), "MESSAGE_NOBODY_KNOWS", [&] { heard += 'R'; });
    messageBus::post("MESSAGE_MAINSCEN_NEWDAY");
    messageBus::post("MESSAGE_NOBODY_KNOWS");
    EXPECT_EQ(heard, "PQ");
    EXPECT_FALSE(VesDHasMessageByTarget(target('R')));
}
