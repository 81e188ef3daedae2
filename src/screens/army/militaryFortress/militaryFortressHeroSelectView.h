#pragma once
#include "base/records/army.h"
#include "ui/touchBaseView.h"

class buffScrollView;
class commonAutoScrollList;
class militaryHeroItem;

/// Chooses the hero for a place in a camp, beside the one who has it.
class militaryFortressHeroSelectView : public touchBaseView {
public:
    militaryFortressHeroSelectView();
    void initData(int campType, int fortessType, int pos);
    void open(const engine::Value& record) override;

private:
    /// One of the two heroes who are compared.
    struct SideOfChoice {
        engine::Node& node;
        militaryHeroItem& card;
        buffScrollView& buffs;
    };
    SideOfChoice bindSide(std::string_view name);
    void showSide(SideOfChoice& side, int64_t heroID, int64_t comparedWith = 0);
    void showFactors(engine::Node& rows, int64_t heroID);
    void showSelection();
    void pick(int64_t heroID);
    std::string_view whyNot() const;  // the text that says why there is nothing to confirm, or none
    void confirm();

    FortressPlace place_;       // with the hero who has it
    int64_t selectedHero_ = 0;  // 0: none
    SideOfChoice now_, selected_;
    commonAutoScrollList& heroes_;
    engine::Button& sure_ = child<engine::Button>("Button_Sure");
};
