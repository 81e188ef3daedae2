#include "ui/dialogs/gameWebView.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "ui/viewClass.h"

REGISTER_VIEW(gameWebView)

namespace {
void replaceAll(std::string& text, std::string_view old, std::string_view fresh) {
    for (size_t at = 0; (at = text.find(old, at)) != text.npos; at += fresh.size()) text.replace(at, old.size(), fresh);
}

/// One paragraph for each block of the page.
std::vector<engine::Markup> textsOf(std::string_view html) {
    static constexpr std::string_view unseen[] = {"head", "script", "style"},
                                      blocks[] = {"p", "/p", "div", "/div", "br", "br/", "li", "tr", "h1", "h2", "h3", "/h1", "/h2", "/h3"};
    std::vector<engine::Markup> texts;
    std::string text;
    const auto end = [&] {
        for (const auto& [entity, letter] :
             {std::pair{"&nbsp;", " "}, {"&lt;", "<"}, {"&gt;", ">"}, {"&quot;", "\""}, {"&#39;", "'"}, {"&amp;", "&"}})
            replaceAll(text, entity, letter);
        const size_t first = text.find_first_not_of(" \t\r\n"), last = text.find_last_not_of(" \t\r\n");
        if (first != text.npos) texts.emplace_back(text.substr(first, last + 1 - first));
        text.clear();
    };
    while (!html.empty()) {
        const size_t tag = std::min(html.find('<'), html.size());
        text += html.substr(0, tag);
        html.remove_prefix(tag);
        if (html.empty()) break;
        const std::string_view name = html.substr(1, html.find_first_of(" \t\r\n>", 1) - 1);
        html.remove_prefix(std::min(html.size(), html.find('>')) + (html.find('>') < html.size()));
        if (std::ranges::count(blocks, name)) end();
        if (std::ranges::count(unseen, name)) html.remove_prefix(std::min(html.size(), html.find("</" + std::string(name))));
    }
    end();
    return texts;
}
}  // namespace

void gameWebView::initData(const std::string& title, std::string_view html) {
    commonFixPopWindow::initData(title, textsOf(html), {}, {.showArrow = true, .autoHeight = true});
}

void gameWebView::open(const engine::Value& record) {
    initData(i18n(record.value("title", "common_text_notice")), record.value("html", "<p>" + i18n("common_text_maintenance") + "</p>"));
}
