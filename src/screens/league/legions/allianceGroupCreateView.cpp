#include "screens/league/legions/allianceGroupCreateView.h"

#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/alliance.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/text/unicode.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceGroupCreateView)

static constexpr engine::Colour plainWarning = colours::cardText, loudWarning = colours::cardMissing;

allianceGroupCreateView::allianceGroupCreateView() : touchBaseView("allianceGroupCreateView") {
    field_.onEvent([this](engine::EditBox::Event event) { typed(event); });
    mark_.setVisible(false);
    warning_.setText(i18n("pyramid_text_23"));
    warning_.setColour(plainWarning);
    // The finger that goes down on the button has the name checked; the answer may still disable it.
    engine::observeTouch(ok_, [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began && ok_.enabled()) checkName();
    });
    ok_.onClick([this] { confirm(); });
    begin("pyramid_btn_02");
}

void allianceGroupCreateView::begin(std::string_view title) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n(title));
    setUsable(ok_, false);
}
void allianceGroupCreateView::initCreate() {
    legionId_.reset();
    begin("pyramid_btn_02");
}
void allianceGroupCreateView::initChangeName(int64_t legionId) {
    legionId_ = legionId;
    begin("pyramid_title_03");
}
void allianceGroupCreateView::open(const engine::Value& record) {
    if (const auto legion = record["legionId"].whole()) initChangeName(*legion);
    else initCreate();
}

void allianceGroupCreateView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_CREATE_SUCCESS>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        closePanel();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_CREATE_ERR_BACK>(this, [this](auto& refusal) {
        showVerdict(refusal.err);
        setUsable(ok_, false);
        VeskDCloseLoading(&node());
    });
}

void allianceGroupCreateView::typed(engine::EditBox::Event event) {
    check_.forget();
    mark_.setVisible(false);
    warning_.setColour(plainWarning);
    warning_.setText(i18n("common_text_364", {{"count", MAX_NICKNAME_LEN - int(engine::toUtf32(field_.text()).size())}}));
    const bool isLeft = event == engine::EditBox::Event::Ended && !field_.text().empty();
    if (isLeft || event == engine::EditBox::Event::Return) checkName();
}

void allianceGroupCreateView::checkName() {
    check_.ask([this] { VeskDGetCtrl<pyramidWarCtrl>().newSetLegionNameReq(legionId_, field_.text(), false); },
               [this](bool accepted) {
                   if (accepted) showVerdict(gErrDef::Err_None);
               });
    setUsable(ok_, true);
}

void allianceGroupCreateView::confirm() {
    VeskDPlaySound();
    auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    if (legionId_) league.newSetLegionNameReq(legionId_, field_.text(), true);
    else league.reqCreateLegion(field_.text());
    VeskDShowLoading(&node());
}

void allianceGroupCreateView::showVerdict(ErrCode err) {
    mark_.setVisible(true);
    mark_.setFrame(err ? "icon_no.png" : "icon_yes.png");
    warning_.setColour(err ? loudWarning : plainWarning);
    if (err == gErrDef::Err_ALLIANCE_CREATE_INPUT_LENS) warning_.setText(i18n("pyramid_text_24"));
    if (err == gErrDef::Err_ALLIANCE_CREATE_INPUT_IIIEGAL_CHARACTER || err == gErrDef::Err_ALLIANCE_NAME_ILLEGAL)
        warning_.setText(i18n("privilege_text_93"));
    if (err == gErrDef::Err_ALLIANCE_NAME_HAVE) warning_.setText(i18n("pyramid_tips_15"));
}
