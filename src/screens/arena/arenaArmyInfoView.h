#pragma once
#include "base/records/arena.h"
#include "engine/list/virtualList.h"
#include "ui/touchBaseView.h"

/// Somebody's team in the arena; of the player's own also what its soldiers gain there.
class arenaArmyInfoView : public touchBaseView {
public:
    arenaArmyInfoView();
    void initData(const ArenaPlayer& lordInfo, const std::vector<TroopCount>& armyList, const std::vector<int64_t>& armyBuff,
                  int battleType, bool isOwn = false);
    /// The team that a ranked player was asked for.
    static void showFor(const MESSAGE_SERVER_ARENA_SEEARMYINFO& answer, int battleType);
    void open(const engine::Value& record) override;  // the player's own
    void onMessageListener() override;

private:
    enum class Row { Heroes, Arms, Troop, Attribute };
    struct Attribute {
        std::string name;   // a text key
        int64_t value = 0;  // per mille
    };
    void suitView();
    void hangList(float top, float height);
    void showDetails();
    void showAttributes();
    void initView();
    void setHead();
    void listTeam();
    void listAttributes();
    float heightOf(Row row) const;
    engine::Ref<engine::Node> makeRow(Row kind) const;
    void fillRow(engine::Node& row, int index);
    void readAttributes(const MESSAGE_SERVER_ARENA_ATTRIBUTE& data);

    std::optional<ArenaPlayer> lordInfo_;
    std::vector<TroopCount> armyList_;
    std::vector<int64_t> armyBuff_;
    int battleType_ = 0;
    bool isOwn_ = false;
    std::vector<Attribute> attributeData_;
    std::vector<Row> rows_;
    engine::VirtualList& list_ = child<engine::VirtualList>("ScrollView_content");
    engine::Node &head_ = child("Node_head"), &midBar_ = child("Node_midBar"), &attributeTemplate_ = child("Node_attribute");
};
