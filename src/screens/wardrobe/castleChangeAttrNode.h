#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonScrollView;

/// A row in a list of what looks give: a heading, one attribute with its value, or a line of text. Every list of the wardrobe has them.
class castleChangeAttrNode : public baseView {
public:
    enum class NodeType { title = 1, attr, none, attr_custom, describe };  // none: there is no attribute
    enum class NodeStyle { wide = 1, narrow };
    struct Row {
        NodeType nodeType = NodeType::title;
        std::string title;                  // of a heading
        int64_t attrID = 0, attrValue = 0;  // of an attribute
        std::string attrName, attrText;     // of an attribute in words
        std::string describe{};
        bool isActive = true;  // else it is grey
        bool isShowBg = false;
        NodeStyle nodeStyle = NodeStyle::wide;
    };
    using Rows = std::vector<Row>;
    enum class Stripes { odd, even };  // which rows have a band behind them, counted from 1
    using Attributes = std::vector<std::pair<int64_t, int64_t>>;
    /// Adds a heading and the attributes below it, or the line that there are none.
    static void addSection(Rows& rows, std::string_view title, const Attributes& attributes, bool isActive = true,
                           Stripes stripes = Stripes::odd, NodeStyle style = NodeStyle::wide);
    /// A list of such rows in that place.
    static commonScrollView& listOn(engine::Node& place);

    explicit castleChangeAttrNode(engine::Body body = "castleChangeAttrNode");
    void initData(const Row& data);
    static engine::Size measureSize(const Row& data);

private:
    void showTitle(const Row& data);
    void showAttribute(const Row& data);

    engine::Node& attr_ = child("node_attr");
    engine::Image& ground_ = child<engine::Image>("Item_Bg");
    engine::Text& name_ = child<engine::Text>("Item_Name");
    engine::Text& value_ = child<engine::Text>("Item_Value");
    engine::Node& heading_ = child("node_title");
    engine::Text& title_ = child<engine::Text>("txt_title");
    engine::Image& lineAfter_ = child<engine::Image>("img_line_1");
    engine::Image& lineBefore_ = child<engine::Image>("img_line_2");
};
