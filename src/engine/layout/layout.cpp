#include "engine/layout/layout.h"

#include "engine/layout/elements.h"
#include "engine/layout/place.h"
#include "engine/layout/styles.h"
#include "engine/list/scrollView.h"
#include "engine/list/virtualList.h"
#include "engine/text/language.h"

namespace engine {
namespace {
constexpr int deepest = 16;  // layouts within layouts: more is a circle
int depth = 0;

void playByItself(Node& node, const Element& element) {
    const std::string_view play = element.word("play");
    if (node.timeline() && !play.empty()) node.timeline()->playByItself(play == "loop");
}

/// The children as authored, but those with an `order` change places among themselves until they stand in it.
std::vector<const Element*> orderedChildren(const Element& element) {
    std::vector<const Element*> all, ranked;
    for (const Element& child : element) all.push_back(&child);
    const auto order = [](const Element* child) { return std::atoi(child->word("order").data()); };
    std::ranges::copy_if(all, std::back_inserter(ranked), order);
    std::ranges::stable_sort(ranked, {}, order);
    auto next = ranked.begin();
    for (const Element*& child : all)
        if (order(child)) child = *next++;
    return all;
}

/// Builds the nodes of one file.
class Builder {
public:
    explicit Builder(const LayoutFile& file) : file_(file) {}

    Ref<Node> build() {
        const Ref<Node> root = create<Node>();
        const Element& element = file_.root();
        const bool mirrors = !readsRightToLeft() && !keepsSides(element);
        setAttributes(*root, element, mirrors);
        root->setSize({number(element, "width", 0), number(element, "height", 0)});
        addChildren(*root, element, mirrors);
        return root;
    }

private:
    static bool keepsSides(const Element& element) { return element.word("mirror") == "no"; }
    static bool turnsRound(const Element& element) { return element.word("mirror") == "picture"; }

    template <class T>
    T read(const Element& element, std::string_view name, T otherwise) const {
        const Element::Stated* stated = element.find(name);
        return stated ? Attribute(file_, element, *stated).as<T>() : otherwise;
    }
    float number(const Element& element, std::string_view name, float otherwise) const { return read(element, name, otherwise); }

    std::vector<Node*> addChildren(Node& parent, const Element& element, bool mirrors) {
        std::vector<Node*> added;  // as authored, whatever their z
        const auto add = [&](const Element& child) {
            if (Node* made = addNode(parent, child, mirrors)) added.push_back(made);
        };
        if (isArranger(element))
            for (const Element* child : orderedChildren(element)) add(*child);
        else
            for (const Element& child : element) add(child);
        return added;
    }

    Node* addNode(Node& parent, const Element& element, bool mirrors) {
        const std::string_view layout = element.word("layout");
        const Ref<Node> made = element.kind->make(layout.empty() ? element.word("source") : layout);
        if (!made) return nullptr;
        mirrors = mirrors && !keepsSides(element);

        setAttributes(*made, element, mirrors);
        place(*made, element, mirrors, parent.size().w);
        if (auto* text = dynamic_cast<Text*>(made.get())) setFit(*text, element);
        else setSize(*made, element);
        if (mirrors && turnsRound(element)) made->setFlip(!made->flippedX(), made->flippedY());
        if (const auto* empty = element.find("empty")) setEmptyNotice(*made, localText(empty->value), element.word("emptyLayout"));

        Node* inner = made.get();
        if (auto* view = dynamic_cast<ScrollView*>(made.get())) {
            if (!dynamic_cast<VirtualList*>(view))  // that measures its own rows
                view->setContentSize({number(element, "contentWidth", made->size().w), number(element, "contentHeight", made->size().h)});
            inner = &view->content();
        }
        const std::vector<Node*> children = addChildren(*inner, element, mirrors);
        if (const auto arrangement = readArrangement(element, mirrors)) arrange(*made, children, *arrangement);
        playByItself(*made, element);
        return &parent.add(made, made->z());
    }

    std::optional<Arrangement> readArrangement(const Element& element, bool mirrors) const {
        static constexpr std::string_view kinds[] = {"Row", "Column", "Grid"};
        const auto kind = std::find(std::begin(kinds), std::end(kinds), element.name);
        if (kind == std::end(kinds)) return {};
        Arrangement found{.rightToLeft = !mirrors, .gap = read(element, "gap", Vec2(0))};
        found.align = sided(read(element, "align", Align::Centre), mirrors);
        found.vertical = read(element, "vertical", VAlign::Centre);
        found.columns = *kind == "Column" ? 1 : *kind == "Row" ? 0 : std::max(1, int(number(element, "columns", 1)));
        return found;
    }

    static Align sided(Align align, bool mirrors) {
        if (!mirrors) return align;
        return align == Align::Left ? Align::Right : align == Align::Right ? Align::Left : align;
    }

    void setAttributes(Node& node, const Element& element, bool mirrors) {
        std::optional<TextStyle> style;
        for (const Element::Stated& each : element.attributes()) {
            const Attribute attribute(file_, element, each);
            if (const auto* field = std::get_if<StyleField>(&each.taker->set)) {
                if (!style) style = element.kind->style(node);
                (*field)(*style, attribute);
            } else {
                std::get<Set>(each.taker->set)(node, attribute);
            }
        }
        if (mirrors && element.find("fromRight"))
            if (auto* bar = dynamic_cast<ProgressBar*>(&node)) bar->setFromRight(!bar->fromRight());
        if (!style) return;
        style->align = sided(style->align, mirrors);
        element.kind->setStyle(node, *style);
    }

    void setSize(Node& node, const Element& element) const {
        if (!element.find("width") && !element.find("height")) return;
        node.setSize({number(element, "width", node.size().w), number(element, "height", node.size().h)});
    }

    void place(Node& node, const Element& element, bool mirrors, float parentWidth) const {
        Vec2 at{number(element, "x", 0), number(element, "y", 0)};
        Vec2 anchor = read(element, "anchor", isArranger(element) ? Vec2(0.5f) : node.anchor());
        if (mirrors) at.x = parentWidth - at.x, anchor.x = 1 - anchor.x;
        node.setPosition(at);
        node.setAnchor(anchor);
    }
    static bool isArranger(const Element& element) {
        const std::string_view name = element.name;
        return name == "Row" || name == "Column" || name == "Grid";
    }

    void setFit(Text& text, const Element& element) const {
        text.setFit(read(element, "fit", Fit::Wrap), {number(element, "width", 0), number(element, "height", 0)});
    }

    const LayoutFile& file_;
};
}  // namespace

Ref<Node> loadLayout(std::string_view name) {
    const auto file = LayoutFile::find(name);
    if (!file) return nullptr;
    if (depth == deepest) {
        file->report(0, "contains itself");
        return nullptr;
    }
    ++depth;
    const Ref<Node> root = Builder(*file).build();
    --depth;
    if (root->name.empty()) root->name = name;
    if (Timeline::load(name, *root)) playByItself(*root, file->root());
    return root;
}
}  // namespace engine
