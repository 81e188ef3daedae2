#pragma once
#include <map>

#include "screens/developer/testPanels/commonTestView.h"

namespace engine {
class EditBox;
class ScrollView;
}  // namespace engine

/// Gives the own player bonuses for battles, by attribute, as long as a tester wants them.
class BattleAttrTestView : public commonTestView {
public:
    explicit BattleAttrTestView(engine::Body body = "commonTestView");
    void open(const engine::Value&) override {}
    void onMessageListener() override;
    void updateBuff(const std::map<std::string, double>& buff);

protected:
    void fitToScreen() override;

private:
    struct Attribute;
    void init();
    void createAttrEdit();
    engine::Ref<engine::Node> createSubNode(const Attribute& attribute);
    void addButton(const char* name, const char* title, float x, engine::Fn<> clicked);

    std::map<std::string, double> editParam_;  // what is sent
    std::map<std::string, engine::EditBox*> editCell_;
    engine::ScrollView* list_ = nullptr;
};
