#include "base/constants/exaltedPrivilegeDef.h"
#include "engine/mesh/mesh.h"
#include "engine/render/render.h"
#include "engine/widget/widgets.h"
#include "screens/fountain/treasureHuntView.h"
#include "state/purchases/exaltedPrivilegeCtrl.h"
#include "ui/nodes/animations.h"

void treasureHuntView::createPoolEffect() {
    poolAnimation_ = VeskDCreatAnimation("Node_Effect_xycPool");
    if (poolAnimation_) pool_.add(poolAnimation_);

    niuqu3Mesh_ = engine::MeshNode::load("SM_Plane_001_meshData", "SM_Plane_001_shader", "SM_Plane_001_param");
    niuqu3Mesh_->setBlend(engine::Blend::Straight);
    renderTexture3_ = engine::create<engine::Capture>();
    renderTexture3_->follow(node(), [this] {
        // What stands before the water is not seen through it, but for the flying icons and the results of ten wishes. The stars would
        // only shine twice.
        return std::vector<engine::Node*>{
            &*niuqu3Mesh_,     &*effectLogin_,       &ten_, &chances_, &ring_, &treasure_, bnfontLab1_.get(), bnfontLab2_.get(),
            &child("Top_Bar"), &child("Bottom_Node")};
    });
    pool_.add(renderTexture3_);
    // Beside the basin the water would only repeat what stands there already, and it is dear to draw.
    waterEdge_ = engine::create<engine::Panel>();
    waterEdge_->setClip(true);
    waterEdge_->add(niuqu3Mesh_);
    pool_.add(waterEdge_);

    effectLogin_ = engine::MeshNode::load("Shader_loginView_meshData", "Shader_loginView_shader", "Shader_loginView_shaderCfg");
    effectLogin_->setPosition({320, -330});
    effectLogin_->setScale({0.416f, 0.4498f});
    effectLogin_->setBlend(engine::Blend::Additive);
    top_.add(effectLogin_, -1);
    updatePoolEffect();
}

void treasureHuntView::fitPoolEffect() {
    const float height = engine::screenSize().h;
    float pool = -280, water = -145;
    if (height == 960) pool = -250;
    else if (engine::isLowestScreen()) pool = -230, water = -110;
    else if (height >= 961) water = -215;
    if (poolAnimation_) poolAnimation_->setPosition({0, pool});
    constexpr engine::Size lit{572, 456};        // where the water's pattern bends or glints
    constexpr engine::Vec2 litFrom{-286, -335};  // from the middle of its sheet
    constexpr float insideRim = 60;
    const float ground = pool_.toLocal(ring_.toWorld({0, -ringReach_ - insideRim})).y;
    const float squeeze = std::min(1.f, (ground - water) / litFrom.y);  // on a short screen the basin is lower than the pattern
    waterEdge_->setSize(lit);
    waterEdge_->setScale({1, squeeze});
    waterEdge_->setPosition({litFrom.x, water + litFrom.y * squeeze});
    niuqu3Mesh_->setPosition(-litFrom);
    fitBasin();
}

/// The basin reaches around the ring, and the fountain stands behind its rim. On a high screen it is round, and wider than that.
void treasureHuntView::fitBasin() {
    constexpr float aroundSlots = 112, behindRim = 60, bars = 140, natural = 0.852f;  // height of the fountain's picture to its width
    constexpr float narrowest = 660;
    const float reach = ringReach_ + aroundSlots, rim = ring_.position().y + reach;
    if (auto* basin = poolAnimation_ ? poolAnimation_->find("Image_basin") : nullptr) {
        basin->setPosition(poolAnimation_->toLocal(ring_.toWorld({0, 0})));
        basin->setSize({std::max(narrowest, 2 * reach), 2 * reach});
    }
    engine::Node& statue = child("Image_statue");
    const float room = std::clamp(engine::screenSize().h - bars - rim + behindRim, 180.f, 330.f);
    statue.setPosition({statue.position().x, rim - behindRim - engine::screenSize().h});
    statue.setSize({room / natural, room});
}

/// In every frame: the privilege may come and go while the fountain is open, and a window of another size has another texture, though its
/// height in points may be the same.
void treasureHuntView::updatePoolEffect() {
    niuqu3Mesh_->set("_GrabTexture", renderTexture3_->texture());
    ten_.setVisible(VeskDGetCtrl<exaltedPrivilegeCtrl>().checkPrivilege(gExaltedPrivilegeType::WISH_RESOURCE).has_value());
}
