#include "engine/widget/widgets.h"

#include <gmock/gmock.h>

#include "engine/action/action.h"
#include "engine/dev/stage.h"
#include "engine/input/keyboard.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "engine/widget/looks.h"

using namespace engine;
using ::testing::ElementsAre;

namespace {
template <class T>
T& placed(Stage& stage, Size size, Vec2 at = {320, 480}) {
    T& made = stage.root().add(create<T>());
    made.setSize(size);
    made.setPosition(at);
    return made;
}
}  // namespace

TEST(Button, APressShorterThanAStepClicksAndIsSeen) {
    Stage stage;
    auto& button = placed<Button>(stage, {200, 72});
    button.setTitle("Use");
    int clicks = 0;
    button.onClick([&] { ++clicks; });
    const Vec2 corner = button.toWorld({0, 0});
    input::press({320, 480});
    input::lift({320, 480});
    EXPECT_EQ(clicks, 1);
    stage.steps(4);
    EXPECT_LT(button.toWorld({0, 0}).x, corner.x - 5) << "it grows under the finger";
    stage.steps(20);
    EXPECT_EQ(button.toWorld({0, 0}), corner);
}

TEST(Button, ItDoesNotLookPressedBecauseItMoves) {
    Stage stage;
    auto& button = placed<Button>(stage, {200, 72});
    const Vec2 corner = button.toWorld({0, 0});
    button.run(delay(1));
    stage.steps(4);
    EXPECT_EQ(button.toWorld({0, 0}), corner);
}

TEST(Button, ItsPressNeitherMovesTheHitAreaNorOutlivesAnEnd) {
    Stage stage;
    auto& button = placed<Button>(stage, {200, 72});
    int clicks = 0;
    button.onClick([&] { ++clicks; });
    input::press({320, 480});
    stage.steps(10);
    EXPECT_TRUE(button.contains({419.9f, 480}));
    EXPECT_FALSE(button.contains({420.1f, 480}));
    input::move({419, 500});
    input::lift({419, 500});
    EXPECT_EQ(clicks, 1) << "however far the finger went";
    input::press({320, 480});
    input::lift({423, 480});
    EXPECT_EQ(clicks, 1);

    // It leaves while it is pressed, and comes back as it was.
    input::press({320, 480});
    stage.steps(10);
    const Ref<Node> kept = button.detach();
    input::lift({320, 480});
    stage.root().add(kept);
    EXPECT_FALSE(button.pressed());
    EXPECT_EQ(button.toWorld({0, 0}), Vec2(220, 444));
}

TEST(Button, ItsCaptionBelongsToItAlsoBelowItsPicture) {
    Stage stage;
    auto& button = placed<Button>(stage, {60, 60}, {300, 300});
    auto& caption = button.add(create<Text>());
    caption.setStyle({.align = Align::Centre});
    caption.setFit(Fit::Shrink, {200, 24});
    caption.setText("Go");
    caption.setPosition({30, -14});
    int clicks = 0;
    button.onClick([&] { ++clicks; });
    const Vec2 letters = caption.toWorld({100, 12});
    for (const Vec2 at : {letters, letters + Vec2(80, 0), letters - Vec2(0, 20)}) input::press(at), input::lift(at);
    EXPECT_EQ(clicks, 1) << "on its letters, but not beside them";
}

TEST(Button, ASmallOneHearsAThumbBesideItButNotOnItsNeighbour) {
    Stage stage;
    auto& plus = placed<Button>(stage, {28, 28}, {300, 300});
    auto& wide = placed<Button>(stage, {100, 60}, {300, 346});  // begins 2 above the small one
    wide.setZ(-1);                                              // behind it
    std::string clicked;
    plus.onClick([&] { clicked += '+'; });
    wide.onClick([&] { clicked += 'w'; });
    const auto tap = [&](Vec2 at) {
        clicked = "";
        input::press(at), input::lift(at);
        return clicked;
    };
    EXPECT_EQ(tap({322, 300}), "+");
    EXPECT_EQ(tap({300, 278}), "+");
    EXPECT_EQ(tap({326, 300}), "");
    EXPECT_EQ(tap({300, 320}), "w") << "as near to the small one, but on another";
}

