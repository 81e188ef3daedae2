#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// The field in which a member is looked for by a part of his name.
class memberSearchBar : public baseView {
public:
    explicit memberSearchBar(engine::Body body = "memberSearchBar");

    std::function<bool()> search;  // shows who matches(); false: nobody does
    engine::Fn<> showAll;

    /// A to Z count as a to z; every other character stands for itself.
    bool matches(std::string_view name) const;
    void clear();

private:
    void btnSearchClickCallBack();
    void btnAllClickCallBack();
    void changed();

    engine::EditBox& field_ = child<engine::EditBox>("TextField_search");
    engine::Button& all_ = child<engine::Button>("Button_all");
};
