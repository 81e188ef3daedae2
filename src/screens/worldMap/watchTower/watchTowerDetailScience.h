#pragma once
#include "base/records/worldmap.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

/// The sender's research, two in a line.
class watchTowerDetailScience : public basePanel {
public:
    using Skills = std::vector<WatchView::Skill>;
    explicit watchTowerDetailScience(engine::Body body = "watchTowerDetailScience");
    void initData(const Skills& skills);
    void unlock();  // the tower is too low to see them
    /// A line in the middle of its box.
    void showNotice(std::string_view text, float size, engine::Vec2 at);
    void showNotice(std::string_view text);
    float returnHeigh() const { return box_.size().h; }

protected:
    struct Words {
        std::string (*nameOf)(int64_t id);
        const char* nothing;  // a text key
        int level;            // of the tower that reveals them
    };
    watchTowerDetailScience(engine::Body body, const Words& words);

private:
    void addSkill(const WatchView::Skill& skill, size_t place);

    Words words_;
    engine::Image& box_ = child<engine::Image>("Image_bgMiddle");
};

/// His talents.
class watchTowerDetailTalent : public watchTowerDetailScience {
public:
    explicit watchTowerDetailTalent(engine::Body body = "watchTowerDetailTalent");
};
