#pragma once
#include "screens/wardrobe/castleChangeIllustrated.h"
#include "ui/touchBaseView.h"

class commonScrollView;
class mainCityCastleSkin;

/// One castle of the collection as it stands in the city: what it gives, and where it comes from. Arrows lead through the list.
class castleChangeDetailView : public touchBaseView {
public:
    castleChangeDetailView();
    void initData(std::vector<CollectionEntry> listData, int index);
    void open(const engine::Value& record) override;

private:
    void step(int by);
    void showEntry();
    void showCastle(int64_t dress);
    void showOncePainted();

    std::vector<CollectionEntry> listData_;
    int selIndex_ = 1;
    engine::Ref<mainCityCastleSkin> castleSkin_;
    commonScrollView& list_;
    engine::Node& holder_;
    engine::Text& name_ = child<engine::Text>("Text_CastleName");
    engine::Node& sourceLine_ = child("Node_SourceList");
    engine::Text& source_ = child<engine::Text>("Text_Source");
};
