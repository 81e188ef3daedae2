#pragma once
#include "base/records/army.h"
#include "base/records/worldmap.h"
#include "ui/touchBaseView.h"

/// What the fortresses of its leader and members give to a rally.
class assembleFortressBuffView : public touchBaseView {
public:
    assembleFortressBuffView();
    void initData(int64_t queueID, const March& leaderQueue);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    enum Kind { Title, Buff, Member };
    struct Entry {
        Kind kind = Title;
        std::string title;     // a text key
        bool isEmpty = false;  // nothing follows it
        FortressBuff buff;
        Uid uid = 0;
        std::vector<FortressBuff> buffs;
        int place = 0;  // since the last title
    };
    void showExample();
    void show(const std::map<Uid, FortressBuffs>& buffsByLord);
    void add(Entry entry);
    void addBuffs(const FortressBuffs& buffs);
    void fill(engine::Node& node, const Entry& entry) const;
    void fillMember(engine::Node& node, const Entry& entry) const;

    int64_t queueID_ = 0;
    March leader_;
    std::vector<March> marches_;  // the leader's first
    std::vector<Entry> entries_;
};
