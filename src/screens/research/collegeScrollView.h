#pragma once
#include <optional>
#include <vector>

#include "engine/list/scrollView.h"
#include "screens/research/technologyNode.h"

/// The tree of one category, over a layout that has a placeholder for each of its technologies. Nodes stand only near the view, and
/// are used again as it scrolls.
class collegeScrollView : public baseView {
public:
    explicit collegeScrollView(const std::string& layout);
    void initData(std::string_view category);

    /// A technology at its place. A prerequisite gets a line when it stands earlier in the tree.
    struct Branch {
        int64_t tid = 0;
        engine::Vec2 place{0};
        std::vector<int64_t> prerequisites;
    };
    void grow(const std::vector<Branch>& branches);

    /// Brings the technology, or else that height of the content, to 60 % of the view. Gives its index, from 1; for a technology of
    /// another tree 1, and nothing moves.
    int jumpToTechnologyByID(int64_t technologyID, std::optional<float> targetHeight = {});
    technologyNode* getCollegeSingleById(int64_t technologyID, std::optional<float> targetHeight = {});  // jumps first; null: not live

protected:
    virtual engine::Ref<technologyNode> makeNode() const;
    virtual bool hasStraightLines() const { return true; }
    void fitToScreen() override;

private:
    struct Entry {
        int64_t tid = 0;
        engine::Vec2 place{0};
        engine::Ref<technologyNode> live;
    };
    void updateLiveWindow();
    void wake(size_t index);

    engine::ScrollView& scroll_ = child<engine::ScrollView>("Size_ScrollView");
    float hangsFrom_ = 0;  // the height of the content by which the entries have their places
    std::vector<Entry> entries_;
    std::vector<engine::Ref<technologyNode>> spare_;
};
