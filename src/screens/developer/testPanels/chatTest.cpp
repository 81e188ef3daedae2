/*
 * Tries out the chat's rows and a turning page with made-up data. Most tests build records, partly
 * at random, and hand them to pile(), which makes a node for each and stacks them in a new scroll
 * view. The page tests share createPage(), and a slider drives the pages kept in nodeGrid_ and
 * nodeGrid2_. The parser test writes to the log alone. The constructor opens with the page that
 * the slider turns.
 */
#include "screens/developer/testPanels/chatTest.h"

#include <fmt/format.h>

#include "base/chance.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/textParserDef.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/dev/log.h"
#include "engine/list/scrollView.h"
#include "engine/mesh/turningPage.h"
#include "engine/render/render.h"
#include "screens/chat/rows/chatAudioNode.h"
#include "screens/chat/rows/chatDateNode.h"
#include "screens/chat/rows/chatEmoticonNode.h"
#include "screens/chat/rows/chatHeadNode.h"
#include "screens/chat/rows/chatNameNode.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "screens/chat/rows/chatRedPacketNode.h"
#include "screens/chat/rows/chatStatusNode.h"
#include "screens/chat/rows/chatSysTipNode.h"
#include "screens/chat/rows/chatTextNode.h"
#include "screens/developer/testPanels/panelTest.h"
#include "screens/developer/testPanels/richSamples.h"
#include "state/chat/chatSkinRead.h"
#include "state/descriptions/textParser.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/parser/chatTexts.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonSlider.h"

using engine::create, engine::Size, engine::TurningPage, engine::Vec2;

REGISTER_VIEW(chatTest)

static const PanelTest chatTests[] = {{"testPageTurn3D", &chatTest::testPageTurn3D},
                                      {"testPageTurn3DBack", &chatTest::testPageTurn3DBack},
                                      {"testPageTurn3DAnimation", &chatTest::testPageTurn3DAnimation},
                                      {"testAllBubbles", &chatTest::testAllBubbles},
                                      {"testAllTextNodes", &chatTest::testAllTextNodes},
                                      {"testAllChatNodes", &chatTest::testAllChatNodes},
                                      {"testAudioNodes", &chatTest::testAudioNodes},
                                      {"testAllRedPacketNodes", &chatTest::testAllRedPacketNodes},
                                      {"testHeadNodes", &chatTest::testHeadNodes},
                                      {"testNameNodes", &chatTest::testNameNodes},
                                      {"testGroupNodes", &chatTest::testGroupNodes},
                                      {"testAllGroupBubbles", &chatTest::testAllGroupBubbles},
                                      {"testDateAndSysTip", &chatTest::testDateAndSysTip},
                                      {"testParser", &chatTest::testParser}};

// Lists are added at order 1, so the signs of showStates() lie above them, and the page with its
// slider above both.
static constexpr int overPage = 35, overLists = 10;
static constexpr Size listSize{640, 800};

chatTest::chatTest(engine::Body body) : commonTestView(std::move(body)) {
    useChatGround();
    testPageTurn3D();
}

// --- The page

void chatTest::testPageTurn3D() {
    nodeGrid_ = &createPage("bg_activity_03.png");
    createCaption(*nodeGrid_, true);
    outlinePage(*nodeGrid_);
    dtPage_ = 0;
    // nodeGrid_ must be set by now, because the slider's callback uses it unchecked. The back page
    // follows later, so the callback tests that one.
    createSlider();
    testPageTurn3DBack();
}

void chatTest::testPageTurn3DBack() {
    // The slider reads this pointer at each move, so after another call it turns the newest back
    // page.
    nodeGrid2_ = &createPage("bg_activity_06.png");
    nodeGrid2_->setSide(TurningPage::Side::Back);
}

void chatTest::testPageTurn3DAnimation() {
    TurningPage& page = createPage("bg_activity_03.png");
    createCaption(page, false);
    outlinePage(page);
    // The page turns by itself in six seconds and isn't kept in nodeGrid_, so the slider leaves it
    // alone. The action runs on the page that it refers to and so doesn't outlive it.
    page.run(engine::tween(6, 0, 1, [&page](float turned) { page.setProgress(turned); }));
}

