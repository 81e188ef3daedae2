/*
 * Looks texts up by key in the tables of one language and fills in their parameters. Nothing is
 * loaded ahead: findText() compares the language wanted with the one in `texts` at each look-up
 * and reads the tables, or takes them back from `kept`, when they differ. Whoever changes the
 * language therefore only sets wantedLanguage and empties textsLanguage. keptText() makes i18n()
 * write keys and values instead of sentences, which readKeptText() later turns into the language
 * of that moment. The state is shared by the whole program and has no lock.
 */
#include "base/text/i18n.h"

#include <ranges>

#include "base/text/keptText.h"
#include "base/text/otherLanguage.h"
#include "base/text/plurals.h"
#include "base/text/textRules.h"
#include "engine/dev/log.h"
#include "engine/store/files.h"
#include "engine/store/table.h"
#include "engine/text/language.h"

namespace {
using Texts = std::unordered_map<std::string, std::string>;
Texts texts;
std::string textsLanguage;          // whose texts these are; none were read yet while it is empty
std::map<std::string, Texts> kept;  // of other languages, for InLanguage
std::string wantedLanguage;         // empty: the running one
bool keepsKeys = false;             // for keptText()

void readTexts(const std::string& path) {
    const auto lines = engine::parseCsv(engine::readFile(path).value_or(""));
    if (lines.empty()) return;
    const auto& languages = lines[0].cells;
    const auto columnOf = [&](std::string_view language) {
        return size_t(std::find(languages.begin(), languages.end(), language) - languages.begin());
    };
    // A language without a column gets the index behind the last one, so its lines fall back to
    // English.
    const size_t wanted = columnOf(textsLanguage), english = columnOf("en");
    for (size_t i = 1; i < lines.size(); ++i) {
        const auto& [number, cells] = lines[i];
        const bool translated = wanted < cells.size() && !cells[wanted].empty();
        // This also refuses a line without cells, so cells[0] exists below. A short line passes if
        // the cell that is needed is there.
        if (cells.size() > languages.size() || (!translated && english >= cells.size()))
            engine::log(
                engine::LogLevel::Error, "texts",
                path + ":" + std::to_string(number) + ": a cell for each of " + std::to_string(languages.size()) + " columns is needed");
        else if (!texts.emplace(cells[0], cells[translated ? wanted : english]).second)
            engine::log(engine::LogLevel::Error, "texts", path + ":" + std::to_string(number) + ": " + cells[0] + " stands twice");
    }
}

const std::string* findText(std::string_view key) {
    const std::string& language = wantedLanguage.empty() ? engine::language() : wantedLanguage;
    if (textsLanguage != language) {
        // Set before anything is read: readTexts() picks its column by it, and the call to itself
        // below ends because the languages now agree.
        textsLanguage = language;
        texts.clear();
        if (auto known = kept.extract(language)) return texts = std::move(known.mapped()), findText(key);
        for (const std::string& path : engine::resourceFiles("texts", ".csv")) readTexts(path);
    }
    const auto found = texts.find(std::string(key));
    // The pointer leads into `texts` and holds only until a look-up in another language replaces
    // them.
    return found == texts.end() ? nullptr : &found->second;
}

/// Which of a text's forms goes with a count. What is no whole number ("1.5K") takes the last.
size_t pluralForm(std::string count, size_t forms) {
    enum ArabicForm { One, Two, Few, Many, Hundreds };
    std::erase(count, ',');
    // Needs at least one form; chooseForm() sees to that.
    const size_t last = forms - 1;
    if (count.empty() || count.find_first_not_of("0123456789") != count.npos) return last;
    if (count == "1") return One;
    // Asks for the language of the loaded texts, not the running one, so that a count within
    // InLanguage gets the right form.
    if (textsLanguage != "ar") return last;
    // Two digits decide, which also keeps stoi() from overflowing. 103 ends in 3 and takes Few,
    // 111 takes Many, 102 and 200 take Hundreds.
    const int ending = std::stoi(count.substr(count.size() - std::min<size_t>(count.size(), 2)));
    const ArabicForm form = count == "2" ? Two : count == "0" || (ending >= 3 && ending <= 10) ? Few : ending > 10 ? Many : Hundreds;
    // A text with fewer forms uses its last one for the rest.
    return std::min<size_t>(form, last);
}

/// The form of "# day|# days" for that count, with `number` in place of the sign.
std::string chooseForm(std::string_view forms, const std::string& count, const std::string& number) {
    std::vector<std::string> all;
    for (const auto form : std::views::split(forms, '|')) all.emplace_back(form.begin(), form.end());
    std::string chosen = all.empty() ? "" : all[pluralForm(count, all.size())];
    // Only the first sign is replaced. The form goes by `count`, while `number` may be a name in
    // braces that is filled in later.
    if (const size_t sign = chosen.find('#'); sign != chosen.npos) chosen.replace(sign, 1, number);
    return chosen;
}

/// `keepsBraces`: only the forms are chosen, and the values are left to the caller.
std::string filled(std::string_view key, const std::vector<TextParameter>& parameters, bool keepsBraces) {
    const std::string* pattern = findText(key);
    if (!pattern) return std::string(key);
    std::string text;
    for (size_t from = 0; from < pattern->size();) {
        const size_t open = std::min(pattern->find('{', from), pattern->size());
        text.append(*pattern, from, open - from);
        const size_t close = pattern->find('}', open);
        // Reached at the ordinary end, where nothing is left to append, and at a brace that isn't
        // closed, which stays with all that follows it.
        if (close == std::string::npos) return text.append(*pattern, open);
        const std::string_view inner = std::string_view(*pattern).substr(open + 1, close - open - 1),
                               name = inner.substr(0, inner.find(':'));
        const auto parameter =
            std::find_if(parameters.begin(), parameters.end(), [&](const TextParameter& each) { return each.name == name; });
        if (parameter == parameters.end()) {
            // A name that nobody gave a value for stays visible in its braces.
            text.append(*pattern, open, close + 1 - open);
        } else {
            const std::string value = keepsBraces ? "{" + std::string(name) + "}" : parameter->value;
            text += name == inner ? value : chooseForm(inner.substr(name.size() + 1), parameter->value, value);
        }
        // Goes on in the pattern, not in the result, so braces within a value are left alone.
        from = close + 1;
    }
    return text;
}

/// A kept text is its key and the names and values of its parameters, which may be kept texts themselves.
constexpr char opens = '\1', divides = '\2', closes = '\3';
std::string withKeys(std::string_view key, const std::vector<TextParameter>& parameters) {
    std::string text = opens + std::string(key);
    for (const auto& [name, value] : parameters) text += divides + std::string(name) + divides + value;
    return text + closes;
}
}  // namespace

