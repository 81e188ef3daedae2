#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/gameMessageManager.h"
#include "base/records/platform.h"
#include "engine/net/net.h"
#include "screens/chat/rows/chatBubbleNode.h"
#include "screens/chat/rows/chatGroupRedPacketNode.h"
#include "screens/chat/rows/chatHeadNode.h"
#include "screens/chat/rows/chatMeasures.h"
#include "screens/chat/rows/chatNameNode.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "state/chat/chatSkinRead.h"

using engine::Size, engine::Vec2;

namespace {
ChatRecordRef words(std::string content, int direction = gChatDirection::left) {
    const auto record = std::make_shared<ChatRecord>();
    record->chatChannel = gChatChannel::KINGDOM;
    record->content = content;
    record->text = record->htmlText = content;
    record->bottomText = "12-26 20:15";
    record->name = record->nickName = "Sami";
    record->playerId = 200001;
    record->imageId = 3;
    record->direction = direction;
    return record;
}
engine::Ref<chatBaseNode> draw(const ChatRecordRef& record) {
    const auto row = chatNodeFactory::createNode(record->nodeType);
    row->init(record);
    engine::scene().add(row);
    return row;
}
float right(const engine::Node& node) { return node.position().x + node.size().w; }
}  // namespace

TEST(ChatRows, BubblesHoldWhatStandsInThem) {
    const TestClient client;
    const auto record = words("");
    const auto& skin = chatBubbleNode::chooseSkin(record);
    const auto& [margin, padding, bottom] = std::tie(skin.margin, skin.padding, skin.bottompadding);
    const Size line{90, 20};

    const ChatBubblePlan small = chatBubbleNode::measureSize(record, {.contentSize = {30, 20}, .bottomSize = line});
    EXPECT_EQ(small.background, (Size{220, 112})) << "none is smaller";
    EXPECT_FLOAT_EQ(small.contentPos.y + 20, small.size.h - margin.top - padding.top) << "its content stands at the top";
    EXPECT_FLOAT_EQ(small.bottomPos.y, margin.bottom + bottom.bottom) << "its time at the bottom";

    const ChatBubblePlan wide =
        chatBubbleNode::measureSize(record, {.contentSize = {30, 20}, .bottomSize = line, .bottomTipSize = Size{200, 20}});
    EXPECT_FLOAT_EQ(wide.background.w, bottom.left + 90 + 10 + 200 + bottom.right) << "the lower line may be the widest";

    record->direction = gChatDirection::right;
    const ChatBubblePlan mirrored =
        chatBubbleNode::measureSize(record, {.contentSize = {300, 20}, .contentAlign = gChatContentAlign::left});
    record->direction = gChatDirection::left;
    const ChatBubblePlan plain = chatBubbleNode::measureSize(record, {.contentSize = {300, 20}, .contentAlign = gChatContentAlign::right});
    EXPECT_FLOAT_EQ(plain.contentPos.x, plain.size.w - mirrored.contentPos.x - 300);
}

TEST(ChatRows, MeasureWithoutANodeWhatTheNodeThenIs) {
    const TestClient client;
    std::vector<ChatRecordRef> rows{words("Hi"), words("مرحبا بالجميع، من يذهب معي إلى البوابة القديمة هذا المساء؟ we leave at nine"),
                                    words("")};
    const auto add = [&](int nodeType, auto change) {
        rows.push_back(words("Quick, open it!", gChatDirection::right));
        rows.back()->nodeType = nodeType;
        change(*rows.back());
    };
    add(gChatNodeType::group_emoticon, [](ChatRecord& row) { row.emoticonId = "103"; });
    add(gChatNodeType::group_audio, [](ChatRecord& row) { row.audioLen = 45; });
    add(gChatNodeType::group_red_packet, [](ChatRecord& row) { row.redPacketInfo.emplace(); });
    add(gChatNodeType::group_text, [](ChatRecord& row) { row.headWearId = gHeadWearId::HEAD_ID_KING, row.isVip = true, row.vipLv = 7; });
    add(gChatNodeType::systip, [](ChatRecord& row) { row.content = std::string(90, 'w') + " joined"; });
    add(gChatNodeType::date, [](ChatRecord& row) { row.content = "2026-12-26"; });
    for (const ChatRecordRef& record : rows) {
        SCOPED_TRACE(record->nodeType);
        const Size measured = chatNodeFactory::getClass(record->nodeType).measureSize(record);
        const Size drawn = draw(record)->size();
        EXPECT_NEAR(measured.w, drawn.w, 0.5f);
        EXPECT_NEAR(measured.h, drawn.h, 0.5f);
    }
}

