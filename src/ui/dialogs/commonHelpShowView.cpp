#include "ui/dialogs/commonHelpShowView.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(commonHelpShowView)

commonHelpShowView::commonHelpShowView() {
    ok_.setVisible(true);
    ok_.onClick([this] {
        VeskDPlaySound();
        closePanel();
    });
}

void commonHelpShowView::open(const engine::Value& record) {
    std::string all = i18n(record.value("msg", ""));
    if (all.empty())
        for (const char* id : {"1001", "1002", "1003", "1004"}) all += i18n("res_des_" + std::string(id)) + "\n\n";
    setMsg(i18n(record.value("title", "res_name_1001")), all);
}

void commonHelpShowView::setMsg(std::string_view title, const engine::Markup& message, engine::Align align) {
    constexpr float height = 250;
    box_.setTitleName(title);
    write({{message}}, {.align = align});
    fit(height, height);
}
