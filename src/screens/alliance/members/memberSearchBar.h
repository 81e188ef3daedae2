#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// The field in which a member is looked for by a part of his name.
class memberSearchBar : public baseView {
public:
    explicit memberSearchBar(engine::Body body = "memberSearchBar");

    std::function<bool()> search;  // shows who matches(); false: nobody does
    engine::Fn<> showAll;

    /// That name has what he last searched for, whatever he is typing by now. A to Z count as a to z; every other character stands for
    /// itself.
    bool matches(std::string_view name) const;
    bool hasSearched() const { return !sought_.empty(); }  // and has not gone back to all
    /// Nobody matches any longer. What he is typing stays.
    void endSearch();

private:
    void clear();
    void btnSearchClickCallBack();
    void btnAllClickCallBack();
    void changed();

    std::string sought_;
    engine::EditBox& field_ = child<engine::EditBox>("TextField_search");
    engine::Button& all_ = child<engine::Button>("Button_all");
};
