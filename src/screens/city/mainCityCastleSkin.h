#pragma once
#include "engine/animation/animation.h"
#include "screens/city/buildings/cityBuildCastleSkinConfig.h"
#include "ui/baseView.h"

/// A castle in one of its looks: its layout, or a picture of the layout's name where there is none, and the figure that belongs to it.
class mainCityCastleSkin : public baseView {
public:
    explicit mainCityCastleSkin(const std::string& csb);
    /// How far it stands from the usual castle's place. Pictures stand there, whatever the look's own offset.
    static engine::Vec2 asideOf(const cityBuildCastleSkinConfig::SkinInfo& info);
    void initModel(int model, engine::Node* owner, const cityBuildCastleSkinConfig::SkinInfo& info);
    void showNight(bool night, const cityBuildCastleSkinConfig::SkinInfo& info);
    void removeRelation();  // before it goes
    int model() const { return model_; }

private:
    int model_ = 0;
    engine::Ref<engine::Figure> figure_;
    engine::Ref<engine::Node> nightLook_;
};
