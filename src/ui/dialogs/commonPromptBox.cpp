#include "ui/dialogs/commonPromptBox.h"

#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(commonPromptBox)

namespace {
constexpr float lowestMessage = 84, highestMessage = 400, inCard = 16;
}  // namespace

commonPromptBox::commonPromptBox() : touchBaseView("commonPromptBox") {
    box_.showCard();
    yes_.onClick([this] { press(MSGBOX_CALLBACK_YES); });
    no_.onClick([this] { press(MSGBOX_CALLBACK_NO); });
    other_.onClick([this] { press(MSGBOX_CALLBACK_OTHER); });
}

void commonPromptBox::open(const engine::Value& record) {
    PromptOptions options;
    if (const std::string title = record.value("title", ""); !title.empty()) options.title = title;
    initData({.msg = i18n(record.value("msg", "common_text_3500"), {{"food", "500K"}, {"wood", "500K"}}),
              .yes = i18n(record.value("yes", "")),
              .no = i18n(record.value("no", "common_text_185")),
              .data = options});
}

void commonPromptBox::initData(PromptData data) {
    data_ = std::move(data);
    const PromptOptions& options = data_.data;
    showPanelPowerValue = options.basePanelPowerValue.value_or(showPanelPowerValue);
    isCantCloseByReturn = options.canNotBtnClose;
    closeButton_.setVisible(!options.canNotBtnClose);

    yes_.setTitle(data_.yes.empty() ? i18n("common_text_204") : data_.yes);
    no_.setTitle(data_.no);
    other_.setTitle(options.otherBtn.value_or(""));
    if (!options.yesStyle.normal.empty()) yes_.setFrames(options.yesStyle.normal);
    if (!options.noStyle.normal.empty()) no_.setFrames(options.noStyle.normal);
    no_.setVisible(!data_.no.empty());
    other_.setVisible(options.otherBtn.has_value());
    box_.setTitleName(options.title.value_or(i18n("common_text_attention")));

    engine::TextStyle style = message_.style();
    style.align = options.align.value_or(engine::Align::Centre);
    message_.setStyle(style);
    setMessage(data_.msg);
}

void commonPromptBox::setTimerText(std::string_view key, PriceTimer timer) {
    const auto show = [this, key = std::string(key), timer, begun = serverTime()] {
        const double left = std::max(0.0, timer.curTime - double(serverTime() - begun));
        setMessage(i18n(key, {{"num", int64_t(std::max(1.0, std::floor(timer.gold * left / timer.totalTime)))}}));
    };
    show();
    VeskdCreateTimer(id(), [show](float) { show(); });
}

void commonPromptBox::setMessage(const engine::Markup& text) {
    message_.setMarkup(text);
    arrange();
}

/// The box is as high as its message needs, up to a point: then the message scrolls.
void commonPromptBox::arrange() {
    const engine::VAlign vertical = data_.data.valign.value_or(engine::VAlign::Centre);
    const float lowest = vertical == engine::VAlign::Centre ? lowestMessage : 0;  // elsewhere a few words would hang in a bare card
    const float text = message_.drawnSize().h + 12, shown = std::clamp(text, lowest, highestMessage);
    const engine::Size size{box_.getSize().w, commonPopBox::buttonsFoot + shown + 2 * inCard + commonPopBox::cardTop};
    box_.setSize(size);
    scroll_.setSize({scroll_.size().w, shown});
    scroll_.setPosition({size.w / 2, commonPopBox::buttonsFoot + inCard + shown / 2});
    scroll_.setContentSize({scroll_.size().w, std::max(text, shown)}, engine::ScrollView::Hold::Top);
    const float spare = std::max(0.f, shown - text) / 2;
    const float moved = vertical == engine::VAlign::Top ? spare : vertical == engine::VAlign::Bottom ? -spare : 0;
    message_.setPosition({scroll_.size().w / 2, std::max(text, shown) / 2 + moved});
    closeButton_.setPosition({closeButton_.position().x, size.h - 8});
    layoutRoot()->setSize(size);

    std::vector<engine::Button*> buttons;
    for (engine::Button* button : {&yes_, &other_, &no_})
        if (button->visible()) buttons.push_back(button);
    const bool isCrowded = buttons.size() > 2;
    const float width = isCrowded ? 156 : 210, gap = 14;
    constexpr float crowdedTitle = 15;                                     // in which each of three stands on one line
    const float side = yes_.position().x < no_.position().x ? 1.f : -1.f;  // yes stands where reading ends
    for (size_t i = 0; i < buttons.size(); ++i) {
        engine::TextStyle title = buttons[i]->title().style();
        if (isCrowded) title.size = crowdedTitle;
        buttons[i]->title().setStyle(title);
        buttons[i]->setSize({width, buttons[i]->size().h});
        buttons[i]->setPosition({size.w / 2 + side * (float(i) - float(buttons.size() - 1) / 2) * (width + gap), commonPopBox::buttonsY});
    }
}

void commonPromptBox::press(int result) {
    if (!data_.noSound) VeskDPlaySound();
    if (closesAsEnded()) return;
    agreeTo(price_);
    if (data_.data.canNotClose && data_.handle) return data_.handle(result, *this);
    closePanel();
    answer(result);
}

void commonPromptBox::answer(int result) {
    if (!std::exchange(answered_, true)) data_.handle(result, *this);
}

/// Without a sender the one who asked closes it, who needs no answer.
void commonPromptBox::close(engine::Node* sender, engine::Phase phase) {
    if (phase != engine::Phase::Ended || (sender && isCantCloseByReturn)) return;
    closePanel();
    if (sender) answer(MSGBOX_CALLBACK_CANCEL);
}
