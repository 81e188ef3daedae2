/*
 * Leads the founding of an alliance from typing to the answer. Each input event refreshes a
 * field's counter; a finished one has allianceQuery check name and abbreviation, and the button
 * opens only when both pass. create() checks again, then asks for language and gold, sends the
 * request and shows the loading. The answer arrives as a message, and createSuccess() or
 * allianceInputErr() takes the loading away. The slogan is only counted here, without a verdict.
 */
#include "screens/alliance/joining/allianceCreateView.h"

#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/player.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "base/text/util_utf8.h"
#include "engine/list/scrollView.h"
#include "screens/alliance/allianceMainView.h"
#include "screens/alliance/joining/foundingPrice.h"
#include "screens/alliance/settings/changeAllianceLanguageSingle.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceQuery.h"
#include "state/commonCheck.h"
#include "ui/costs.h"
#include "ui/nodes/arrange.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceCreateView)

namespace {
// Both are empty for a code that isn't about that field.

std::string_view whatIsWrongWithName(ErrCode err) {
    using namespace gErrDef;
    if (err == Err_ALLIANCE_CREATE_INPUT_LENS || err == Err_ALLIANCE_NAME_LENGTH) return "notice_0070";
    if (err == Err_ALLIANCE_CREATE_INPUT_IIIEGAL_CHARACTER || err == Err_ALLIANCE_NAME_ILLEGAL) return "notice_0153";
    return err == Err_ALLIANCE_NAME_HAVE ? "notice_0072" : "";
}

std::string_view whatIsWrongWithAbbr(ErrCode err) {
    using namespace gErrDef;
    if (err == Err_ALLIANCE_CREATE_INPUT_LENS) return "notice_0074";
    if (err == Err_ALLIANCE_CREATE_INPUT_IIIEGAL_CHARACTER || err == Err_ALLIANCE_ABBR_ILLEGAL) return "notice_0154";
    return err == Err_ALLIANE_ABBR_HAVE ? "notice_0155" : "";
}
}  // namespace

// The last value of each field is the most letters it counts down from; for the abbreviation that
// is ALLIANCE_NAME_MIN.
allianceCreateView::allianceCreateView()
    : touchBaseView("allianceCreateView"),
      name_{child<engine::EditBox>("TextField_name"), child<engine::Text>("Text_errName"), &child<engine::Image>("Sprite_nameErr"),
            ALLIANCE_NAME_MAX},
      abbr_{child<engine::EditBox>("TextField_nickName"), child<engine::Text>("Text_errNickName"),
            &child<engine::Image>("Sprite_nickNameErr"), ALLIANCE_NAME_MIN},
      slogan_{child<engine::EditBox>("TextField_slogan"), child<engine::Text>("Text_errSlogan"), nullptr, ALLIANCE_DES_MAX} {
    bindBtnClose();
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_168"));
    // Goes over pointers because the handlers keep a reference to the field: they must refer to
    // the members, not to copies that end with the loop.
    for (const Field* field : {&name_, &abbr_, &slogan_}) listenTo(*field);
    initScroll();
    showFoundingPrice(condition_);
    // Shut until a check has passed both fields.
    setUsable(create_, false);
    onPress(create_, [this] { create(); });
    onlyWhile([] { return !VeskDGetCtrl<allianceMgr>().hasJoinAlliance(); });  // another one has let him in, and welcomes him
}

void allianceCreateView::onMessageListener() {
    VeskDAddMessage<MESSAGE_LORDINFO_UPDATE_BASE>(this, [this](auto&) { showFoundingPrice(condition_); });
    VeskDAddMessage<MESSAGE_ALLIACNE_CREATE_SUCCESS>(this, [this](auto& founded) { createSuccess(founded.name); });
    VeskDAddMessage<MESSAGE_ALLIANCE_CREATE_ERR_BACK>(this, [this](auto& refusal) { allianceInputErr(refusal.err); });
}

void allianceCreateView::listenTo(const Field& field) {
    field.showCount();
    field.box.onEvent([this, &field](engine::EditBox::Event event) {
        // Any event brings the plain counter back, so an old verdict doesn't stand beside changed
        // text.
        field.showCount();
        if (event == engine::EditBox::Event::Ended || event == engine::EditBox::Event::Return) updateCreateBtnTouchEnable();
    });
}

void allianceCreateView::Field::showCount() const {
    // With 20 allowed and 5 typed, it shows 15.
    counter.setText(i18n("common_text_364", {{"count", most - int(SubStringGetTotalIndex(box.text()))}}));
    counter.setColour(colours::cardText);
    if (mark) mark->setVisible(false);
}

