/*
 * Looks up a typed key and lists what it gives in each language of a fixed table, one row per
 * entry. The constructor only labels the widgets and wires the search button. Each click runs
 * initScroll, which reads the key as it stands then, empties the list and builds it anew, so no
 * result is carried from one search to the next.
 */
#include "screens/developer/testPanels/checkMultiLanguageView.h"

#include "base/lists.h"
#include "base/text/allLanguages.h"
#include "engine/scene/part.h"
#include "state/developer/cheatCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(checkMultiLanguageView)

/// The tables in the order of the rows, and the language of each.
static constexpr std::pair<std::string_view, std::string_view> tables[] = {
    {"zh_cn(简体中文)", "zh-CN"}, {"en(英文)", "en"},     {"arab(阿语)", "ar"},   {"cn(简体中文)", "zh-CN"}, {"zh_tw(繁体中文)", "zh-TW"},
    {"fa(波斯语)", "fa"},         {"es(西班牙语)", "es"}, {"tr(土耳其语)", "tr"}, {"fr(法语)", "fr"},        {"de(德语)", "de"},
    {"pt(葡萄牙语)", "pt"},       {"it(意大利语)", "it"}, {"ru(俄语)", "ru"},     {"ro(罗马尼亚语)", "ro"},  {"ja(日语)", "ja"},
    {"id(印尼语)", "id"},         {"vi(越南语)", "vi"},   {"pl(波兰语)", "pl"},   {"ko(韩语)", "ko"},
};

checkMultiLanguageView::checkMultiLanguageView() : touchBaseView("checkMultiLanguageView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").hideTitle();
    child<engine::Text>("Text_table").setText("多语言表名");
    child<engine::Text>("Text_languange").setText("翻译在下面呢");
    key_.setMaxLength(100);
    key_.setPlaceholder("输入多语言的key, 谢谢");
    search_.setTitle("搜一搜");
    search_.onClick([this] {
        VeskDPlaySound();
        initScroll();
    });
}

// The cheat check comes first, so the base class is asked only when cheats are allowed.
bool checkMultiLanguageView::judgeShowPanelPower() const { return cheatCtrl::mayCheat() && touchBaseView::judgeShowPanelPower(); }

void checkMultiLanguageView::initScroll() {
    constexpr float rowHeight = 80, gap = 10;
    const std::string key = key_.text();
    const std::map<std::string, std::string> texts = textInAllLanguages(key);
    const engine::Size view = rows_.size();
    // Never lower than the view, so the rows start at its top edge even when they don't fill it.
    // The 19 rows of 80 need 1520.
    const float height = std::max(rowHeight * float(std::size(tables)), view.h);
    rows_.content().removeChildren();
    rows_.setContentSize({view.w, height});
    // Rows go from the upper edge down, and y grows upwards: with a height of 1520 they stand at
    // 1520, 1440 and so on to 80.
    float y = height;
    for (const auto& [table, language] : tables) {
        engine::Node& row = rows_.content().add(shownCopy(rowTemplate_));
        row.setPosition({view.w / 2, y});
        y -= rowHeight;
        auto &name = engine::part<engine::Text>(row, "text_tableName"), &text = engine::part<engine::Text>(row, "text_translante");
        name.setText(std::string(table) + "：");
        // Measured only after the name is set, since the text begins 10 past the drawn name and
        // takes what is left of the row, less 10 at its end.
        const float x = name.position().x + name.drawnSize().w + gap;
        text.setPosition({x, text.position().y});
        text.setSize({row.size().w - x - gap, text.size().h});
        engine::TextStyle style = text.style();
        style.byPlayer = true;  // as it stands in the table, whatever its language
        text.setStyle(style);
        // The rows zh_cn and cn both ask for zh-CN and so show the same text.
        text.setText(valueIn(texts, std::string(language), key));
    }
    rows_.scrollTo(engine::ScrollView::Edge::Top);
}
