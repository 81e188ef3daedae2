#include "engine/list/virtualList.h"
#include "opening.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/panels/panels.h"

namespace {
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
                if (number % 20 == 0) writeFrame();
            }
            client.wait(1);
            for (size_t frame = 0; frame < frames.size(); ++frame) {
                const double begun = threadSeconds();
                if (frame % framesForALine == 0) hearLine(++number, false);
                if (frame % framesForAGift == 0) hearLine(++number, true);
                writeFrame();
                frames[frame] = std::min(frames[frame], threadSeconds() - begun);
            }
        }
        state.SetIterationTime(std::ranges::max(frames));
    }
}
BENCHMARK(hearLiveRoom)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

/// An anchor's ranking of 100, two steps after the tap. At most 8 ms.
static void openLiveRanks(benchmark::State& state) {
    TestClient client;
    measureOpening(
        state, client, [] { VeskDOpenPanel("djRankView"); }, 2);
    expectRows(state, "Top_Size_ScrollView_rank", 100);
}
BENCHMARK(openLiveRanks)->Apply(firstOpening);
