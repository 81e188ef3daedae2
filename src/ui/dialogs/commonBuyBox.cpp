/*
 * Asks whether to pay a price and passes the answer on with the state of an optional tick.
 * initData() fills the box from BuyBoxData and ends in arrange(), which stacks the visible rows
 * and sizes the card. Agreeing runs through confirm(), closing through the close callback; both
 * end in exitView(), which gives up the handler as it calls it. The second button bypasses that
 * path and calls useTool_ instead. updateGold() colours the price while judges() decides whether
 * gold is checked on agreeing, and the two rules differ.
 */
#include "ui/dialogs/commonBuyBox.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/records/player.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/object/value.h"
#include "state/descriptions/msgNotice.h"
#include "state/realm/answers.h"
#include "ui/costs.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemUse.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(commonBuyBox)

commonBuyBox::commonBuyBox() : touchBaseView("commonBuyBox") {
    openMsgBoxMode();
    box_.setTitleName(i18n("common_text_attention"));
    buy_.onClick([this] { confirm(); });
    tool_.setVisible(false);
    tool_.onClick([this] {
        VeskDPlaySound();
        // The handler is dropped before closing, so that the close callback can't report a cancel
        // for a player who chose the other way to pay.
        answer_ = {};
        closePanel();
        useTool_(MSGBOX_CALLBACK_YES);
    });
    checkBox_.onChange([this](bool on) {
        if (on) VeskDPlaySound();
        ticked(on);
    });
    // Closing the box without a decision counts as a cancel.
    setCloseCallBack([this](int) { exitView(MSGBOX_CALLBACK_CANCEL); });
}

void commonBuyBox::open(const engine::Value& record) {
    BuyBoxData data{.msg = i18n(record.value("msg", "common_text_315"), {{"name", i18n("item_name_500501")}}),
                    .gold = record.value("gold", int64_t{250})};
    // A record with "full" shows the optional rows as well: a time of 5400 seconds, which is an
    // hour and a half, a tick and the second button.
    if (record.value("full", false)) {
        data.costTime = 5400;
        data.checkTip = i18n("coffeeCraftsman_text_27");
        setUseToolStyle([](int) {});
    }
    initData(std::move(data));
}

void commonBuyBox::onMessageListener() {
    // The player's gold may change while the box is open, so the price is coloured anew.
    VeskDAddMessage<MESSAGE_LORDINFO_UPDATE_BASE>(this, [this](auto&) { updateGold(); });
}

// The gold has three states: absent hides caption and price and gives the button another title and
// look, 0 shows a text in place of the number, and other amounts are written with separators.
void commonBuyBox::initData(BuyBoxData showData) {
    data_ = std::move(showData);
    setMessage();
    gold_.setText(data_.gold == 0 ? i18n("common_text_049") : formatnumberthousands(data_.gold.value_or(0)));
    caption_.setText(data_.title.empty() ? i18n("common_text_054") : data_.title);
    if (!data_.gold) buy_.setTitle(i18n("common_text_204"));
    buy_.setFrames(data_.gold ? buttonFrames::pay : buttonFrames::doIt);
    caption_.setVisible(data_.gold.has_value());
    price_.setVisible(data_.gold.has_value());
    updateGold();
    // This follows updateGold() because isEnough may overrule its colour, and precedes the
    // centring because another icon or scale changes the width of the price.
    if (data_.parameter) setParameter(*data_.parameter);
    VeskDToCenter(price_, 8, VeskDFIsRA());

    time_.setVisible(data_.costTime.has_value());
    timeText_.setText(VeskDConvertSecondToString(data_.costTime.value_or(0)));
    VeskDToCenter(time_, 8, VeskDFIsRA());

    check_.setVisible(!data_.checkTip.empty());
    if (check_.visible()) {
        checkTip_.setText(data_.checkTip);
        // A tip wider than 400 is put into a field of 400 by 60; a shorter one keeps its own size.
        if (VeskDGetTextLen(checkTip_) > 400) VeskDSetTextWidthHeight(checkTip_, {400, 60});
        checkBox_.setChecked(data_.isCheck);
        // The starting state is written to the shared flags at once, so merely opening the box
        // with isCheck false already resets the flag that belongs to its panel.
        ticked(data_.isCheck);
        VeskDToCenter(check_, 10, VeskDFIsRA());
    }
    arrange();
}

// Call it after initData(), because the price asked is noted here and not read again. With 250
// asked, the box stays at 250 or less and closes at 251; without a price the limit is 0.
void commonBuyBox::onlyAt(std::function<int64_t()> price) {
    closeWithPrice(*this, [price = std::move(price), asked = data_.gold.value_or(0)] { return price() <= asked; });
}

void closeWithPrice(basePanel& question, std::function<bool()> holds) {
    question.onlyWhile(std::move(holds), msgNotice::getTipCode(offerChanged));
}

void commonBuyBox::setMessage() {
    // The caller's own message is used unless htmlParam is given; then the sentence is built from
    // two amounts, in green, and two names.
    if (!data_.htmlParam) return message_.setMarkup(data_.msg);
    const engine::SpanStyle green{.colour = colours::cardGood};
    const auto& [have, haveName, get, getName] = *data_.htmlParam;
    message_.setMarkup(
        i18n_html("equipment_tips_02", {{"var1", have, green}, {"var2", haveName}, {"var3", get, green}, {"var4", getName}}));
}