std::string i18n(std::string_view key, const std::vector<TextParameter>& parameters) {
    // A key without a text is left plain, without marks around it.
    return keepsKeys && hasText(key) ? withKeys(key, parameters) : filled(key, parameters, false);
}
std::string i18nPattern(std::string_view key, const std::vector<TextParameter>& parameters) { return filled(key, parameters, true); }

std::string keptText(const std::function<std::string()>& write) {
    // The destructor puts the earlier state back even if write() throws, and a keptText() within
    // another doesn't end the outer one.
    const struct Keeping {
        bool before = std::exchange(keepsKeys, true);
        ~Keeping() { keepsKeys = before; }
    } keeping;
    return write();
}
std::string readKeptText(std::string text) {
    for (size_t end = text.find(closes); end != text.npos; end = text.find(closes)) {  // the innermost first
        // The last opening mark before the first closing one belongs to the innermost text. Once
        // that is written out, it is a plain value of the text around it.
        const size_t begin = text.rfind(opens, end);
        if (begin == text.npos) break;
        const std::string kept = text.substr(begin + 1, end - begin - 1);
        const auto parts = VeskDStringSplit(kept, {&divides, 1});
        std::vector<TextParameter> parameters;
        // The parts are the key, then name and value in turns, so values stand at 2, 4 and so on.
        for (size_t i = 2; i < parts.size(); i += 2) parameters.emplace_back(parts[i - 1], parts[i]);
        text.replace(begin, end + 1 - begin, filled(parts.front(), parameters, false));
    }
    return text;
}

bool hasText(std::string_view key) { return findText(key); }
void reloadTexts(std::string_view language) {
    // Texts put aside would otherwise come back as they were before. With textsLanguage empty, the
    // next look-up reads the tables again.
    kept.clear();
    wantedLanguage = language;
    textsLanguage.clear();
}

/// What is read now is put aside, and taken up again by whoever wants it next.
static std::string changeTexts(const std::string& language) {
    // With no language noted nothing was read since the last change, and there is nothing to put
    // aside. The moved map is cleared by findText() before it is filled again.
    if (!textsLanguage.empty()) kept[textsLanguage] = std::move(texts);
    textsLanguage.clear();
    return std::exchange(wantedLanguage, language);
}
InLanguage::InLanguage(std::string_view language) : before_(changeTexts(std::string(language))) {}
// Goes back to the language wanted before, which may itself be that of an outer InLanguage; so
// they have to end in the reverse order of their beginning.
InLanguage::~InLanguage() { changeTexts(before_); }
