/*
 * Measures the chat window with a long history: scrolling, hearing new messages, opening, and the
 * slowest frame while the rows are made. LongChat hands the history to the chat's data manager
 * before any window exists; fill() then opens the window and runs frames until the list is full.
 * Messages are computed from their number, so every run shows the same ones.
 */
#include "engine/list/virtualList.h"
#include "engine/time/clock.h"
#include "opening.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/panels/panels.h"

namespace {
constexpr int fullChat = 600;  // rows: what was said before is forgotten
// Only to be called while the chat window is open, since the result of the cast is used without a
// check.
engine::VirtualList& chatLines() { return *dynamic_cast<engine::VirtualList*>(play::find("Size_scrollView")); }

/// The kingdom's page, as full as it gets, in both languages and with every usual kind of message.
struct LongChat {
    // The members below are initialised before this body runs, so message() can already use
    // kingdom.
    LongChat() {
        VeskDConfigSet(Config::chat_castleLv, 0);
        chatDataMgr::Delivery old;
        // Assigns only the part that says where the messages belong; the rest of the delivery
        // stays as it is. message() and say() do the same.
        static_cast<ChatPlace&>(old) = kingdom;
        for (int i = 0; i < 5000; ++i) old.data.push_back(message(i));
        gChatMgrs().getMgr<chatDataMgr>().addChatData(old);
    }
    /// Opens the window and makes such frames until they stand there.
    void fill(const std::function<void()>& frame) {
        client.open("chatView");
        // The limit of 1,800 frames ends the wait if the list never fills. Callers therefore check
        // the rows with expectRows() afterwards.
        for (int frames = 0; frames < 1800 && chatLines().count() < fullChat; ++frames) frame();
    }

    // Number 1234, for example, takes the third line (1234 % 7 is 2), comes from Lord 34 with
    // playerId 200035, and stands on the left as 1234 % 5 isn't 0.
    ChatRecordRef message(int number) const {
        static constexpr const char* lines[] = {"مساء الخير يا جماعة 🌙",
                                                "Good evening everyone!",
                                                "مين عنده قمح زيادة؟ مزارعي فاضية من أمس وما عندي وقت للجمع",
                                                "anyone else stuck at castle 7? I need 40K more wood and the forest near 512:377 is empty",
                                                "مبروك القصر الجديد يا ليلى 🎉",
                                                "تحالف نور يستقبل النشيطين, join us: we hunt at nine",
                                                "lol same here"};
        const auto record = std::make_shared<ChatRecord>();
        static_cast<ChatPlace&>(*record) = kingdom;
        record->chatId = 1'000'000 + number;
        record->content = std::string(lines[number % std::size(lines)]) + " " + std::to_string(number);
        record->text = record->htmlText = record->content;
        // The minute goes up once in a hundred messages and stays between 10 and 59, so it has two
        // digits without padding: 1234 gives 20:22.
        record->bottomText = "12-26 20:" + std::to_string(10 + number / 100 % 50);
        record->name = record->nickName = "[OAS] Lord " + std::to_string(number % 60);
        record->playerId = 200001 + number % 60;
        record->imageId = number % 12 + 1;
        record->isVip = number % 3 == 0, record->vipLv = number % 9;
        record->serverMsg = engine::Value{{"msgID", record->chatId}, {"castleLv", 5 + number % 200}, {"nickName", record->nickName}};
        record->direction = number % 5 ? gChatDirection::left : gChatDirection::right;
        if (number % 11 == 0) record->nodeType = gChatNodeType::group_emoticon, record->emoticonId = "103";
        // Comes after the emoticon, so a number divisible by both 11 and 17, such as 187, ends up
        // as audio.
        if (number % 17 == 0) record->nodeType = gChatNodeType::group_audio, record->audioLen = number % 60;
        return record;
    }
    void say(int number) {
        chatDataMgr::Delivery news;
        static_cast<ChatPlace&>(news) = kingdom;
        news.data = {message(number)};
        gChatMgrs().getMgr<chatDataMgr>().addChatData(news);
    }

    const ChatPlace kingdom{gChatChannel::KINGDOM};
    TestClient client;
};
}  // namespace

/// Back into what was said before. At most 2 ms a frame.
static void scrollChat(benchmark::State& state) {
    LongChat chat;
    chat.fill(writeFrame);
    const auto scroll = [&list = chatLines()] {
        // At the far end the list jumps back to the start before the next step of 45, so the
        // movement never stops. With a height of 800 and a content of 30,000 that happens at
        // -29,200 or below.
        if (list.offset().y <= list.size().h - list.contentSize().h) list.setOffset({0, 0});
        list.setOffset({0, list.offset().y - 45});
    };
    measureMovement(state, chat.client, scroll, scroll);
    expectRows(state, "Size_scrollView", fullChat);
}
BENCHMARK(scrollChat)->Apply(firstMovement);

/// A message comes in every frame. At most 2 ms.
static void hearInChat(benchmark::State& state) {
    LongChat chat;
    chat.fill(writeFrame);
    // The first message said is 5001, beyond the history's last, 4999, so its chatId is a new one.
    const auto hear = [&, number = 5000]() mutable { chat.say(++number); };
    measureMovement(state, chat.client, hear, hear);
    expectRows(state, "Size_scrollView", fullChat);
}
BENCHMARK(hearInChat)->Apply(firstMovement);

/// The window itself, until its messages come. At most 8 ms.
static void openChat(benchmark::State& state) {
    LongChat chat;
    measureOpening(state, chat.client, [] { VeskDOpenPanel("chatView"); });
}
BENCHMARK(openChat)->Apply(firstOpening);

/// The longest frame until they stand there. At most 8 ms.
static void fillChat(benchmark::State& state) {
    LongChat chat;
    lookAround(chat.client);
    double longest = 0;
    // fill() does the work here, with a frame that also times itself.
    chat.fill([&] {
        const double begun = engine::steadySeconds();
        writeFrame();
        longest = std::max(longest, engine::steadySeconds() - begun);
    });
    // Nothing is measured in this loop: it only reports, in seconds, the longest frame found
    // above.
    for (auto _ : state) state.SetIterationTime(longest);
    expectRows(state, "Size_scrollView", fullChat);
}
BENCHMARK(fillChat)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
