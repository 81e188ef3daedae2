#pragma once
#include "engine/input/phase.h"
#include "engine/text/text.h"
#include "screens/developer/testPanels/commonTestView.h"

/// Rich and plain texts of all kinds side by side: how they look, what a tap on them finds, and what measuring them takes.
class htmlRichTestView : public commonTestView {
public:
    explicit htmlRichTestView(engine::Body body = "commonTestView");
    void open(const engine::Value&) override {}

    // Further pages, each in place of the last one.
    void initTest();
    void testVAlign();

protected:
    void fitToScreen() override;

private:
    using TextRef = engine::Ref<engine::Text>;
    enum class Listed { No, Yes };  // whether the two buttons reach it
    enum class Outlines { Off, On };
    struct Place {
        float x = 0, below = 0;  // of its upper left corner from the left edge, and from the top of the screen
        float wrap = 0;          // 0: as wide as its words
    };

    struct MeasureNames {
        const char *laidOut, *measured;
    };

    void init();
    TextRef createHtmlRichText();
    TextRef createCppRichText();
    TextRef createNormalText();
    void hearTaps(engine::Text& text);
    void createBtns();
    void turnPage();
    void put(const TextRef& text, const engine::Markup& words, Place place, Outlines outlines = Outlines::On, Listed listed = Listed::Yes);
    void compareMeasures(const TextRef& text, const engine::Markup& words, Place place, Place result, const MeasureNames& names);
    void onTextEvent(const engine::Text& target, const engine::Touch& touch, engine::Phase phase);

    bool isDebug_ = false;  // what the next tap on the outlines' button turns round
    bool singleIsMoved_ = false;
    std::vector<TextRef> arrTexts_;
};
