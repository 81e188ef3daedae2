#pragma once
#include "base/records/army.h"
#include "engine/text/text.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

/// A column of buffs: name, value and, for those that were compared, an arrow up or down.
class buffScrollView : public commonAutoScrollList {
public:
    explicit buffScrollView(engine::Body body = engine::Body(engine::create<engine::VirtualList>()));
    void setProportion(float share) { proportion_ = share; }  // of a row, for the name
    void setOffsetX(float margin) { margin_ = margin; }
    void setBuffFontSize(float size) { fontSize_ = size; }  // of rows that are made from now on
    /// Stands in its middle while there are no buffs.
    void setEmptyText(std::string_view text);
    void updateScrollView(engine::Size rowSize, std::vector<FortressBuff> buffs);

private:
    engine::Ref<engine::Node> makeRow() const;
    void fill(engine::Node& row, const FortressBuff& buff) const;

    float proportion_ = 0.5f, margin_ = 5, fontSize_ = 18;
    engine::Size rowSize_;
    engine::Ref<engine::Text> emptyText_;
};
