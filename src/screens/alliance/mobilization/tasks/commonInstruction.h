#pragma once
#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "engine/list/scrollView.h"
#include "ui/touchBaseView.h"

/// The rules of the mobilization, and the points that each stage needs. The sheet is put together of elements, each built by its kind.
class commonInstruction : public touchBaseView {
public:
    commonInstruction();

protected:
    void fitToScreen() override;

private:
    struct Element {
        enum Kind { Paragraph, Heads, Row } kind;
        std::string title1, title2;  // of a paragraph only the first
        std::optional<engine::Colour> textColor;
    };
    std::vector<Element> content() const;
    void initWithConfig(const std::vector<Element>& elements);
    engine::Ref<engine::Node> buildParagraph(const Element& element);
    engine::Ref<engine::Node> buildHeads(const Element& element);
    engine::Ref<engine::Node> buildRow(const Element& element);

    std::vector<engine::Ref<engine::Node>> nodes_;
    engine::ScrollView& list_ = child<engine::ScrollView>("Top_Size_ScrollView_info");
    engine::Node &heads_ = child("Node_subTitle"), &template_ = child("Node_single");
};
