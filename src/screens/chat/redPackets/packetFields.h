#pragma once
#include "engine/list/scrollView.h"
#include "engine/widget/widgets.h"

class basePanel;

// What the forms of red packets have in common.

/// A whole number that never passes its most, and reaches its least when the keyboard closes.
class NumberField {
public:
    struct Range {
        int64_t least = 0, most = 0;
    };
    /// `closed`: the keyboard has.
    NumberField(engine::EditBox& box, const engine::ScrollView& form, Range range, engine::Fn<> closed);
    bool isEmpty() const { return box_.text().empty(); }
    int64_t value() const;
    /// Brings the number into its range.
    void settle() { write(true); }

private:
    void write(bool reachesLeast);
    engine::EditBox& box_;
    Range range_;
};

/// To whom the packet goes: always one of two. A member begins with his alliance.
class ChannelChoice {
public:
    explicit ChannelChoice(engine::Node& form);
    int getChannel() const;  // gChatChannel
    /// Who has no alliance may join one instead: then false.
    bool isPossible() const;

private:
    void choose(bool alliance);
    engine::CheckBox &alliance_, &kingdom_;
    bool isAlliance_ = false;
};

/// What he wrote, or the words that stand there for him.
std::string packetWordsIn(const engine::EditBox& message);
/// The texts and the edit box for his words. `mayWrite` is asked when he taps it.
engine::EditBox& preparePacketForm(engine::Node& form, std::function<bool()> mayWrite = {});
/// Gold packets are sold while their event lasts: with it the screen closes, and says so.
void closeWithPacketEvent(basePanel& panel);
/// Its content begins at the top, with a packet as large as the screen's height allows.
void fitPacketForm(engine::ScrollView& form, engine::Node& content);