TurningPage& chatTest::createPage(std::string_view picture) {
    constexpr float roomAbove = 200;  // for the caption
    TurningPage& page = node().add(create<TurningPage>(), overPage);
    page.name = "bg_activity";
    page.setPosition({320, 480});
    engine::Sprite& sprite = page.content().add(create<engine::Sprite>(picture));
    sprite.setAnchor({0, 0});
    sprite.setScale(0.5f);
    // The box is read after anchor and scale are set, since the grid has to fit the picture as it
    // is shown.
    const engine::Rect shown = sprite.box();
    // The grid reaches beyond the picture so that the caption bends with the page: a shown picture
    // of 300 by 200 gets a grid of 300 by 400.
    page.setGrid({shown.x, shown.y, shown.w, shown.h + roomAbove}, 10, 10);
    page.setShape({0.5f, 0.5f});
    page.setProgress(0.1f);
    return page;
}

void chatTest::createCaption(TurningPage& page, bool swings) {
    constexpr float frame = 1 / 60.f;
    engine::Text& caption = page.content().add(create<engine::Text>(), 1);
    caption.setStyle({.size = 18, .align = engine::Align::Centre, .outline = 1.5f});
    caption.setText(i18n("common_text_2731"));
    caption.setAnchor({0.5f, 0.5f});
    // The first child is the picture that createPage() added, so the caption stands at the middle
    // of its width. outlinePage() relies on the same order.
    caption.setPosition({page.content().children().front()->box().w / 2, 150});
    if (!swings) return;
    // One round takes 120 frames, or two seconds: 35 to swing out to 36.5 degrees, 5 to snap back
    // and 80 at rest.
    caption.run(engine::forever(
        engine::sequence({engine::rotateTo(35 * frame, 36.5f), engine::rotateTo(5 * frame, 0), engine::delay(80 * frame)})));
}

/// Where the picture lies while the page is flat.
void chatTest::outlinePage(const TurningPage& page) {
    constexpr engine::Colour yellow{255, 255, 0};
    engine::Shapes& outline = node().add(create<engine::Shapes>(), 2);
    outline.name = "debugNode";
    const auto [x, y, w, h] = page.content().children().front()->box();
    const Vec2 corners[] = {{x, y}, {x, y + h}, {x + w, y + h}, {x + w, y}};
    // The corners are in the page's space, so its position is added to bring them into this
    // view's. The remainder joins the last corner to the first.
    for (int i = 0; i < 4; ++i) outline.line(page.position() + corners[i], page.position() + corners[(i + 1) % 4], 1, yellow);
}

void chatTest::createSlider() {
    // The slider runs from 1 to 255, and the callback maps this to 0 to 1: 1 gives 0, 128 gives
    // 0.5 and 255 gives 1.
    constexpr int steps = 254;
    const auto slider = create<commonSlider>("cityBuildSliderChange");
    slider->initData({.maxValue = 1 + steps, .minValue = 1, .curValue = 1, .openEditBox = true});
    slider->setSliderCallBack([this](int64_t value) {
        dtPage_ = float(value - 1) / steps;
        nodeGrid_->setProgress(dtPage_);
        if (nodeGrid2_) nodeGrid2_->setProgress(dtPage_);
    });
    slider->node().setPosition({50, 150});
    node().add(slider, overPage);
}

// --- Made-up records

