#include "ui/widgets/lists/LoadMoreLine.h"

#include "base/text/i18n.h"

LoadMoreLine::LoadMoreLine(engine::VirtualList& list, engine::Text& line, Margins margins, engine::Fn<> loadPage)
    : list_(list), line_(line), margins_(margins) {
    list.content().add(line.detach());
    line.setPosition({list.size().w / 2, (margins.bottom + margins.line) / 2});
    list.onArmed([&line](bool armed) { line.setText(i18n(armed ? "common_text_084" : "common_text_089")); });
    list.onMore([this, loadPage] {
        line_.setVisible(false);
        page_.ask(loadPage, [this](bool accepted) {
            if (!accepted) setMore(true);
        });
    });
    setMore(false);
}

void LoadMoreLine::setMore(bool thereIsMore) {
    line_.setVisible(thereIsMore);
    line_.setText(i18n("common_text_089"));
    list_.setPadding(margins_.top, margins_.bottom + (thereIsMore ? margins_.line : 0));
    list_.setMore(thereIsMore);
}
