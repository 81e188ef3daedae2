/*
 * Builds a pop-up that explains the rules of the mobilization and lists the points needed for the
 * stages at the alliance's own level. The constructor has content() describe the sheet as a list
 * of elements, and initWithConfig turns them into nodes through a table with one builder per kind.
 * The nodes stay in nodes_ in reading order, and fitToScreen stacks them from the top down.
 * Paragraphs and heads carry text keys, while rows carry finished text.
 */
#include "screens/alliance/mobilization/tasks/commonInstruction.h"

#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodes.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(commonInstruction)

using engine::Node, engine::part, engine::Ref, engine::Text;

namespace {
constexpr float elementWidth = 560, usualHeight = 34;
constexpr engine::Colour fontColor = colours::quiet, subTitleColor = colours::value, whiteColor{255, 255, 255};
}  // namespace

commonInstruction::commonInstruction() : touchBaseView("commonInstruction") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_3578"));
    // Both nodes leave the layout before the list is filled: heads_ comes back as an item of the
    // list, and template_ serves for cloning.
    heads_.detach();
    template_.detach();
    initWithConfig(content());
}

std::vector<commonInstruction::Element> commonInstruction::content() const {
    /// The stage stands where reading begins.
    const auto inColumns = [](Element::Kind kind, std::string stage, std::string points) {
        // title1 fills Text_score and title2 fills Text_state whatever they mean, so a mirrored
        // layout swaps the meanings here and buildRow has to allow for it.
        if (VeskDFIsRA()) std::swap(stage, points);
        return Element{kind, std::move(stage), std::move(points), {}};
    };
    std::vector<Element> elements{{Element::Paragraph, "common_text_3576", {}, {}},
                                  inColumns(Element::Heads, "common_text_3579", "common_text_3689")};
    const auto& mobilization = VeskDGetCtrl<playerMobilizationCtrl>();
    const int level = mobilization.getAllianceMatchlev();
    const int running = mobilizationltCtrl::getCurrentStageMax(mobilization.getAllianceScore(), level).stage;
    for (const auto& stage : mobilizationltCtrl::getStageAward()) {
        // Stopping here counts on stages sorted by rising matchlev. At level 2 the entries of
        // level 1 are skipped, those of level 2 are added and the first of level 3 ends the loop.
        if (stage.matchlev > level) break;
        if (stage.matchlev != level) continue;
        elements.push_back(inColumns(Element::Row, std::to_string(stage.stage), formatnumberthousands(stage.needscore)));
        // A set textColor does double duty, as buildRow also takes it for the mark of the running
        // stage.
        if (stage.stage == running) elements.back().textColor = whiteColor;
    }
    return elements;
}

void commonInstruction::initWithConfig(const std::vector<Element>& elements) {
    using Build = Ref<Node> (commonInstruction::*)(const Element&);
    static const std::map<Element::Kind, Build> nodeCreateFuncTb{{Element::Paragraph, &commonInstruction::buildParagraph},
                                                                 {Element::Heads, &commonInstruction::buildHeads},
                                                                 {Element::Row, &commonInstruction::buildRow}};
    for (const Element& element : elements) {
        Ref<Node> node = (this->*nodeCreateFuncTb.at(element.kind))(element);
        // fitToScreen hands out the y of a node's lower edge, which is right for this anchor.
        node->setAnchor({0.5f, 0});
        list_.content().add(node);
        nodes_.push_back(std::move(node));
    }
}

void commonInstruction::fitToScreen() {
    // A node without a height of its own counts as usualHeight, both in the sum and in the
    // stacking.
    const auto heightOf = [](const Node& node) { return node.size().h > 0 ? node.size().h : usualHeight; };
    float all = 0;
    for (const auto& node : nodes_) all += heightOf(*node);
    fitList(list_, all);
    // The content is at least as high as the list, so a short sheet still starts at the top. Nodes
    // of 120 and 34 in a list 500 high stand at 380 and 346.
    all = std::max(all, list_.size().h);
    list_.setContentSize({list_.size().w, all}, engine::ScrollView::Hold::Start);
    float y = all;
    for (const auto& node : nodes_) node->setPosition({elementWidth / 2, y -= heightOf(*node)});
}

// --- The kinds of elements

Ref<Node> commonInstruction::buildParagraph(const Element& element) {
    constexpr float wrapAt = 550, margin = 20;
    const auto words = engine::create<Text>();
    words->setStyle({.size = 20, .colour = fontColor, .align = VeskDFLabelR()});
    words->setText(i18n(element.title1));
    // A text 100 high gives a node of 120 with the text beginning at 10, so the margin is split
    // between top and bottom.
    const float height = VeskDGetAutoHeightLabel(*words, wrapAt);
    words->setAnchor({0.5f, 0});
    words->setPosition({elementWidth / 2, margin / 2});
    auto node = engine::create<Node>();
    node->setSize({elementWidth, height + margin});
    node->add(words);
    return node;
}

Ref<Node> commonInstruction::buildHeads(const Element& element) {
    for (const auto& [name, key] : {std::pair("Text_score", &element.title1), std::pair("Text_state", &element.title2)}) {
        auto& head = part<Text>(heads_, name);
        head.setText(i18n(*key));
        head.setColour(subTitleColor);
    }
    // The node itself goes into the list and not a copy, so a sheet has room for one element of
    // this kind.
    return Ref(&heads_);
}

Ref<Node> commonInstruction::buildRow(const Element& element) {
    Ref<Node> row = template_.clone();
    // The column with the points would give a wrong number, so the stage is read from the title
    // that holds it after the swap.
    const int stage = std::stoi(VeskDFIsRA() ? element.title2 : element.title1);
    part(*row, "Image_hightLight").setVisible(element.textColor.has_value());
    part(*row, "Image_commonBg").setVisible(!element.textColor && stage % 2 == 1);
    for (const auto& [name, value] : {std::pair("Text_score", &element.title1), std::pair("Text_state", &element.title2)}) {
        auto& cell = part<Text>(*row, name);
        cell.setText(*value);
        cell.setColour(element.textColor.value_or(fontColor));
    }
    row->setVisible(true);
    return row;
}
