#pragma once
#include "base/records/chatRecord.h"
#include "screens/developer/testPanels/commonTestView.h"

class chatBaseNode;
struct ChatPreview;
namespace engine {
class ScrollView;
class TurningPage;
}  // namespace engine

/// What chats draw, outside of any chat and with made-up records: each test puts its nodes over those of the last one. It opens with a
/// page that a slider turns over.
class chatTest : public commonTestView {
public:
    explicit chatTest(engine::Body body = "commonTestView");
    void open(const engine::Value&) override {}

    // --- The page

    void testPageTurn3D();
    void testPageTurn3DBack();
    void testPageTurn3DAnimation();  // turns by itself

    // --- Lists of parts and rows

    void testAllBubbles();
    void testAllTextNodes();
    void testAllChatNodes();
    void testAudioNodes();
    void testAllRedPacketNodes();
    void testHeadNodes();
    void testNameNodes();
    void testGroupNodes();
    void testAllGroupBubbles();

    void testDateAndSysTip();
    void testParser();

private:
    using Records = std::vector<ChatRecordRef>;
    using NodeRef = engine::Ref<chatBaseNode>;
    struct Options {
        int bubbleId = 0;  // a place in the tables of bubbles and of sample texts, from 1
        bool isRA = true, isDebug = false;
        int direction = gChatDirection::right;
        int nodeType = gChatNodeType::group_text;
    };
    struct Pile {
        float margin = 100;  // beside the nodes
        float above = 0;     // more room over the first one
    };

    engine::TurningPage& createPage(std::string_view picture);
    void createCaption(engine::TurningPage& page, bool swings);
    void outlinePage(const engine::TurningPage& page);
    void createSlider();

    void createScroll();
    void pile(const Records& records, NodeRef (*createNode)(const ChatRecordRef&), Pile place);
    /// One for each bubble of the tables, on alternating sides.
    void pileBubbles(ChatRecordRef (*getData)(const Options&), NodeRef (*createNode)(const ChatRecordRef&), bool isDebug = false);
    void showStates();

    static ChatRecordRef getBubbleData(const Options& options, std::optional<std::string> bottomTextTip = {});
    static ChatRecordRef getTextNodeData(const Options& options);
    static ChatRecordRef getOneEmotionData(const Options& options);
    static ChatRecordRef getOneAudioData(const Options& options);
    static ChatRecordRef getOneRedPacketData(const Options& options) { return getTextNodeData(options); }
    static ChatRecordRef getGroupNodeData(const Options& options);

    float dtPage_ = 0;
    engine::Ref<engine::TurningPage> nodeGrid_, nodeGrid2_;
    engine::Ref<engine::ScrollView> scrollView_;  // of the latest list
    std::vector<NodeRef> tbBubbleNodes_;          // in it
};
