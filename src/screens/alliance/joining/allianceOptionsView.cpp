/*
 * Builds a panel of three stacked sections, a grid of languages and two questions with two boxes
 * each, and sends the ticked answers as a query for alliances. Each tick is written at once into
 * tempTable_ or a Choice, so the confirm button only reads what stands there. The panel closes
 * when a reply arrives without an error; otherwise it stays open with its answers.
 */
#include "screens/alliance/joining/allianceOptionsView.h"

#include "base/constants/errDef.h"
#include "base/constants/wholeDefine.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/settings/changeAllianceLanguageSingle.h"
#include "state/alliance/allianceQuery.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonOptimizationBox.h"

REGISTER_VIEW(allianceOptionsView)

namespace {
constexpr float optionRowsApart = 70, choiceHeight = 215;
constexpr float firstOptionX = 530 - 320;  // from the middle of a section
}  // namespace

allianceOptionsView::allianceOptionsView() : basePanel("allianceOptionsView"), tempTable_{gLanguage::ALL} {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_options").setTitle(i18n("common_text_718"));
    initTabs();
    onPress(child<engine::Button>("Button_no"), [this] { cancelAllButton(); });
    onPress(child<engine::Button>("Button_yes"), [this] {
        VeskDGetCtrl<allianceQuery>().reqAllianceListByCondition(tempTable_, isFullMember_.answer, isAllianceClaim_.answer);
    });
}

void allianceOptionsView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_ALLIANCE_LIST_SUCCESS>(this, [this](auto& reply) {
        if (reply.err == gErrDef::Err_None) closePanel();
    });
}

void allianceOptionsView::initTabs() {
    const int rows = changeAllianceLanguageSingle::rowsOfGrid();
    // The grid's section is at least as high as a question's, and more than two rows add 100.
    // Three rows give max(210, 215) + 100 = 315, so the content becomes 315 + 2 * 215 = 745 high.
    const float languagesHeight = std::max(optionRowsApart * float(rows), choiceHeight) + (rows > 2 ? 100 : 0);
    scroll_.setContentSize({640, languagesHeight + 2 * choiceHeight}, engine::ScrollView::Hold::Start);
    const float top = scroll_.contentSize().h;
    initLanguage(addSection("common_text_715", top, languagesHeight));
    // The answer named first is the one ticked at the start: false here, true for isAllianceClaim_
    // below.
    initChoice(addSection("common_text_4115", top - languagesHeight, choiceHeight), isFullMember_, {"common_text_4118", false},
               {"common_text_4117", true});
    initChoice(addSection("common_text_4116", top - languagesHeight - choiceHeight, choiceHeight), isAllianceClaim_,
               {"common_text_4119", true}, {"common_text_4120", false});
}

engine::Node& allianceOptionsView::addSection(std::string_view titleKey, float top, float height) {
    auto& box = scroll_.content().add(engine::create<commonOptimizationBox>());
    box.CustomSize(height, i18n(titleKey));
    box.node().setPosition({320, top});
    return box.node();
}

void allianceOptionsView::initLanguage(engine::Node& section) {
    const changeAllianceLanguageSingle::Grid grid{{firstOptionX, -commonOptimizationBox::headingHeight - 8}, optionRowsApart, 0};
    tableLan_ = changeAllianceLanguageSingle::addGrid(section, grid, [this](changeAllianceLanguageSingle& row, int language, bool ticked) {
        row.allowUntick();
        if (ticked) tempTable_.push_back(language);
        else std::erase(tempTable_, language);
    });
}

void allianceOptionsView::initChoice(engine::Node& section, Choice& choice, Answer first, Answer second) {
    float x = firstOptionX;
    for (const auto [text, value] : {first, second}) {
        auto& box = static_cast<engine::CheckBox&>(section.add(option_.clone(), 10));
        box.setVisible(true);
        box.setPosition({VeskDFPosX(x, 0), -(choiceHeight + commonOptimizationBox::headingHeight) / 2});
        engine::part<engine::Text>(box, "Text_others").setText(i18n(text));
        // The box keeps a reference to `choice`, which therefore has to be a member of the panel
        // and not a local.
        box.onChange([&choice, value](bool ticked) {
            if (ticked) VeskDPlaySound();
            choice.set(ticked ? std::optional(value) : std::nullopt);
        });
        choice.boxes[value] = &box;
        // The first box stands at 530 - 320 = 210, the second one column to its left.
        x -= changeAllianceLanguageSingle::columnsApart;
    }
    // Only after the loop, because set() reaches just the boxes already entered in the map.
    choice.set(first.value);
}

void allianceOptionsView::Choice::set(std::optional<bool> to) {
    answer = to;
    // An empty answer equals neither true nor false, so it unticks both boxes.
    for (const auto& [value, box] : boxes) box->setChecked(answer == value);
}

// Leaves both questions unanswered, which differs from the ticks the panel opens with. It sends no
// query and doesn't close the panel.
void allianceOptionsView::cancelAllButton() {
    for (changeAllianceLanguageSingle* row : tableLan_) row->setCheck(false);
    tempTable_.clear();
    isFullMember_.set({});
    isAllianceClaim_.set({});
}
