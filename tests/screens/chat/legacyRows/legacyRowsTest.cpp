#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/wholeDefineItem.h"
#include "screens/chat/legacyRows/chatItemView.h"
#include "screens/chat/legacyRows/playerChatContent.h"
#include "screens/chat/legacyRows/sharedThing.h"
#include "ui/chat/chatAudioMgr.h"
#include "ui/chat/chatMgrs.h"

using namespace gChatDataType;

namespace {
ChatRecordRef spoken(std::string words, int align = 0) {
    const auto record = std::make_shared<ChatRecord>();
    record->chatChannel = gChatChannel::KINGDOM;
    record->content = std::move(words);
    record->time = "12-26 20:15";
    record->name = record->nickName = "Sami";
    record->playerId = 200001;
    record->align = align;
    return record;
}
ChatRecordRef clip(int seconds) {
    const auto record = spoken(std::to_string(seconds) + "''");
    record->dataType = dataType_audio;
    record->audioLen = seconds;
    return record;
}
ChatRecordRef royal(bool ChatRecord::*title) {
    const auto record = spoken("Hello");
    (*record).*title = true;
    return record;
}
const playerChatContent& bubbleIn(const chatItemView& row) {
    for (const auto& box : row.children())
        for (const auto& part : box->children())
            if (const auto* bubble = dynamic_cast<const playerChatContent*>(part.get()); bubble && box->visible()) return *bubble;
    throw std::runtime_error("no bubble is shown");
}
}  // namespace

TEST(LegacyRows, BubblesAreAsWideAsTheirWordsNeedInBothDirections) {
    const std::string longWords(300, 'w');
    struct Case {
        const char* name;
        ChatRecordRef record;
        float width;
    };
    for (const char* language : {"en", "ar"}) {
        const TestClient client(language);
        const auto row = engine::create<chatItemView>();
        for (const Case& each : {Case{"short", spoken("Hi"), 170}, Case{"long", spoken(longWords), 420}, Case{"empty", spoken(""), 420},
                                 Case{"no clip", clip(0), 170}, Case{"half a clip", clip(30), 297}, Case{"a whole clip", clip(59), 420}}) {
            row->initWithData(each.record);
            EXPECT_FLOAT_EQ(bubbleIn(*row).size().w, each.width) << each.name << " in " << language;
        }
        row->forget();
    }
}

/// Nothing of what a row showed before is left in it.
TEST(LegacyRows, ARowServesOneRecordAfterAnother) {
    const TestClient client;
    const auto row = engine::create<chatItemView>();
    const float plain = row->measure(spoken("Hello")).h;
    EXPECT_GE(row->measure(royal(&ChatRecord::isKing)).h, 50 + 35 + 75) << "room for his cap, the lowest of a king's bubbles";
    EXPECT_GE(row->measure(royal(&ChatRecord::isLegendKing)).h, 50 + 35 + 110);

    const auto packet = spoken("100 x 10");
    packet->dataType = dataType_red_packet;
    packet->redPacketInfo = RedPacket{.getStatus = gUserRedEnvelopesStatus::ALREADY_GET};
    row->initWithData(packet);
    EXPECT_FLOAT_EQ(bubbleIn(*row).opacity(), 155);

    const auto day = spoken("2026-12-26");
    day->dataType = dataType_date;
    row->initWithData(day);
    EXPECT_EQ(row->size(), (engine::Size{600, 90}));
    EXPECT_EQ(row->getLabelSize(), engine::Size());

    row->initWithData(spoken("Hello"));
    EXPECT_FLOAT_EQ(row->size().h, plain);
    EXPECT_FLOAT_EQ(bubbleIn(*row).opacity(), 255);
    const engine::Size label = row->getLabelSize();
    row->initWithData(spoken("Hello"), label);
    EXPECT_FLOAT_EQ(row->size().h, plain) << "measured before";
    row->forget();
}

TEST(LegacyRows, AShareWithoutWhatItIsAboutLeadsNowhere) {
    const TestClient client;
    const auto row = engine::create<chatItemView>();
    const auto share = [&](int64_t dataType, engine::Value data) {
        const auto record = spoken("Look:");
        record->isSysMsg = true;
        record->dataType = dataType;
        record->customData = std::move(data);
        row->initWithData(record);
        return bubbleIn(*row).find("btnTouch")->visible();
    };
    EXPECT_TRUE(share(dataType_equip_create, {{"eid", 6000101}, {"qly", 3}}));
    EXPECT_FALSE(share(dataType_equip_share, engine::Value{}));
    EXPECT_FALSE(share(dataType_hero_share, {{"values", engine::Value{{"level", 3}}}}));
    EXPECT_TRUE(share(dataType_hero_share, {{"values", engine::Value{{"heroID", 1701}}}}));
    row->forget();
}

TEST(LegacyRows, ACallToATreasuresRallyIsAnsweredAsAnyRallyIs) {
    TestClient client;
    const auto call = spoken("Build with us!");
    call->dataType = dataType_ancient_treasure_rally;
    call->customData = {{"queueId", 3}};  // nobody knows it any more
    SharedThing::open(*call);
    EXPECT_EQ(client.text("commonPromptTip"), "This rally is over.");
}

TEST(LegacyRows, AClipAskedForAgainNoLongerWarns) {
    const TestClient client;
    const auto row = engine::create<chatItemView>();
    const auto lost = clip(3);
    lost->audioId = "gone";
    lost->netStatus = gChatNetStatus::warn_downloading;
    row->initWithData(lost);
    const engine::Node* warning = row->find("Button_status");
    ASSERT_TRUE(warning && warning->visible());
    gChatMgrs().getMgr<chatAudioMgr>().download(lost);
    EXPECT_FALSE(warning->visible());
    row->forget();
}