TEST(CheckBox, IsTickedByTheWordsBesideItAndNotByThoseBelow) {
    Stage stage;
    const auto tapWords = [&](Vec2 at) {
        auto& box = placed<CheckBox>(stage, {44, 44}, {100, 480});
        auto& words = placed<Text>(stage, {160, 40}, at);
        words.setText("Activate");
        input::press(at);
        input::lift(at);
        return box.checked();
    };
    EXPECT_TRUE(tapWords({220, 480}));
    EXPECT_FALSE(tapWords({100, 440}));
}

TEST(Button, InAListAFingerThatDragsPressesNothing) {
    Stage stage;
    auto& list = placed<ScrollView>(stage, {400, 400}, {100, 100});
    auto& button = list.content().add(create<Button>());
    button.setSize({200, 72});
    button.setPosition({200, 200});
    int clicks = 0;
    button.onClick([&] { ++clicks; });
    for (const Vec2 way : {Vec2(20, 0), Vec2(0, 20), Vec2(8, 0)}) {
        input::press({300, 300});
        input::move(Vec2(300, 300) + way);
        input::lift({300, 300});
    }
    EXPECT_EQ(clicks, 1) << "only the finger that hardly moved";
}

TEST(Button, RemovesItsPanelInItsOwnClickAndDropsHandlersOnly) {
    Stage stage;
    auto& panel = placed<Panel>(stage, {400, 400}, {0, 300});
    auto button = create<Button>();
    button->setSize({200, 72});
    button->setPosition({320, 180});
    panel.add(button);
    int clicks = 0;
    std::string kept(100, 'x');
    button->onClick([&, kept] {
        panel.remove();
        clicks += kept.size() == 100;
    });
    stage.tap(*button);
    EXPECT_EQ(clicks, 1);
    EXPECT_FALSE(button->inScene());

    stage.root().add(button);
    button->dropHandlers();
    stage.tap(*button);
    EXPECT_EQ(clicks, 1);
    button->onClick([&] { ++clicks; });
    stage.tap(*button);
    EXPECT_EQ(clicks, 2);
    button->setEnabled(false);
    button->dropHandlers();
    button->onClick([&] { ++clicks; });
    stage.tap(*button);
    EXPECT_EQ(clicks, 2);
    button->setEnabled(true), button->setBright(false);
    stage.tap(*button);
    EXPECT_EQ(clicks, 3) << "a dimmed button may still answer";
}

TEST(Button, ACloneHasTheTitleAndNotTheHandlers) {
    Stage stage;
    auto& button = placed<Button>(stage, {200, 72});
    button.setTitle("One");
    int clicks = 0;
    button.onClick([&] { ++clicks; });
    auto& copy = static_cast<Button&>(stage.root().add(button.clone()));
    copy.setTitle("Two");
    EXPECT_EQ(button.title().text(), "One");
    EXPECT_EQ(copy.title().text(), "Two");
    EXPECT_EQ(copy.children().size(), 1u);
    stage.tap(copy);
    EXPECT_EQ(clicks, 0);
}

TEST(Slider, FollowsTheFingerFromWhereReadingStarts) {
    for (const char* language : {"ar", "en"}) {
        Stage stage(960, language);
        auto& slider = placed<Slider>(stage, {340, 40});
        slider.setSteps(4);
        std::vector<float> heard;
        slider.onChange([&](float value) {
            heard.push_back(value);
            slider.setValue(value);
        });
        slider.setValue(0.3f);
        EXPECT_EQ(slider.value(), 0.25f);
        const float start = language == std::string("ar") ? 470 : 170, way = language == std::string("ar") ? -300 : 300;
        stage.drag({start + way / 4, 480}, {start + way, 480});
        EXPECT_THAT(heard, ElementsAre(0.5f, 0.75f, 1.f)) << language;
    }
}

