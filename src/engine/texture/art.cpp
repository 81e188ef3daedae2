#include "engine/texture/art.h"

#include "engine/dev/log.h"
#include "engine/store/files.h"

namespace engine {
namespace {
/// What a name, or a word in a name, says about the picture; what is empty is left to others.
struct Rule {
    std::string recipe, tone, symbol;
    Size size;
    float scale = 1;
};
using Rules = std::map<std::string, Rule, std::less<>>;

struct Art {
    Palette palette;
    Recipes recipes;
    Rules names, words;
    std::map<std::string, Drawing, std::less<>> drawings;
};

std::vector<std::string> split(std::string_view line, char between) {
    std::vector<std::string> cells(1);
    for (const char letter : line)
        if (letter == between) cells.emplace_back();
        else if (letter != '\r') cells.back() += letter;
    return cells;
}

/// Calls `row` with the cells of every line but the first and empty ones.
void readTable(const std::string& file, size_t columns, const std::function<void(std::vector<std::string>&)>& row) {
    int number = 0;
    for (const std::string& line : split(readFile(file).value_or(""), '\n')) {
        if (++number == 1 || line.empty()) continue;
        std::vector<std::string> cells = split(line, ',');
        if (cells.size() > columns) log(LogLevel::Warning, "art", file + ", line " + std::to_string(number) + ": too many cells");
        cells.resize(columns);
        row(cells);
    }
}

Rules readRules(const std::string& file) {
    Rules rules;
    readTable(file, 7, [&](std::vector<std::string>& cells) {
        const Rule rule{cells[1], cells[2], cells[3], {float(std::atof(cells[4].c_str())), float(std::atof(cells[5].c_str()))},
                        cells[6].empty() ? 1 : float(std::atof(cells[6].c_str()))};
        for (const std::string& name : split(cells[0], ' ')) rules[name] = rule;
    });
    return rules;
}

Art readArt() {
    Art art;
    readTable("art/palette.csv", 4, [&](std::vector<std::string>& cells) {
        const auto tone = [&](size_t i) { return readColour(cells[i].empty() ? cells[1] : cells[i]).value_or(Vec4(1, 0, 1, 1)); };
        art.palette[cells[0]] = cells[2].empty() ? Tones{tone(1), tone(1), tone(1)} : Tones{tone(1), tone(2), tone(3)};
    });
    for (const std::string& file : resourceFiles("art", ".xml")) readRecipes(file, art.palette, art.recipes);
    art.names = readRules("art/frames.csv");
    art.words = readRules("art/words.csv");
    return art;
}
Art& art() {
    static Art& read = *new Art(readArt());
    return read;
}

/// "icon_small_gold2" and "iconSmallGold_02" speak of the same three words.
std::vector<std::string> wordsOf(std::string_view stem) {
    std::vector<std::string> words(1);
    char before = '_';
    for (const char letter : stem) {
        const bool starts = std::isupper(letter) && std::islower(before);
        if (!std::isalpha(uint8_t(letter)) || starts) words.emplace_back();
        if (std::isalpha(uint8_t(letter))) words.back() += char(std::tolower(letter));
        before = letter;
    }
    std::erase(words, "");
    return words;
}

uint32_t hashOf(std::string_view text) {
    uint32_t hash = 2166136261u;
    for (const char letter : text) hash = (hash ^ uint8_t(letter)) * 16777619u;
    return hash ^ hash >> 15;
}

/// One of several, always the same for a name.
std::string choose(std::string_view choices, std::string_view stem) {
    const auto all = split(choices, ' ');
    return all[hashOf(stem) % all.size()];
}

/// Of each column the last word that fills it decides: "icon_alliance_flag" is a flag.
Rule ruleFromWords(const Art& art, std::string_view stem) {
    Rule rule;
    for (const std::string& word : wordsOf(stem)) {
        const auto known = art.words.find(word);
        if (known == art.words.end()) continue;
        const Rule& says = known->second;
        if (!says.recipe.empty()) rule.recipe = says.recipe, rule.size = says.size;
        if (!says.tone.empty()) rule.tone = says.tone;
        if (!says.symbol.empty()) rule.symbol = says.symbol;
        rule.scale *= says.scale;
    }
    return rule;
}

Drawing makeDrawing(const Art& art, std::string_view stem) {
    Rule rule = ruleFromWords(art, stem);
    const auto named = art.names.find(stem);
    if (named != art.names.end()) {
        const Rule& says = named->second;
        if (!says.recipe.empty()) rule.recipe = says.recipe, rule.size = {}, rule.scale = 1;
        if (!says.tone.empty()) rule.tone = says.tone;
        if (!says.symbol.empty()) rule.symbol = says.symbol;
        if (says.size.w > 0) rule.size = says.size, rule.scale = 1;
    }
    if (rule.recipe.empty()) rule.recipe = "icon";
    if (rule.recipe == "button" && !rule.symbol.empty() && named == art.names.end()) rule.recipe = "buttonSymbol";
    const Rule& anything = art.words.find("*")->second;
    rule.tone = choose(rule.tone.empty() ? anything.tone : rule.tone, stem);
    rule.symbol = choose(rule.symbol.empty() ? anything.symbol : rule.symbol, stem);
    Drawing drawing{.symbol = rule.symbol == "-" ? "" : rule.symbol, .named = named != art.names.end()};
    auto recipe = art.recipes.find(rule.recipe);
    if (recipe == art.recipes.end()) {
        log(LogLevel::Warning, "art", "frame " + std::string(stem) + ": no recipe " + rule.recipe);
        recipe = art.recipes.begin();
    }
    if (recipe != art.recipes.end()) drawing.recipe = &recipe->second;
    const auto tones = art.palette.find(rule.tone);
    if (tones != art.palette.end()) drawing.tones = tones->second;
    else log(LogLevel::Warning, "art", "frame " + std::string(stem) + ": no colour " + rule.tone);
    drawing.size = rule.size.w > 0 ? rule.size : drawing.recipe ? drawing.recipe->size : Size{80, 80};
    drawing.size = {std::round(drawing.size.w * rule.scale), std::round(drawing.size.h * rule.scale)};
    return drawing;
}

/// "..._pressed" and "..._disabled" are looks of the frame before them, unless a rule of their own names them.
Drawing makeState(const Art& art, std::string_view stem) {
    constexpr std::string_view pressed = "_pressed", disabled = "_disabled";
    const std::string_view state = stem.ends_with(pressed) ? pressed : stem.ends_with(disabled) ? disabled : "";
    if (state.empty() || art.names.contains(stem)) return makeDrawing(art, stem);
    stem.remove_suffix(state.size());
    Drawing drawing = makeDrawing(art, stem);
    if (state == disabled) {
        drawing.grey = true, drawing.tones = art.palette.find("qualityGrey")->second;
        return drawing;
    }
    const auto own = std::find_if(art.recipes.begin(), art.recipes.end(), [&](const auto& entry) { return &entry.second == drawing.recipe; });
    const auto lower = own == art.recipes.end() ? own : art.recipes.find(own->first + "Pressed");
    if (lower != art.recipes.end()) drawing.recipe = &lower->second;
    else drawing.light = 0.85f;
    return drawing;
}
}  // namespace

const Drawing& findDrawing(std::string_view stem) {
    Art& all = art();
    const auto known = all.drawings.find(stem);
    return known != all.drawings.end() ? known->second : all.drawings.emplace(stem, makeState(all, stem)).first->second;
}

const Recipe* findRecipe(std::string_view name) {
    const auto known = art().recipes.find(name);
    return known == art().recipes.end() ? nullptr : &known->second;
}
const Tones* findTones(std::string_view name) {
    const auto known = art().palette.find(name);
    return known == art().palette.end() ? nullptr : &known->second;
}

std::vector<std::string> namedFrames() {
    std::vector<std::string> names;
    for (const auto& [name, rule] : art().names) names.push_back(name);
    return names;
}
}  // namespace engine
