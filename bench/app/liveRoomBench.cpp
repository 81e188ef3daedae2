#include <benchmark/benchmark.h>

#include <ctime>

#include "app/common/helpers/panels.h"
#include "app/game/chatView/chatMgr/chatDataMgr.h"
#include "app/game/chatView/chatMgr/chatMgrs.h"
#include "app/game/chatView/djView/djRankView.h"
#include "app/play.h"
#include "app/testClient.h"
#include "engine/list/virtualList.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"
#include "state/chat/djCtrl.h"

namespace {
/// Processor time of this thread, in seconds: other programs don't count.
double ownTime() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
}
void stepLiveRoom() {
    static engine::Batch batch;
    engine::step();
    engine::writeDown(engine::scene(), engine::frameTarget(), batch);
}

/// A line as the server delivers it; or a gift, which also changes the anchor's points.
void hearLine(int number, bool isGift) {
    static constexpr const char* words[] = {"مساء الخير يا جماعة 🌙", "Play the caravan song, please",
                                            "Your talk about defence saved my castle, and those of my whole alliance"};
    engine::Value line{{"uid", 200001 + number % 60},    {"nickName", "Lord " + std::to_string(number % 60)},
                       {"allianceAbbr", "OAS"},          {"kid", 1 + number % 3},
                       {"castlelv", 5 + number % 60},    {"messageType", isGift ? 34 : 33},
                       {"chatIndex", 1'000'000 + number}};
    if (isGift) line.set("itemID", 848102), line.set("count", 1);
    else line.set("text", words[number % std::size(words)]);
    MESSAGE_CHAT_SERVER_NEW_MESSAGE news;
    news.chatChannel = gChatChannel::DJ;
    news.key = isGift ? "2" : "1";
    news.data = {std::move(line)};
    VeskDSendMessage(std::move(news));
    if (isGift) VeskDSendMessage(MESSAGE_CHAT_DJ_INFO_UPDATE{});
}
}  // namespace

/// The longest frame of a minute in a room of 2,000 lines that gets 20 lines and 5 gifts a second, and trims them. At most 2 ms. Of three
/// equal minutes each frame counts at its best: what else the machine does hits other ones.
static void hearLiveRoom(benchmark::State& state) {
    constexpr int lines = 2000, minutes = 3, framesForALine = 3, framesForAGift = 12;
    TestClient client;
    client.command("draw");
    client.command("cheat onAir 5");
    client.open("chatView", {{"chatChannel", gChatChannel::DJ}});
    client.wait(1);
    auto& list = *play::find("djScrollView")->find<engine::VirtualList>("Size_scrollView");
    const auto& said = gChatMgrs().getMgr<chatDataMgr>().getData({gChatChannel::DJ, gChatSet::TOTAL, "1"});
    int number = 0;
    for (auto _ : state) {
        std::vector<double> frames(3600, 1);
        for (int minute = 0; minute < minutes; ++minute) {
            while (std::ssize(said) < lines) {
                list.setOffset({0, -20000});  // whoever reads far above keeps them all
                hearLine(++number, false);
                if (number % 20 == 0) stepLiveRoom();
            }
            client.wait(1);
            for (size_t frame = 0; frame < frames.size(); ++frame) {
                const double begun = ownTime();
                if (frame % framesForALine == 0) hearLine(++number, false);
                if (frame % framesForAGift == 0) hearLine(++number, true);
                stepLiveRoom();
                frames[frame] = std::min(frames[frame], ownTime() - begun);
            }
        }
        state.SetIterationTime(std::ranges::max(frames));
    }
}
BENCHMARK(hearLiveRoom)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

/// An anchor's ranking of 100, from the tap until it stands there. At most 8 ms.
static void openLiveRanks(benchmark::State& state) {
    TestClient client;
    client.command("draw");
    client.wait(1);
    const Uid anchor = VeskDGetCtrl<djCtrl>().getDJTimeList().front().uid;
    for (auto _ : state) {
        const auto ranks = engine::create<djRankView>();
        ranks->initData(anchor);
        ranks->show();
        stepLiveRoom();
        stepLiveRoom();
        state.PauseTiming();
        ranks->closePanel();
        client.wait(0.1f);
        state.ResumeTiming();
    }
}
BENCHMARK(openLiveRanks)->Unit(benchmark::kMillisecond);
