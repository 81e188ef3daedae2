#pragma once
#include "base/records/itemStack.h"
#include "ui/touchBaseView.h"

/// A material or tool on its tile, with its count. With none left it is grey.
class materialsListSingle : public baseView {
public:
    explicit materialsListSingle(engine::Body body = "materialsListSingle");
    void initMaterialSingle(const ItemStack& material);
};

/// Lets the player choose one of a few materials for a slot. It stands above that slot.
class materialsListView : public touchBaseView {
public:
    materialsListView() : touchBaseView("materialsListView") {}
    void initData(const std::vector<ItemStack>& materials, const engine::Node& slot);
    void open(const engine::Value& record) override;
    void setTitle(std::string_view title);
    /// Hears the choice; the list stays until it is closed.
    void setHandle(engine::Fn<ItemId, materialsListView&> chosen) { chosen_ = std::move(chosen); }
    /// Hears a tap on one of which there is none.
    void setJumpHandle(engine::Fn<ItemId> lacking) { lacking_ = std::move(lacking); }

private:
    void showMaterials(const std::vector<ItemStack>& materials);
    engine::Fn<ItemId, materialsListView&> chosen_;
    engine::Fn<ItemId> lacking_;
};
