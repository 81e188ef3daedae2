#include <benchmark/benchmark.h>

#include "app/common/core/settings.h"
#include "app/game/chatView/chatMgr/chatDataMgr.h"
#include "app/game/chatView/chatMgr/chatMgrs.h"
#include "app/game/chatView/chatView.h"
#include "app/testClient.h"
#include "engine/list/virtualList.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"

namespace {
void stepAndWriteChatDown() {
    static engine::Batch batch;
    engine::step();
    engine::writeDown(engine::scene(), engine::frameTarget(), batch);
}

/// Processor time of this thread: what else the machine does is not counted.
double threadSeconds() {
    timespec used;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return double(used.tv_sec) + double(used.tv_nsec) / 1e9;
}

/// The chat's window at the kingdom's page, with 5,000 messages in both languages, of every usual kind.
struct LongChat {
    /// `frame`: what makes each frame until they stand there for the first time.
    explicit LongChat(const std::function<void()>& frame = stepAndWriteChatDown) {
        for (int look = 0; look < 3; ++look) {  // until the city behind it is painted
            client.command("draw");
            engine::finishBackground();
            client.wait(1);
        }
        VeskDConfigSet(Config::chat_castleLv, 10);
        chatDataMgr::Delivery old;
        static_cast<ChatPlace&>(old) = kingdom;
        for (int i = 0; i < 5000; ++i) old.data.push_back(message(i));
        gChatMgrs().getMgr<chatDataMgr>().addChatData(old);
        window->open({});
        window->show();
        stepAndWriteChatDown();                                                          // the window itself: see openChat
        for (int frames = 0; frames < 1800 && list().count() < 4800; ++frames) frame();  // the others are small castles'
    }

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
        record->bottomText = "12-26 20:" + std::to_string(10 + number / 100 % 50);
        record->name = record->nickName = "[OAS] Lord " + std::to_string(number % 60);
        record->playerId = 200001 + number % 60;
        record->imageId = number % 12 + 1;
        record->isVip = number % 3 == 0, record->vipLv = number % 9;
        record->serverMsg = engine::Value{{"msgID", record->chatId}, {"castleLv", 5 + number % 200}, {"nickName", record->nickName}};
        record->direction = number % 5 ? gChatDirection::left : gChatDirection::right;
        if (number % 11 == 0) record->nodeType = gChatNodeType::group_emoticon, record->emoticonId = "103";
        if (number % 17 == 0) record->nodeType = gChatNodeType::group_audio, record->audioLen = number % 60;
        return record;
    }
    void say(int number) {
        chatDataMgr::Delivery news;
        static_cast<ChatPlace&>(news) = kingdom;
        news.data = {message(number)};
        gChatMgrs().getMgr<chatDataMgr>().addChatData(news);
    }

    engine::VirtualList& list() const { return *window->node().find<engine::VirtualList>("Size_scrollView"); }

    const ChatPlace kingdom{gChatChannel::KINGDOM};
    TestClient client;
    engine::Ref<chatView> window = engine::create<chatView>();
};
}  // namespace

/// One step of a hard fling. At most 2 ms.
static void scrollChat(benchmark::State& state) {
    LongChat chat;
    engine::VirtualList& list = chat.list();
    for (auto _ : state) {
        if (list.offset().y <= list.size().h - list.contentSize().h) list.setOffset({0, 0});
        list.setOffset({0, list.offset().y - 45});
        stepAndWriteChatDown();
    }
    state.counters["rows"] = list.count();
}
BENCHMARK(scrollChat)->Unit(benchmark::kMillisecond);

/// The step in which a message comes. At most 2 ms.
static void hearInChat(benchmark::State& state) {
    LongChat chat;
    int number = 5000;
    for (auto _ : state) {
        chat.say(++number);
        stepAndWriteChatDown();
    }
    state.counters["rows"] = chat.list().count();
}
BENCHMARK(hearInChat)->Unit(benchmark::kMillisecond);

/// The window itself, until its messages come. At most 8 ms.
static void openChat(benchmark::State& state) {
    LongChat chat;
    chat.window->closePanel();
    for (auto _ : state) {
        const auto window = engine::create<chatView>();
        window->open({});
        window->show();
        stepAndWriteChatDown();
        state.PauseTiming();
        window->closePanel();
        chat.client.wait(0.1f);
        state.ResumeTiming();
    }
}
BENCHMARK(openChat)->Unit(benchmark::kMillisecond);

/// The longest frame until they stand there, with all that it paints for the first time. At most 8 ms.
static void fillChat(benchmark::State& state) {
    double longest = 0;
    const LongChat chat([&] {
        const double begun = threadSeconds();
        stepAndWriteChatDown();
        longest = std::max(longest, threadSeconds() - begun);
    });
    for (auto _ : state) state.SetIterationTime(longest);
    state.counters["rows"] = chat.list().count();
}
BENCHMARK(fillChat)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