namespace {
int64_t among(int64_t least, int64_t most) { return VeskDGetRandNum(1, least, most).front(); }
bool oneInTwo() { return among(1, 100) > 50; }
// Works for the values 0 and 1 alone: 0 becomes 1, and 1 becomes 0.
int otherSide(int direction) { return (direction + 1) % 2; }

constexpr const char *sentAt = "14:28 2018-10-20", *day = "2018-10-24 17:49";

/// The id that stands at that place of a table of skins, from 1; 0 beyond its end.
template <class Skins>
int64_t idAt(const Skins& skins, int64_t place) {
    // Place 3 reads skins[2]. The range is tested before the cast, so 0 and negative places give 0
    // instead of a wild index.
    return place >= 1 && place <= int64_t(skins.size()) ? skins[size_t(place) - 1].id : 0;
}

/// A record that nobody sent, with nothing worn.
ChatRecordRef blankRecord(ChatPreview preview) {
    auto record = std::make_shared<ChatRecord>();
    record->headWearId = record->avatarFrameId = 0;
    // A given isRA decides the alignment; without it the preview keeps the one it came with. This
    // must happen before the preview is moved into the record.
    if (preview.isRA) preview.textAlign = *preview.isRA ? engine::Align::Right : engine::Align::Left;
    record->preview = std::make_shared<ChatPreview>(std::move(preview));
    return record;
}

ChatRecordRef systemTip(bool isDebug) {
    const ChatRecordRef record = blankRecord({.isRA = false, .isDebug = isDebug});
    for (int i = 0; i < 5; ++i) record->content += "盟友已加入聊天室。";
    return record;
}
ChatRecordRef dateRow(bool isDebug) {
    const ChatRecordRef record = blankRecord({.isDebug = isDebug});
    record->content = day;
    return record;
}

void mayBeVipOrMaster(ChatRecord& record) {
    // The assignment inside the condition is meant: a level is drawn only for a VIP. isGM is drawn
    // on its own, so a record can have both.
    if ((record.isVip = oneInTwo())) record.vipLv = int(among(1, 25));
    record.isGM = oneInTwo();
}
void mayWearSomething(ChatRecord& record) {
    // One of the first three pieces at most; where the table is shorter, idAt() gives 0, which
    // means nothing worn.
    record.headWearId = oneInTwo() ? idAt(chatSkinRead::headwear_cfg(), among(1, 3)) : 0;
    record.alv = int(among(1, 5));
}
void mayBeFramed(ChatRecord& record) {
    const auto& frames = chatSkinRead::avatarframe_cfg();
    // If the draw fails, the record keeps the frame it had, whereas mayWearSomething() resets the
    // headwear to 0.
    if (oneInTwo()) record.avatarFrameId = idAt(frames, among(1, int64_t(frames.size())));
}

// The caller picks the kind of node here, so the record needs no nodeType. init() runs before the
// node is handed out, as pile() asks for its size straight away.
template <class Part>
engine::Ref<chatBaseNode> nodeOf(const ChatRecordRef& record) {
    const auto node = create<Part>();
    node->init(record);
    return node;
}
engine::Ref<chatBaseNode> rowOf(const ChatRecordRef& record) {
    // Here the record picks the kind of node, so nodeType must be set before; getGroupNodeData()
    // does that.
    const auto node = chatNodeFactory::createNode(record->nodeType);
    node->init(record);
    return node;
}
}  // namespace

/// What all contents have: a bubble, a side, and the time under it.
ChatRecordRef chatTest::getBubbleData(const Options& options, std::optional<std::string> bottomTextTip) {
    const ChatRecordRef record = blankRecord({.isRA = options.isRA, .isDebug = options.isDebug, .bottomTextTip = std::move(bottomTextTip)});
    // options.bubbleId is a place in the skin table counted from 1, while the record gets the id
    // found there, or 0 beyond the end.
    record->bubbleId = idAt(chatSkinRead::bubble_cfg(), options.bubbleId);
    record->direction = options.direction;
    record->bottomText = sentAt;
    return record;
}

ChatRecordRef chatTest::getTextNodeData(const Options& options) {
    const auto& texts = richSamples::chatTexts();
    const ChatRecordRef record = getBubbleData(options, "点击查看");
    // The same place also picks the text: with 12 texts, place 3 takes texts[2], and place 20 or 0
    // takes one at random. So there may be more skins than texts.
    const bool hasOwn = options.bubbleId >= 1 && options.bubbleId <= int(texts.size());
    record->text = texts[size_t(hasOwn ? options.bubbleId : among(1, int64_t(texts.size()))) - 1];
    return record;
}

ChatRecordRef chatTest::getOneEmotionData(const Options& options) {
    const ChatRecordRef record = getBubbleData(options);
    record->packetId = "chat_face";
    record->emoticonId = "chat_face_1";
    return record;
}

