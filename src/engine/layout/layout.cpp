#include "engine/layout/layout.h"

#include "engine/layout/elements.h"
#include "engine/layout/place.h"
#include "engine/layout/styles.h"
#include "engine/list/scrollView.h"
#include "engine/text/language.h"

namespace engine {
namespace {
constexpr int deepest = 16;  // layouts within layouts: more is a circle
int depth = 0;

void playByItself(Node& node, pugi::xml_node element) {
    const std::string_view play = element.attribute("play").value();
    if (node.timeline() && !play.empty()) node.timeline()->playByItself(play == "loop");
}

/// The children as authored, but those with an `order` change places among themselves until they stand in it.
std::vector<pugi::xml_node> orderedChildren(pugi::xml_node element) {
    std::vector<pugi::xml_node> all(element.begin(), element.end()), ranked;
    const auto order = [](pugi::xml_node child) { return child.attribute("order").as_int(); };
    std::ranges::copy_if(all, std::back_inserter(ranked), order);
    std::ranges::stable_sort(ranked, {}, order);
    auto next = ranked.begin();
    for (pugi::xml_node& child : all)
        if (order(child)) child = *next++;
    return all;
}

/// Builds the nodes of one file.
class Builder {
public:
    explicit Builder(const LayoutFile& file) : file_(file) {}

    Ref<Node> build() {
        const Ref<Node> root = create<Node>();
        const pugi::xml_node element = file_.root();
        const bool mirrors = !readsRightToLeft() && !keepsSides(element);
        setAttributes(*root, *ElementKind::find("Layout"), element, mirrors);
        root->setSize({number(element, "width", 0), number(element, "height", 0)});
        addChildren(*root, element, mirrors);
        return root;
    }

private:
    static bool keepsSides(pugi::xml_node element) { return std::string_view(element.attribute("mirror").value()) == "no"; }
    static bool turnsRound(pugi::xml_node element) { return std::string_view(element.attribute("mirror").value()) == "picture"; }

    float number(pugi::xml_node element, const char* name, float otherwise) const {
        const pugi::xml_attribute attribute = element.attribute(name);
        return attribute ? Attribute(file_, element, attribute).as<float>() : otherwise;
    }

    std::vector<Node*> addChildren(Node& parent, pugi::xml_node element, bool mirrors) {
        std::vector<Node*> added;  // as authored, whatever their z
        for (const pugi::xml_node child :
             isArranger(element) ? orderedChildren(element) : std::vector<pugi::xml_node>(element.begin(), element.end()))
            if (child.type() == pugi::node_element && std::string_view(child.name()) != "Timeline")
                if (Node* made = addNode(parent, child, mirrors)) added.push_back(made);
        return added;
    }

    Node* addNode(Node& parent, pugi::xml_node element, bool mirrors) {
        const ElementKind* kind = ElementKind::find(element.name());
        if (!kind) return file_.report(element.offset_debug(), std::string("there is no element ") + element.name()), nullptr;
        const pugi::xml_attribute layout = element.attribute("layout");
        const Ref<Node> made = kind->make((layout ? layout : element.attribute("source")).value());
        if (!made) return nullptr;
        mirrors = mirrors && !keepsSides(element);

        setAttributes(*made, *kind, element, mirrors);
        place(*made, element, mirrors, parent.size().w);
        if (auto* text = dynamic_cast<Text*>(made.get())) setFit(*text, element);
        else setSize(*made, element);
        if (mirrors && turnsRound(element)) made->setFlip(!made->flippedX(), made->flippedY());
        if (const auto empty = element.attribute("empty"))
            setEmptyNotice(*made, localText(empty.value()), element.attribute("emptyPicture").value());

        Node* inner = made.get();
        if (auto* view = dynamic_cast<ScrollView*>(made.get())) {
            view->setContentSize({number(element, "contentWidth", made->size().w), number(element, "contentHeight", made->size().h)});
            inner = &view->content();
        }
        const std::vector<Node*> children = addChildren(*inner, element, mirrors);
        if (const auto arrangement = readArrangement(element, mirrors)) arrange(*made, children, *arrangement);
        playByItself(*made, element);
        return &parent.add(made, made->z());
    }

