#include "screens/chat/liveRoom/djMsgScreenView.h"

#include <charconv>

#include "base/text/i18n.h"
#include "screens/chat/liveRoom/liveRoom.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(djMsgScreenView)

djMsgScreenView::djMsgScreenView() : touchBaseView("djMsgScreenView"), screenPoint_(liveRoom().getScreenPoint()) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("Anchor_text_34"));
    child<engine::Text>("Text_point").setText(i18n("Anchor_text_64", {{"value", ""}}));
    ok_.setTitle(i18n("common_text_204"));
    ok_.onClick([this] { save(); });
    field_.setText(std::to_string(screenPoint_));
    field_.onEvent([this](engine::EditBox::Event) {
        field_.setText(std::to_string(typed()));
        checkOk();
    });
    checkOk();
}

/// What is no number counts as 0.
int64_t djMsgScreenView::typed() const {
    constexpr int64_t most = 9999;
    const std::string& text = field_.text();
    int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error == std::errc::result_out_of_range) return most;
    return error == std::errc() && end == text.data() + text.size() ? std::clamp<int64_t>(number, 0, most) : 0;
}

void djMsgScreenView::checkOk() {
    const bool isNew = typed() != screenPoint_;
    setUsable(ok_, isNew);
}

void djMsgScreenView::save() {
    VeskDPlaySound();
    const bool isSet = liveRoom().setScreenPoint(typed());
    VeskDShowMsgTip(i18n(isSet ? "Anchor_text_36" : "Anchor_text_18"));
    closePanel();
}