ChatRecordRef chatTest::getOneAudioData(const Options& options) {
    const ChatRecordRef record = getBubbleData(options);
    record->audioId = "xx";
    // The length is random, so the rows of one list can differ.
    record->audioLen = int(among(1, 60));
    return record;
}

ChatRecordRef chatTest::getGroupNodeData(const Options& options) {
    using namespace gChatNodeType;
    // The lambda lets each case return its own record, while the name, the kid and the type are
    // added once below for all of them.
    const auto made = [&] {
        switch (options.nodeType) {
            // Both kinds of text share their data; they differ in the nodeType set below.
            case group_text:
            case group_sys_text:
                return getTextNodeData(options);
            case group_emoticon:
                return getOneEmotionData(options);
            case group_audio:
                return getOneAudioData(options);
            case group_red_packet:
                return getOneRedPacketData(options);
            case date:
                return dateRow(options.isDebug);
            case systip:
                return systemTip(options.isDebug);
            default:
                // An unknown type is logged and gets a blank record, so the caller still has
                // something to fill in.
                engine::log(engine::LogLevel::Error, "chatTest", fmt::format("no records for rows of type {}", options.nodeType));
                return blankRecord({});
        }
    };
    const ChatRecordRef record = made();
    record->name = "(abc)玩家201810251024";
    record->kid = 3;
    record->nodeType = options.nodeType;
    return record;
}

// --- Lists

void chatTest::createScroll() {
    constexpr float aroundList = 104;  // the title bar, and what is free below
    scrollView_ = &node().add(create<engine::ScrollView>(), 1);
    // A low window shortens the list: at a height of 850 it gets 746 instead of 800.
    scrollView_->setSize({listSize.w, std::min(listSize.h, node().size().h - aroundList)});
    scrollView_->setAnchor({0.5f, 0});
    scrollView_->setPosition({320, 20});
}

// Two passes are needed: the rows are placed from the top down but measured from the bottom, so
// the total height must be known first. Rows of 60 and 40 need 110, which is raised to 800; y
// starts at 790 and the rows land at 730 and 690.
void chatTest::pile(const Records& records, NodeRef (*createNode)(const ChatRecordRef&), Pile place) {
    constexpr float above = 10;
    createScroll();
    // This lets go of the nodes of the previous list, so the indices below match the new records.
    tbBubbleNodes_.clear();
    float height = above;
    for (const ChatRecordRef& record : records) {
        tbBubbleNodes_.push_back(createNode(record));
        height += tbBubbleNodes_.back()->getHeight();
    }
    // Without this minimum, a few rows would start low in the list instead of at its top.
    height = std::max(height, listSize.h);
    // place.above widens the content but not y, so it leaves free room over the first row.
    scrollView_->setContentSize({listSize.w, height + place.above}, engine::ScrollView::Hold::Start);
    float y = height - above;
    for (size_t i = 0; i < records.size(); ++i) {
        chatBaseNode& each = *tbBubbleNodes_[i];
        const bool isLeft = records[i]->direction == gChatDirection::left;
        y -= each.getHeight();
        // A row on the right is set back by its own width: 200 wide with a margin of 40, it starts
        // at 640 - 200 - 40 = 400.
        each.setPosition({isLeft ? place.margin : listSize.w - each.getWidth() - place.margin, y});
        scrollView_->content().add(tbBubbleNodes_[i]);
    }
}

void chatTest::pileBubbles(ChatRecordRef (*getData)(const Options&), NodeRef (*createNode)(const ChatRecordRef&), bool isDebug) {
    Records records;
    Options options{.isDebug = isDebug};
    for (size_t i = 0; i < chatSkinRead::bubble_cfg().size(); ++i) {
        // Raised before the record is made, since idAt() counts places from 1.
        ++options.bubbleId;
        records.push_back(getData(options));
        // Flipped after use, so neighbouring rows stand on opposite sides.
        options.direction = otherSide(options.direction);
    }
    pile(records, createNode, {.above = 10});
}

