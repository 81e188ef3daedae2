#include <gmock/gmock.h>

#include "app/editedFiles.h"
#include "app/play/naming.h"
#include "app/testClient.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "engine/store/table.h"
#include "ui/basePanel.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"

using testing::HasSubstr;
using testing::StartsWith;

namespace {
class Check : public testing::Test {
protected:
    Check() { engine::forgetLog(); }

    /// A screen of these elements, in place of the last.
    engine::Node& show(const std::string& elements) {
        if (shown_) shown_->closePanel();
        files_.write("layouts/specimen.xml", R"(<Layout width="640" height="960" mirror="no">)" + elements + "</Layout>");
        engine::forgetLayouts();
        shown_ = VeskDCreateBasePanel("specimen");
        shown_->show();
        return shown_->node();
    }
    std::string check() { return client_.command("check"); }

private:
    TestClient client_;
    EditedFiles files_;
    engine::Ref<basePanel> shown_;
};

const std::string button = R"(<Button name="B" x="300" y="400" width="200" height="70" frame="btn_green"/>)";
const std::string disc = R"(<Button name="B" x="300" y="400" width="90" height="90" frame="btn_blue"/>)";
const std::string ground = R"(<Image x="300" y="400" anchor="0.5 0.5" width="300" height="90" frame="rounded" colour="#4a86dc"/>)";
const std::string icon = R"(<Image name="I" x="300" y="400" width="80" height="80" frame="icon_gold"/>)";
const std::string label = R"(<Text name="A" x="300" y="400" text="Caravan"/>)";
}  // namespace

