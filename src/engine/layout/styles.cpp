/*
 * Gives nodes made in code the text styles and the empty-list notice that are authored as layouts.
 * Both functions go through the layout files, and a missing style leaves the default look.
 */
#include "engine/layout/styles.h"

#include "engine/dev/log.h"
#include "engine/layout/elements.h"
#include "engine/layout/layout.h"
#include "engine/list/emptyNotice.h"
#include "engine/list/virtualList.h"

namespace engine {
TextStyle textStyle(std::string_view name) {
    const auto file = LayoutFile::find(stylesName);
    const Element* element = file ? file->named(name) : nullptr;
    TextStyle style;
    if (!element) return logOnce(LogLevel::Error, "layout", "there is no style " + std::string(name)), style;
    // Attributes whose taker isn't a StyleField, such as those for a node, are passed over.
    for (const Element::Stated& each : element->attributes())
        if (const auto* field = std::get_if<StyleField>(&each.taker->set)) (*field)(style, Attribute(*file, *element, each));
    return style;
}

void setEmptyNotice(Node& list, std::string_view text, std::string_view layout) {
    constexpr float margins = 48;
    // The old notice goes before the text is looked at, so an empty text just removes it.
    if (Node* before = emptyNoticeOf(list)) before->remove();
    const Ref<Node> notice = text.empty() ? nullptr : loadLayout(layout.empty() ? emptyNoticeName : layout);
    if (!notice) return;
    if (auto* words = notice->find<Text>("Text_empty")) {
        words->setText(text);
        words->setSize({std::min(words->size().w, list.size().w - margins), 0});
    }
    notice->name = emptyNoticeName;
    list.add(notice, 1);
    const auto* rows = dynamic_cast<VirtualList*>(&list);
    // A VirtualList that hasn't been filled yet keeps the notice hidden.
    showEmptyNotice(list, !rows || (rows->isFilled() && rows->count() == 0));
}
}  // namespace engine