// These four tests differ in who makes the record and which node shows it; pileBubbles() does the
// rest.
void chatTest::testAllTextNodes() { pileBubbles(getTextNodeData, nodeOf<chatTextNode>); }
void chatTest::testAllChatNodes() { pileBubbles(getOneEmotionData, nodeOf<chatEmoticonNode>); }
void chatTest::testAudioNodes() { pileBubbles(getOneAudioData, nodeOf<chatAudioNode>, true); }
void chatTest::testAllRedPacketNodes() { pileBubbles(getOneRedPacketData, nodeOf<chatRedPacketNode>); }

/// Bare ones, around contents of any size.
void chatTest::testAllBubbles() {
    Records records;
    int direction = gChatDirection::right;
    for (const chatSkinRead::BubbleCfg& skin : chatSkinRead::bubble_cfg()) {
        const ChatRecordRef record = blankRecord({.isRA = true, .isDebug = true});
        record->bubbleId = skin.id;
        // The record gets the present side, and the variable is flipped for the next one in the
        // same step.
        record->direction = std::exchange(direction, otherSide(direction));
        ChatBubbleParts parts{.contentSize = {float(among(25, 300)), float(among(20, 100))}};
        if (oneInTwo()) {
            parts.bottomSize = Size(float(among(100, 250)), float(among(20, 30)));
            // The tip takes its height from the bottom text, so it can exist only where that text
            // does.
            if (oneInTwo()) parts.bottomTipSize = Size(50, parts.bottomSize->h);
        }
        chatBubbleNode::chooseSkin(record);
        // The measures must exist before the bubble's size is written into them, and the skin is
        // chosen before anything is measured. All this comes ahead of pile(), which makes the
        // nodes.
        record->measures = std::make_shared<ChatMeasures>();
        record->measures->bubble = chatBubbleNode::measureSize(record, parts);
        records.push_back(record);
    }
    pile(records, nodeOf<chatBubbleNode>, {});
}

/// Each frame, then an alliance's flag and a bare portrait.
void chatTest::testHeadNodes() {
    Records records;
    // The returned reference stays valid while the list grows, because the list holds shared
    // pointers and the record itself doesn't move.
    const auto add = [&](int64_t frame) -> ChatRecord& {
        const ChatRecordRef record = blankRecord({.isDebug = true});
        record->imageId = 1402;
        record->alv = 3;
        record->headWearId = idAt(chatSkinRead::headwear_cfg(), 1);
        record->avatarFrameId = frame;
        records.push_back(record);
        return *record;
    };
    int direction = gChatDirection::right;
    const auto& frames = chatSkinRead::avatarframe_cfg();
    for (const auto& frame : frames) {
        ChatRecord& record = add(frame.id);
        // Replaces the headwear and the level that add() has set; the two records after the loop
        // keep them.
        mayWearSomething(record);
        record.direction = std::exchange(direction, otherSide(direction));
    }
    add(idAt(frames, 1)).allianceFlag = 3;
    add(0);
    pile(records, nodeOf<chatHeadNode>, {});
}

void chatTest::testNameNodes() {
    Records records;
    int direction = gChatDirection::right;
    // The frames lend only their number here: one name row for each, with no frame set.
    for (size_t i = 0; i < chatSkinRead::avatarframe_cfg().size(); ++i) {
        const ChatRecordRef record = blankRecord({.isDebug = true});  // read as the language is
        record->name = "(abc)张飞1024";
        record->kid = 3;
        record->direction = std::exchange(direction, otherSide(direction));
        mayBeVipOrMaster(*record);
        records.push_back(record);
    }
    pile(records, nodeOf<chatNameNode>, {});
}

static constexpr float besideRows = 40;