/// On what he has typed: he may still come to an empty field.
void allianceCreateView::Field::showVerdict(ErrCode err, std::string_view textKey) const {
    // Resets text, colour and mark first, so an empty field ends up with the plain counter and no
    // mark.
    showCount();
    if (box.text().empty()) return;
    // Needs a field with a mark, so the slogan can't be passed here.
    mark->setVisible(true);
    mark->setFrame(err ? "icon_no" : "icon_yes");
    if (err) counter.setColour(colours::cardMissing);
    // Without a text key the remaining count stays, in the colour of the error if there is one.
    if (!textKey.empty()) counter.setText(i18n(textKey));
}

/// The form scrolls together with the languages under it.
void allianceCreateView::initScroll() {
    using Row = changeAllianceLanguageSingle;
    const bool hasLanguages = commonCheck::isOn("ALLIANCE_CREATE_LANGUAGE");
    auto& scroll = child<engine::ScrollView>("scrollView_content");
    engine::Node& form = child("panel_common");
    Row::Grid grid;
    // Never lower than the visible area. A form of 600 with 5 rows 60 apart needs 900, which
    // scrolls in a view of 800.
    const float height = std::max(scroll.size().h, form.size().h + (hasLanguages ? grid.rowsApart * float(Row::rowsOfGrid()) : 0));
    scroll.setContentSize({scroll.size().w, height}, engine::ScrollView::Hold::Start);
    // Heights count from the bottom, so the form is moved to the top and the spare room falls
    // below it.
    VeskDSetNodeTop(form, height);
    child("Text_alliance").setVisible(hasLanguages);
    if (!hasLanguages) return;

    // The languages begin where the form ends: at 900 - 600 = 300 in the same example.
    grid.first = {500, height - form.size().h};
    Row::addGrid(scroll.content(), grid, [this](Row& row, int language, bool) {
        // Only one row stays checked: the new one is stored and the one before it unchecked. The
        // first choice has none before it.
        if (Row* previous = std::exchange(curLanguage_, &row)) previous->setCheck(false);
        ownLanguage_ = language;
    });
}

void allianceCreateView::updateCreateBtnTouchEnable() {
    const auto& query = VeskDGetCtrl<allianceQuery>();
    const ErrCode ofName = query.reqCheckAllianceName(name_.box.text()), ofAbbr = query.reqCheckAllianceAbbr(abbr_.box.text());
    name_.showVerdict(ofName, whatIsWrongWithName(ofName));
    abbr_.showVerdict(ofAbbr, whatIsWrongWithAbbr(ofAbbr));
    // A code of zero means the input is fine.
    setUsable(create_, !ofName && !ofAbbr);
}

void allianceCreateView::create() {
    // Letters typed since the last finished input haven't been checked, so the button's state may
    // be out of date.
    updateCreateBtnTouchEnable();
    if (!create_.enabled()) return;
    // Where IsArClient() holds, the request may go out without a language.
    if (!IsArClient() && !ownLanguage_) return VeskDShowMsgTip(i18n("alliance_text_12_wib"));
    if (!VeskDEnoughGold(ownFoundingPrice())) return;
    VeskDGetCtrl<allianceMgr>().reqCreateAlliance(name_.box.text(), abbr_.box.text(), slogan_.box.text(), ownLanguage_);
    VeskDShowLoading(&node());
}

/// What concerns neither field is told by the main scene, like every refusal.
void allianceCreateView::allianceInputErr(ErrCode err) {
    // Comes before the codes are sorted, or a refusal about neither field would leave the loading
    // up.
    VeskDCloseLoading(&node());
    // The name is asked first, so a code that both functions know, such as the one for a wrong
    // length, shows at the name.
    if (const std::string_view wrong = whatIsWrongWithName(err); !wrong.empty()) name_.showVerdict(err, wrong);
    else if (const std::string_view wrong = whatIsWrongWithAbbr(err); !wrong.empty()) abbr_.showVerdict(err, wrong);
    else return;
    // The button stays shut until the next finished input runs the checks again.
    setUsable(create_, false);
}

void allianceCreateView::createSuccess(const std::string& name) {
    subjects_.clear();  // it stays behind the news
    VeskDCloseLoading(&node());
    VeskDShowMsgBox(i18n("common_text_649", {{"allianceName", name}}), i18n("common_text_204"), {},
                    [self = engine::WeakRef<allianceCreateView>(this)](int, commonPromptBox&) {
                        VeskDRemoveAllPrePanelFromManager(self.get());
                        const auto home = engine::create<allianceMainView>();
                        if (home->show()) home->click2View();
                    });
}
