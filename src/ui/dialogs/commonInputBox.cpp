#include "ui/dialogs/commonInputBox.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(commonInputBox)

commonInputBox::commonInputBox() : touchBaseView("commonInputBox") {
    ok_.setTitle(i18n("common_text_204"));
    ok_.onClick([this] { confirm(); });
    cancel_.setTitle(i18n("common_text_185"));
    cancel_.onClick([this] {
        VeskDPlaySound();
        closePanel();
    });
}

void commonInputBox::open(const engine::Value& record) {
    initData({.title = i18n(record.value("title", "common_text_inputTitle")),
              .text = record.value("text", ""),
              .detail = i18n(record.value("detail", "common_text_inputDetail")),
              .maxLength = record.value("maxLength", 16)});
}

void commonInputBox::initData(InputBoxData data) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(data.title);
    child<engine::Text>("Text_detail").setText(data.detail);
    field_.setMaxLength(data.maxLength);
    if (data.noUseDefault) field_.setPlaceholder(data.text);
    else field_.setText(data.text);
    handler_ = std::move(data.handler);
}

void commonInputBox::confirm() {
    VeskDPlaySound();
    sent_.ask([this] { handler_(field_.text()); },
              [this](bool accepted) {
                  if (accepted) closePanel();
              });
    if (!sent_.isOpen()) closePanel();  // nobody had to be asked
}