TEST(ChatRows, PortraitsStandAtTheOuterEdge) {
    const TestClient client;
    for (const int direction : {gChatDirection::left, gChatDirection::right}) {
        const auto row = draw(words("Good evening", direction));
        const engine::Node &head = *row->find("chatHeadNode"), &name = *row->find("nameNode"), &content = *row->find("contentNode"),
                           &status = *row->find("statusNode");
        const bool isRight = direction == gChatDirection::right;
        EXPECT_FLOAT_EQ(isRight ? right(head) : head.position().x, isRight ? row->size().w : 0);
        EXPECT_FLOAT_EQ(isRight ? right(name) : name.position().x, isRight ? head.position().x : right(head));
        EXPECT_FLOAT_EQ(isRight ? right(content) : content.position().x, isRight ? head.position().x : right(head));
        EXPECT_FLOAT_EQ(isRight ? right(status) : status.position().x, isRight ? content.position().x : right(content));
        EXPECT_FLOAT_EQ(name.position().y + name.size().h, row->size().h - 20);
    }
}

TEST(ChatRows, APortraitStandsByItselfToo) {
    TestClient client;
    client.wait(1);
    const auto player = words(""), robot = words("");
    robot->preview = std::make_shared<ChatPreview>(ChatPreview{.isRobot = true});
    chatHeadNode& head = engine::scene().add(engine::create<chatHeadNode>(), 99);
    head.setPosition({200, 300});
    std::vector<Uid> asked;
    VeskDAddMessage<MESSAGE_CHAT_REQUEST_LORD_INFO>(&head, [&](auto& wish) { asked.push_back(wish.playerID); });
    for (const ChatRecordRef& record : {robot, player}) {
        head.init(record);
        client.command("tap 266 366");
        client.wait(0.4f);
    }
    EXPECT_EQ(asked, std::vector{player->playerId}) << "a robot has no profile";
    while (!client.panels().empty()) {
        client.command("back");
        client.wait(0.5f);
    }
    head.imgPlayer().setScale(1.1f);
    client.command("drag 266 366 266 700");
    EXPECT_EQ(head.imgPlayer().scale(), Vec2(1)) << "a touch that came to nothing";
    head.remove();
}

TEST(ChatRows, AWornThingMakesRoomAboveItsRow) {
    const TestClient client;
    const auto plain = words("Hail"), royal = words("Hail");
    royal->headWearId = gHeadWearId::HEAD_ID_KING;
    const auto* crown = chatSkinRead::getHeadWearCfg(gHeadWearId::HEAD_ID_KING);
    ASSERT_TRUE(crown);
    const float above = crown->scale * crown->imgHeight / 2 + crown->offset.y;
    EXPECT_GT(above, 0);
    EXPECT_FLOAT_EQ(draw(royal)->size().h, draw(plain)->size().h + above);
    royal->allianceFlag = 3;
    EXPECT_FLOAT_EQ(chatHeadNode::measureSize(royal).h, 132) << "a flag wears nothing";
}

TEST(ChatRows, NamesBeginWhereTheLanguageDoes) {
    for (const char* language : {"en", "ar"}) {
        SCOPED_TRACE(language);
        const TestClient client(language);
        const auto record = words("");
        record->isGM = record->isVip = true;
        record->vipLv = 3;
        record->kid = 12;
        chatNameNode& line = engine::scene().add(engine::create<chatNameNode>());
        line.init(record);
        const engine::Text* name = nullptr;
        for (const auto& part : line.children())
            if (auto* text = dynamic_cast<engine::Text*>(part.get())) name = text;
        ASSERT_TRUE(name);
        EXPECT_EQ(name->text(), "Sami#12") << "he comes from another kingdom";
        const bool isFirst = name->position().x < 1;
        EXPECT_EQ(isFirst, std::string_view(language) == "ar");
    }
}

TEST(ChatRows, ABadgeIsOnlyUsedAgainForItsLevel) {
    const TestClient client;
    chatNodeCacheMgr spare;
    const auto record = words("");
    record->isVip = true;
    const auto badgeOf = [&](int level) {
        record->vipLv = level;
        const auto badge = chatNodeFactory::getNode(gChatNodeType::vip, &spare, level);
        badge.node->init(record);
        return badge;
    };
    const auto five = badgeOf(5);
    EXPECT_TRUE(five.isNew);
    spare.add(five.node, gChatNodeType::vip, 5);
    spare.add(five.node, gChatNodeType::vip, 5);
    EXPECT_TRUE(badgeOf(6).isNew);
    EXPECT_EQ(badgeOf(5).node, five.node);
    EXPECT_TRUE(badgeOf(5).isNew) << "it was kept once";
}

TEST(ChatRows, AMissingBubbleIsStoodInForUntilItHasCome) {
    TestClient client;
    client.wait(1);
    const auto* oasis = chatSkinRead::getBubbleCfg(chatSkinRead::getBubbleIDByCid(9005106));
    ASSERT_TRUE(oasis && !oasis->isLocal());
    engine::setPackMissing(oasis->rightbg);
    const auto record = words("By the water");
    record->bubbleId = record->oriBubbleId = oasis->id;
    const auto row = draw(record);
    EXPECT_EQ(record->showBubbleId, gBubbleId::BUBBLE_ID_OTHER);
    engine::setPackMissing(oasis->rightbg, false);
    VeskDSendMessage(MESSAGE_FILE_DOWNLOAD_SUCCESS{oasis->rightbg});
    EXPECT_TRUE(record->markDirty) << "its list draws it anew";
    record->itemNode->reInit(true);
    EXPECT_EQ(record->showBubbleId, oasis->id);
}