void commonBuyBox::setParameter(const BuyBoxData::Parameter& parameter) {
    if (!parameter.icon.empty()) icon_.setFrame(parameter.icon);
    // The icon is scaled to 85 percent of the given width: for a width of 100 and an icon 50 wide,
    // 85 / 50 gives 1.7.
    if (parameter.width > 0) icon_.setScale(parameter.width * 0.85f / icon_.size().w);
    if (parameter.isEnough) showPayable(gold_, true, COLOR3::WHITE);
    // If the item covers the payment, paidWithItem_ stops both the colouring and the check of the
    // gold.
    if (parameter.itemID) paidWithItem_ = buy_.attach<commonItemUse>().initData(parameter.itemID, data_.gold.value_or(0));
}

void commonBuyBox::updateGold() {
    // Parameters that leave isNeedJudge open count as false here but as true in judges(): the
    // price then isn't coloured by the gold at hand, yet the gold is still checked on agreeing.
    const bool colours = !data_.parameter || data_.parameter->isNeedJudge.value_or(false);
    if (colours && data_.gold && !paidWithItem_) showPayable(gold_, VeskDEnoughGold(*data_.gold, true), COLOR3::WHITE);
}

bool commonBuyBox::judges() const {
    return data_.gold && !paidWithItem_ && (!data_.parameter || data_.parameter->isNeedJudge.value_or(true));
}

void commonBuyBox::setBtnBuy(bool isCanBuy) { setUsable(buy_, isCanBuy); }

void commonBuyBox::setUseToolStyle(engine::Fn<int> handler, std::string_view btnLang) {
    useTool_ = std::move(handler);
    tool_.setTitle(btnLang.empty() ? i18n("common_text_3527") : std::string(btnLang));
    tool_.setVisible(true);
    // The buy button has to leave the middle now that there are two.
    arrange();
}

/// The tick outlives the box: screens read it to know whether to ask again.
void commonBuyBox::ticked(bool isCheck) {
    data_.isCheck = isCheck;
    if (data_.isInmediaGold) IS_SELECT_LOGIN_NOTICE = isCheck;
    // This flag is the only one stored the other way round: a tick sets it to false.
    if (data_.panelName == "chatMsgMgr") IS_BLOCK_USERS_CHAT = !isCheck;
    static const std::map<std::string_view, bool*> flags = {
        {"equipBaptizeView", &IS_LEVEL_4_WASH_FACE_USED_CONFIRM},
        {"equipSetsMaterialsView2", &IS_LEVEL_4_WASH_FACE_USED_CONFIRM},
        {"equipBaptizeView2", &IS_TEN_WASH_FACE_USED_CONFIRM},
        {"equipSetsMaterialsView", &IS_COMPOUND_ORANGE_MATERIALS},
    };
    // Panels that aren't in the table leave these flags alone. Two names share one flag, so a tick
    // in either counts for both.
    if (const auto flag = flags.find(data_.panelName); flag != flags.end()) *flag->second = isCheck;
}

void commonBuyBox::confirm() {
    // Disabled first, so that a second tap can't confirm twice.
    buy_.setEnabled(false);
    VeskDPlaySound();
    if (closesAsEnded()) return;
    // Where judges() is false, agreeing is enough and the gold isn't looked at. It also ensures
    // that there is a price before that is read.
    const bool pays = !judges() || VeskDEnoughGold(*data_.gold);
    closePanel();
    exitView(pays ? MSGBOX_CALLBACK_YES : MSGBOX_CALLBACK_CANCEL);
}

// The handler is taken out before it runs, so a later call, even one made from within it, doesn't
// answer a second time.
void commonBuyBox::exitView(int result) { std::exchange(answer_, {})(result, data_.isCheck); }

/// From below: the buttons, then on the card time, tick and message. The time stands over the button of the way that takes it.
void commonBuyBox::arrange() {
    constexpr float foot = 120, inCard = 16, line = 44, apart = 120;
    const float width = box_.getSize().w, middle = width / 2;
    const float side = tool_.visible() ? VeskDFSign(apart) : 0;
    buy_.setPosition({middle + side, foot / 2 + 4});
    tool_.setPosition({middle - side, foot / 2 + 4});
    // With time and tick visible, y starts at 136, the rows stand at 158 and 202 and the message
    // begins at 224. Hidden rows take no room.
    float y = foot + inCard;
    for (engine::Node* row : {&time_, &check_}) {
        if (!row->visible()) continue;
        row->setPosition({row == &time_ ? middle - side : middle, y + line / 2});
        y += line;
    }
    // A short message still gets a height of 84, so the card doesn't collapse around a single
    // line.
    const float text = std::max(84.f, message_.drawnSize().h);
    message_.setPosition({middle, y + text / 2});
    const engine::Size size{width, y + text + inCard + commonPopBox::cardTop};
    box_.setSize(size);
    box_.showCard(foot);
    closeButton_.setPosition({closeButton_.position().x, size.h - 8});
    layoutRoot()->setSize(size);
}