TEST(EditBox, IsRewrittenInItsOwnEvent) {
    Stage stage;
    auto& box = placed<EditBox>(stage, {300, 48});
    std::string heard;
    box.onEvent([&](EditBox::Event event) {
        heard += "bcer"[int(event)];
        if (event == EditBox::Event::Changed && box.text().size() > 3) box.setText("999");
    });
    stage.type("lost");
    EXPECT_EQ(box.text(), "") << "it is not open yet";
    stage.tap(box);
    stage.type("12");
    stage.type("34");
    EXPECT_EQ(box.text(), "999");
    stage.type("5");
    EXPECT_EQ(box.text(), "999");
    input::key(input::Key::Return);
    EXPECT_EQ(heard, "bcccer");
    EXPECT_FALSE(box.isOpen());
}

TEST(EditBox, ItsOwnButtonLeavesItOpen) {
    Stage stage;
    auto& box = placed<EditBox>(stage, {300, 48});
    auto &send = placed<Button>(stage, {60, 60}, {520, 480}), &other = placed<Button>(stage, {60, 60}, {520, 600});
    box.attach<input::KeptOpenBy>().button = &send;
    std::string sent;
    send.onClick([&] { sent += box.text(), box.setText(""); });
    stage.tap(box);
    for (const char* line : {"a", "b"}) stage.type(line), stage.tap(send);
    EXPECT_EQ(sent, "ab");
    stage.tap(other);
    EXPECT_FALSE(box.isOpen());
}

TEST(EditBox, TakesWhatItsKindAllows) {
    using Key = input::Key;
    struct Case {
        EditBox::Kind kind;
        int most;
        float height;
        std::string typed;
        std::vector<Key> keys;
        std::string then, result;
    };
    const Case cases[] = {
        {EditBox::Kind::Any, 0, 48, "مرحبا", {Key::Backspace, Key::Home}, "x", "xمرحب"},
        {EditBox::Kind::Any, 3, 48, "你好吗吗", {Key::Backspace}, "😀😀", "你好😀"},
        {EditBox::Kind::Any, 0, 48, "a👨‍👩‍👧", {Key::Backspace}, "", "a"},
        {EditBox::Kind::Any, 0, 48, "abc", {Key::Left, Key::Left}, "x", "axbc"},
        {EditBox::Kind::Any, 0, 48, "مرحبا", {Key::Right, Key::Right}, "x", "مرحxبا"},
        {EditBox::Kind::Any, 0, 48, "a\r\nb\x1b", {Key::Home, Key::Delete}, "c", "c b"},
        {EditBox::Kind::Any, 0, 48, "\na\r\n", {}, "b", "ab"},
        {EditBox::Kind::Any, 0, 120, "a", {Key::Return}, "b", "a\nb"},
        {EditBox::Kind::Number, 0, 48, "1a2-٣۴", {}, "", "1234"},
        {EditBox::Kind::Sentences, 0, 48, "so. what is v1.0?", {}, " ok", "So. What is v1.0? Ok"},
    };
    Stage stage;
    for (const Case& each : cases) {
        auto& box = placed<EditBox>(stage, {300, each.height});
        box.setKind(each.kind);
        box.setMaxLength(each.most);
        box.open();
        input::type(each.typed);
        for (const Key key : each.keys) input::key(key);
        input::type(each.then);
        EXPECT_EQ(box.text(), each.result);
        box.remove();
    }
}

TEST(EditBox, CutsTheSpacesAroundANameOnceItIsTyped) {
    struct Case {
        EditBox::Kind kind;
        float height;
        std::string typed, result;
    };
    const Case cases[] = {{EditBox::Kind::Any, 48, " Red Guard  ", "Red Guard"},
                          {EditBox::Kind::Any, 48, "  ", ""},
                          {EditBox::Kind::Any, 120, "a\n ", "a\n "},
                          {EditBox::Kind::Sentences, 48, "So ", "So "}};
    Stage stage;
    for (const Case& each : cases) {
        auto& box = placed<EditBox>(stage, {300, each.height});
        box.setKind(each.kind);
        box.open();
        input::type(each.typed);
        EXPECT_EQ(box.text(), each.typed);
        std::string judged = each.typed;
        box.onEvent([&](EditBox::Event event) {
            if (event == EditBox::Event::Changed) judged = box.text();
        });
        box.close();
        EXPECT_EQ(box.text(), each.result);
        EXPECT_EQ(judged, each.result) << "whoever judges it as it changes hears of it";
        box.remove();
    }
}

