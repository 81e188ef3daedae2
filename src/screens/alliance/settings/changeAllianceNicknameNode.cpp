#include "base/constants/allianceMenuDef.h"
#include "base/constants/constValue.h"
#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/text/unicode.h"
#include "state/alliance/allianceQuery.h"
#include "state/alliance/allianceSetting.h"
#include "ui/costs.h"
#include "ui/panels/asking.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

namespace {
/// What tells the name from the abbreviation.
struct NameKind {
    std::string_view title, notice;
    int64_t price;
    int longest;
    ErrCode (allianceQuery::*check)(std::string_view) const;
    void (allianceSetting::*send)(const std::string&);
    std::map<ErrCode, std::string_view> faults;
};

const NameKind allianceNameKind{"common_text_248",
                                "common_text_174",
                                gConstValue::ALLIANCE_MODIFY_ALLIANCE_NAME_GOLD,
                                ALLIANCE_NAME_MAX,
                                &allianceQuery::reqCheckAllianceName,
                                &allianceSetting::reqModifyName,
                                {{gErrDef::Err_ALLIANCE_CREATE_INPUT_LENS, "notice_0070"},
                                 {gErrDef::Err_ALLIANCE_CREATE_INPUT_IIIEGAL_CHARACTER, "notice_0153"},
                                 {gErrDef::Err_ALLIANCE_NAME_ILLEGAL, "notice_0153"},
                                 {gErrDef::Err_ALLIANCE_NAME_HAVE, "notice_0072"}}};
const NameKind allianceAbbrKind{"common_text_249",
                                "common_text_176",
                                gConstValue::ALLIANCE_MODIFY_ALLIANCE_ABBT_GOLD,
                                ALLIANCE_NAME_MIN,
                                &allianceQuery::reqCheckAllianceAbbr,
                                &allianceSetting::reqModifyAbbr,
                                {{gErrDef::Err_ALLIANCE_CREATE_INPUT_LENS, "notice_0074"},
                                 {gErrDef::Err_ALLIANCE_CREATE_INPUT_IIIEGAL_CHARACTER, "notice_0154"},
                                 {gErrDef::Err_ALLIANCE_ABBR_ILLEGAL, "notice_0154"},
                                 {gErrDef::Err_ALLIANE_ABBR_HAVE, "notice_0155"}}};
}  // namespace

/// The setting of the alliance's name, or of its abbreviation. A new one is paid in gold.
class changeAllianceNicknameNode : public baseView {
public:
    explicit changeAllianceNicknameNode(engine::Body body = "changeAllianceNicknameNode");
    void initData(int nodeTag);  // gaSettings::NAME or NICKNAME
    void open(const engine::Value& record) override { initData(record.value("kind", gaSettings::NAME)); }
    void onMessageListener() override;

private:
    void showCounter();
    bool updateChangeBtnTouchEnable();
    void updateErr(ErrCode err);
    void btnClickCallBack();

    const NameKind* kind_ = &allianceNameKind;
    Asking new_;
    engine::EditBox& field_ = child<engine::EditBox>("TextField_name");
    engine::Text& verdict_ = child<engine::Text>("Text_err");
    engine::Image& mark_ = child<engine::Image>("Sprite_err");
    commonGoldNormalBtn& change_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_change");
};

REGISTER_VIEW(changeAllianceNicknameNode)

changeAllianceNicknameNode::changeAllianceNicknameNode(engine::Body body)
    : baseView(furnished(std::move(body), "changeAllianceNicknameNode")) {
    onPress(change_.getBtnInstance(), [this] { btnClickCallBack(); });
    field_.onEvent([this](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Changed) showCounter();
        if (event == engine::EditBox::Event::Ended) updateChangeBtnTouchEnable();
    });
}

void changeAllianceNicknameNode::initData(int nodeTag) {
    kind_ = nodeTag == gaSettings::NICKNAME ? &allianceAbbrKind : &allianceNameKind;
    child<engine::Text>("Text_title").setText(i18n(kind_->title));
    child<engine::Text>("Text_notice").setText(i18n(kind_->notice));
    change_.initData({.title = i18n("common_text_243"), .gold = kind_->price});
    setUsable(change_.getBtnInstance(), false);
    field_.setMaxLength(kind_->longest);
    showCounter();
}

void changeAllianceNicknameNode::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_CREATE_ERR_BACK>(this, [this](auto& refusal) { updateErr(refusal.err); });
}

void changeAllianceNicknameNode::showCounter() {
    mark_.setVisible(false);
    verdict_.setColour(colours::quiet);
    verdict_.setText(i18n("common_text_364", {{"count", kind_->longest - std::ssize(engine::toUtf32(field_.text()))}}));
}

bool changeAllianceNicknameNode::updateChangeBtnTouchEnable() {
    const ErrCode err = (VeskDGetCtrl<allianceQuery>().*kind_->check)(field_.text());
    updateErr(err);
    mark_.setVisible(true);
    return err == gErrDef::Err_None;
}

void changeAllianceNicknameNode::updateErr(ErrCode err) {
    const bool accepted = err == gErrDef::Err_None;
    mark_.setFrame(accepted ? "icon_g.png" : "icon_no.png");
    verdict_.setColour(accepted ? colours::quiet : colours::missing);
    if (kind_->faults.contains(err)) verdict_.setText(i18n(kind_->faults.at(err)));
    setUsable(change_.getBtnInstance(), accepted);
}

void changeAllianceNicknameNode::btnClickCallBack() {
    if (!updateChangeBtnTouchEnable() || !VeskDEnoughGold(kind_->price)) return;
    setUsable(change_.getBtnInstance(), false);
    const auto request = [name = field_.text(), send = kind_->send] { (VeskDGetCtrl<allianceSetting>().*send)(name); };
    new_.ask(request, [this](bool accepted) {
        if (!accepted) return void(updateChangeBtnTouchEnable());  // to be changed or sent again
        field_.setText({});
        showCounter();
    });
}
