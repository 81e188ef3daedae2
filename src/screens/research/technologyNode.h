#pragma once
#include "base/records/research.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A technology as a tree or a screen shows it: icon, name and level, in the colours of its state. A tap opens its details.
/// Its origin is its middle.
class technologyNode : public baseView {
public:
    /// An unknown technology leaves it as it was.
    void initData(int64_t technologyID);
    void updateView();
    /// Nothing that this kind of node looks at keeps its next level from being researched.
    virtual bool canStudy() const = 0;
    void onMessageListener() override;

    engine::Button& btnBg;

protected:
    enum class State { Closed, Maxed, Studying, Blocked, Ready };
    /// What tells the kinds apart before anything is drawn.
    struct Look {
        const char *layout, *button, *ground;
        engine::Colour name, level;  // of one that is ready or being researched
    };
    technologyNode(engine::Body body, const Look& look);
    /// After each update: what the kind adds. A node is used again, so nothing may stay from before.
    virtual void showState(State state) = 0;
    bool canPayResources() const;  // with the lucky blessing

    int64_t tid_ = 0;
    TechnologyDetails details_;
    engine::Image& icon_ = child<engine::Image>("Image_icon");
    engine::Image& ground_;

private:
    State stateOf(const Technology& record) const;
    engine::Colour colourOf(State state, engine::Colour usual) const;
    void tapped();

    const Look& look_;
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& level_ = child<engine::Text>("Text_lv");
};