    std::optional<Arrangement> readArrangement(pugi::xml_node element, bool mirrors) const {
        static constexpr std::string_view kinds[] = {"Row", "Column", "Grid"};
        const auto kind = std::find(std::begin(kinds), std::end(kinds), element.name());
        if (kind == std::end(kinds)) return {};
        Arrangement found{.rightToLeft = !mirrors, .align = Align::Centre};
        if (const auto gap = element.attribute("gap")) found.gap = Attribute(file_, element, gap).as<Vec2>();
        if (const auto align = element.attribute("align")) found.align = sided(Attribute(file_, element, align).as<Align>(), mirrors);
        if (const auto vertical = element.attribute("vertical")) found.vertical = Attribute(file_, element, vertical).as<VAlign>();
        found.columns = *kind == "Column" ? 1 : *kind == "Row" ? 0 : std::max(1, int(number(element, "columns", 1)));
        return found;
    }

    static Align sided(Align align, bool mirrors) {
        if (!mirrors) return align;
        return align == Align::Left ? Align::Right : align == Align::Right ? Align::Left : align;
    }

    void setAttributes(Node& node, const ElementKind& kind, pugi::xml_node element, bool mirrors) {
        std::optional<TextStyle> style;
        for (const pugi::xml_attribute each : element.attributes()) {
            const Attribute attribute(file_, element, each);
            const StyleField* field = kind.setStyle ? styleField(attribute.name()) : nullptr;
            if (field) {
                if (!style) style = kind.style(node);
                (*field)(*style, attribute);
            } else if (const ElementKind::Set* set = kind.setter(attribute.name())) {
                (*set)(node, attribute);
            } else {
                attribute.report("is unknown");
            }
        }
        if (mirrors && element.attribute("fromRight"))
            if (auto* bar = dynamic_cast<ProgressBar*>(&node)) bar->setFromRight(!bar->fromRight());
        if (!style) return;
        style->align = sided(style->align, mirrors);
        kind.setStyle(node, *style);
    }

    void setSize(Node& node, pugi::xml_node element) const {
        if (!element.attribute("width") && !element.attribute("height")) return;
        node.setSize({number(element, "width", node.size().w), number(element, "height", node.size().h)});
    }

    void place(Node& node, pugi::xml_node element, bool mirrors, float parentWidth) const {
        Vec2 at{number(element, "x", 0), number(element, "y", 0)}, anchor = node.anchor();
        if (const auto stated = element.attribute("anchor")) anchor = Attribute(file_, element, stated).as<Vec2>();
        else if (isArranger(element)) anchor = {0.5f, 0.5f};
        if (mirrors) at.x = parentWidth - at.x, anchor.x = 1 - anchor.x;
        node.setPosition(at);
        node.setAnchor(anchor);
    }
    static bool isArranger(pugi::xml_node element) {
        const std::string_view name = element.name();
        return name == "Row" || name == "Column" || name == "Grid";
    }

    void setFit(Text& text, pugi::xml_node element) const {
        const auto fit = element.attribute("fit");
        text.setFit(fit ? Attribute(file_, element, fit).as<Fit>() : Fit::Wrap,
                    {number(element, "width", 0), number(element, "height", 0)});
    }

    const LayoutFile& file_;
};
}  // namespace

Ref<Node> loadLayout(std::string_view name) {
    const auto file = LayoutFile::find(name);
    if (!file) return nullptr;
    if (depth == deepest) return file->report(0, "contains itself"), nullptr;
    ++depth;
    const Ref<Node> root = Builder(*file).build();
    --depth;
    if (root->name.empty()) root->name = name;
    if (Timeline::load(name, *root)) playByItself(*root, file->root());
    return root;
}
}  // namespace engine
