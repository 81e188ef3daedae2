#pragma once
#include "engine/scene/node.h"

/// Halves of icons and words would look out beside a panel: while one is open above it, this part of what lies below fades.
class GivesWay : public engine::Behaviour {
public:
    using Behaviour::Behaviour;
    void onEnter() override;
    void onExit() override;

private:
    bool isCovered() const;
    bool hasGivenWay_ = false;
};