TEST(EditBox, APasswordCantBeRead) {
    Stage stage;
    auto& box = placed<EditBox>(stage, {300, 48});
    box.attach<EditBoxLook>().isSecret = true;
    box.open();
    input::type("sesamé");
    EXPECT_EQ(box.text(), "sesamé");
    EXPECT_EQ(box.find<Text>("shown")->text(), "••••••");
}

TEST(EditBox, ATapMovesTheCaretAndALongLineFollowsIt) {
    for (const char* language : {"ar", "en"}) {
        Stage stage(960, language);
        auto& box = placed<EditBox>(stage, {100, 48});
        box.setText("wwwwwwwwwwwwwwwwwwwwiiii");
        stage.tap(box);
        const Node& shown = *box.find("shown");
        const auto right = [&] { return shown.position().x + shown.size().w; };
        EXPECT_NEAR(right(), 90, 1) << "the end, where typing goes on";
        input::key(input::Key::Backspace);
        EXPECT_NEAR(right(), 90, 1) << "no room stays free";
        input::type(" نعم");
        EXPECT_NEAR(right(), 90, 1) << "the caret is on the left of what is typed";
        input::key(input::Key::Home);
        EXPECT_NEAR(shown.position().x, 10, 1);
        input::press({270, 480});
        input::lift({270, 480});
        input::type("X");
        EXPECT_EQ(box.text().find('X'), 0u);
        input::key(input::Key::End);
        box.close();
        EXPECT_NEAR(shown.position().x, 10, 1) << "its beginning";
    }
}

TEST(EditBox, ATapFindsTheLettersOfSeveralLinesOnTheRight) {
    Stage stage(960, "ar");
    auto& box = placed<EditBox>(stage, {300, 120});
    box.setText("ab");
    stage.tap(box);
    const Vec2 beforeThem{460 - layoutText("ab", box.style())->size().w, 520};
    input::press(beforeThem);
    input::lift(beforeThem);
    input::type("X");
    EXPECT_EQ(box.text(), "Xab");
}

TEST(EditBox, ClosesWithItsPanelOnAPressElsewhereAndForAnother) {
    Stage stage;
    auto& panel = placed<Panel>(stage, {640, 960}, {0, 0});
    auto& one = panel.add(create<EditBox>());
    one.setSize({300, 48}), one.setPosition({320, 700});
    auto& other = placed<EditBox>(stage, {300, 48}, {320, 200});
    int ended = 0;
    one.onEvent([&](EditBox::Event event) { ended += event == EditBox::Event::Ended; });
    one.setOpenFilter([] { return false; });
    one.open();
    EXPECT_FALSE(one.isOpen());
    one.setOpenFilter({});
    one.open();
    other.open();
    EXPECT_EQ(ended, 1);
    EXPECT_TRUE(other.isOpen());
    stage.tap(one);
    EXPECT_FALSE(other.isOpen());
    EXPECT_TRUE(one.isOpen()) << "one tap leads from field to field";
    panel.remove();
    EXPECT_EQ(ended, 2);
}

TEST(Controls, AnswerThePressThatEndsTheTyping) {
    Stage stage;
    auto& field = placed<EditBox>(stage, {200, 72}, {320, 200});
    auto& button = placed<Button>(stage, {200, 72}, {320, 400});
    auto& box = placed<CheckBox>(stage, {72, 72}, {320, 600});
    auto& slider = placed<Slider>(stage, {340, 40}, {320, 800});
    std::string heard;
    field.onEvent([&](EditBox::Event event) { heard += event == EditBox::Event::Ended ? "ended " : ""; });
    button.onClick([&] { heard += "click "; });
    box.onChange([&](bool) { heard += "tick "; });
    slider.onChange([&](float) { heard += "slide "; });
    for (Node* control : std::initializer_list<Node*>{&button, &box, &slider}) {
        field.open();
        stage.tap(*control);
    }
    EXPECT_EQ(heard, "ended click ended tick ended slide ");
}