void chatTest::testGroupNodes() {
    using namespace gChatNodeType;
    static constexpr int types[] = {date, systip, group_text, group_sys_text, group_emoticon, group_audio, group_red_packet};
    Records records;
    Options options{.isRA = false};
    for (size_t i = 0; i < chatSkinRead::avatarframe_cfg().size(); ++i) {
        ++options.bubbleId;
        // The index is drawn from 0 to 6, one for each of the seven types, so a run may lack some
        // of them.
        options.nodeType = types[among(0, int64_t(std::size(types)) - 1)];
        const ChatRecordRef record = getGroupNodeData(options);
        mayBeVipOrMaster(*record);
        mayWearSomething(*record);
        mayBeFramed(*record);
        records.push_back(record);
        options.direction = otherSide(options.direction);
    }
    pile(records, rowOf, {.margin = besideRows});
    // The signs go onto the view itself, not into the list, so they don't scroll with it.
    showStates();
}

/// All signs that a message can have beside it.
void chatTest::showStates() {
    // Both values start as normal, so each entry below names just what differs; the empty one is a
    // message without trouble.
    struct State {
        int net = gChatNetStatus::normal, read = gChatReadStatus::normal;
    };
    constexpr State states[] = {{},
                                {.net = gChatNetStatus::sending},
                                {.net = gChatNetStatus::warn_sending},
                                {.net = gChatNetStatus::translating},
                                {.read = gChatReadStatus::unread}};
    // Five signs in a row, at 40, 150, 260, 370 and 480.
    float x = 40;
    for (const State& state : states) {
        const ChatRecordRef record = blankRecord({.isDebug = true});
        record->netStatus = state.net;
        record->readStatus = state.read;
        node().add(nodeOf<chatStatusNode>(record), overLists).setPosition({x, node().size().h - 160});
        x += 110;
    }
}

/// A text in a place of fixed size.
void chatTest::testAllGroupBubbles() {
    const ChatRecordRef record = getGroupNodeData({.bubbleId = 15, .isRA = false, .direction = gChatDirection::left});
    // Replaces the sample text, so that the content is the same on each run; only the signs,
    // headwear and frame are drawn at random.
    record->text = "Marching";
    mayBeVipOrMaster(*record);
    mayWearSomething(*record);
    mayBeFramed(*record);
    // The chosen id must be saved first, because the next line overwrites bubbleId with the one to
    // be shown.
    record->oriBubbleId = record->bubbleId;
    record->bubbleId = record->showBubbleId = chatFunctions::getShowBubbleId(record, false);
    // The preview is held by a shared pointer, so a copy is changed and put in its place; whoever
    // else holds the old one sees no change.
    auto preview = std::make_shared<ChatPreview>(*record->preview);
    preview->contentSize = Size(83, 23);
    record->preview = std::move(preview);
    // A single row still goes through pile(), which gives it the list, the margin and its place at
    // the top.
    pile({record}, rowOf, {.margin = besideRows});
}

// --- What needs no list

void chatTest::testDateAndSysTip() {
    // Anchored at the middle of its lower edge, a row is centred on 320 whatever its width, and y
    // is where its bottom lies.
    const auto put = [this](const NodeRef& row, float y) {
        row->setAnchor({0.5f, 0});
        row->setPosition({320, y});
        node().add(row, 2);
    };
    put(nodeOf<chatDateNode>(dateRow(true)), 400);
    put(nodeOf<chatSysTipNode>(systemTip(true)), 500);
}

void chatTest::testParser() {
    const auto tell = [](const std::string& text) { engine::log(engine::LogLevel::Debug, "chatTest", text); };
    const engine::Value army{{"army", {{"trtype", gTextAttrType::soldierid}, {"trid", 403}}}};
    // Tries a text whose value is itself a description: parseValues() gets "army" as a type and an
    // id, and its result goes into i18n().
    tell(i18n("common_text_848", textParser::parseValues(army)));
    const auto plain = [](int number) { return engine::Value{{"trtype", gTextAttrType::plain}, {"trvalue", number}}; };
    // The second way starts from a whole message: the parser gets the kinds of text and notice
    // together with the values, here 1 and 5 as plain numbers.
    tell(chatDataParser::parseChatContentText({{"textType", gChatTextType::text_auto},
                                               {"kingdomMsgType", gSystemNoticeKingdomMsgTypeDef::remains_war_score},
                                               {"values", {{"minPoint", plain(1)}, {"winPoint", plain(5)}}}}));
}