TEST_F(Check, NamesEachFlaw) {
    const std::pair<std::string, const char*> cases[] = {
        {R"(<Text name="T" x="300" y="400" width="50" height="20" fit="shrink" text="Far too many words for so small a box"/>)", "cut T"},
        {R"(<Text name="T" x="300" y="400" width="50" height="30" fit="natural" text="Wider than its box"/>)", "cut T"},
        {R"(<Panel x="100" y="400" width="80" height="40" clip="yes"><Text name="T" x="40" y="20" text="Wider than the clip"/></Panel>)",
         "cut T"},
        {R"(<Node x="300" y="400" scale="0.5"><Text name="T" size="20" text="Tiny"/></Node>)", "shrunk T"},
        {R"(<Text name="T" x="630" y="400" text="Over the edge"/>)", "offscreen T"},
        {label + R"(<Text name="T" x="330" y="404" text="Camels"/>)", "overlap T"},
        {ground + R"(<Text name="T" x="300" y="400" colour="#3f7fd8" text="Blue on blue"/>)", "faint T"},
        {R"(<Text name="T" x="300" y="400" text="common_text_987654"/>)", "key T"},
        {R"(<Text name="T" x="300" y="400" text="You have {count} left"/>)", "parameter T"},
        {R"(<Button name="B" x="630" y="400" width="200" height="70" frame="btn_green"/>)", "offscreen B"},
        {button + R"(<Panel name="P" x="150" y="300" width="300" height="200" touch="swallow"/>)", "covered B"},
        {button + R"(<Button name="C" x="420" y="400" width="200" height="70" frame="btn_blue"/>)", "covered C"},
        {button + R"(<Image name="I" x="300" y="400" anchor="0.5 0.5" width="260" height="120" frame="btn_blue"/>)", "covered B"},
        {label + R"(<Button x="350" y="400" width="90" height="90" frame="btn_blue"/>)", "covered A"},
        {R"(<ScrollView name="L" x="100" y="400" width="200" height="40" contentWidth="400" axis="horizontal"><Text name="T" x="150" y="20" anchor="0 0.5" text="Block"/></ScrollView>)",
         "covered T"},
        {disc + R"(<Text name="T" x="300" y="348" align="centre" text="Its caption"/>)", "deaf T"},
        {R"(<Text name="T" x="200" y="400" text="Too early"/><CheckBox x="270" y="400"/>)", "deaf T"},
        {R"(<Image name="I" x="300" y="400" width="200" height="70" frame="btn_green"/>)", "deaf I"},
        {ground + R"(<Button name="B" x="310" y="400" width="120" height="50" frame="btn_green"/>)", "aside B"},
        {R"(<Panel x="100" y="400" width="80" height="40" clip="yes"><Image name="I" x="40" y="40" width="80" height="80" frame="icon_gold"/></Panel>)",
         "cut I"},
        {icon + R"(<Image x="300" y="385" width="90" height="50" frame="row"/>)", "hidden I"},
        {R"(<Include layout="nowhere"/>)", "missing there_is_no_nowhere"},
    };
    for (const auto& [elements, flaw] : cases) {
        show(elements);
        EXPECT_THAT(check(), StartsWith(flaw)) << elements;
    }
}

TEST_F(Check, PassesWhatIsMeantOrCannotBeSeen) {
    const std::string cases[] = {
        label + R"(<Text x="300" y="378" text="The next line"/>)",
        label + R"(<Node overlaps="yes"><Text x="300" y="400" text="A tip"/></Node>)",
        label + R"(<Text x="300" y="400" visible="no" text="Hidden"/><Text x="300" y="400" opacity="0" text="Faded"/>)",
        R"(<Text x="300" y="400" width="90" height="30" fit="ellipsis" text="A very long name of a lord"/>)",
        R"(<Text x="300" y="400" text="Dark_Knight: :-{ well }"/>)",
        ground + R"(<Text x="300" y="400" colour="#3f7fd8" outline="1.5" text="Outlined"/>)",
        ground + R"(<Text x="300" y="400" colour="#3f7fd8" opacity="120" text="Half faded"/>)",
        ground + R"(<Text x="300" y="400" colour="#3f7fd8" text="Behind"/>)" + ground,
        button + R"(<Button x="300" y="400" width="40" height="40" frame="btn_blue"/>)",
        R"(<Button x="300" y="400" width="90" height="90" frame="btn_green"><Text x="45" y="-14" align="centre" text="Its own"/></Button>)",
        icon + R"(<Image x="300" y="365" width="90" height="20" frame="row"/>)",
        ground + R"(<Button x="340" y="400" width="120" height="50" frame="btn_green"/>)",
        ground + R"(<Button x="290" y="400" width="120" height="50" frame="btn_green"/><Text x="180" y="400" text="Label"/>)",
        R"(<ScrollView y="412" width="640" height="100" contentHeight="900"><Text x="300" y="788" text="Below the window"/>)"
        R"(<Text x="100" y="800" text="Half seen"/><Button x="300" y="40" width="200" height="70" frame="btn_green"/></ScrollView>)" +
            label,
    };
    for (const std::string& elements : cases) {
        show(elements);
        EXPECT_EQ(check(), "") << elements;
    }
}

TEST_F(Check, NamesAPictureThatTakesTapsWhereItIsEmpty) {
    engine::Node& screen = show(button + R"(<Image name="I" x="340" y="440" width="130" height="130" frame="icon_gold"/>)");
    EXPECT_EQ(check(), "");
    engine::onTap(engine::part(screen, "I"), [](engine::Touch&) {});
    EXPECT_THAT(check(), HasSubstr("greedy I"));
}

TEST_F(Check, NamesWhatIsMissingAndAnIndicatorThatDoesNotEnd) {
    struct Row {
        void read(const engine::Cells&) {}
    };
    engine::Table<Row>("items").at(7);
    engine::Node& screen = show(label);
    engine::part(screen, "Button_absent");
    VeskDShowLoading(&screen);
    const std::string flaws = check();
    EXPECT_THAT(flaws, HasSubstr("missing specimen_has_no_child_Button_absent"));
    EXPECT_THAT(flaws, HasSubstr("missing tables/items.csv_has_no_row_7"));
    EXPECT_THAT(flaws, HasSubstr("waiting specimen"));
}

TEST(Naming, TakesAShortFormForTheSameName) {
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"Settings", "Alliance Settings", true}, {"Masteries", "Building Mastery", true}, {"Castle", "Castle, level 12", true},
        {"صيد تلقائي", "الصيد التلقائي", true},  {"Enemies", "Strike Back", false},       {"Alliance War", "War List", false},
        {"المستودع", "مخزن التحالف", false},
    };
    for (const auto& [icon, title, isSame] : cases) EXPECT_EQ(play::isSameName(icon, title), isSame) << icon << ", " << title;
}
