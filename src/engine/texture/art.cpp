/*
 * Turns the name of a frame into a Drawing: a recipe, tones, a symbol and a size. art() reads the
 * tables and recipe files at first use and again once the table generation changes. findDrawing()
 * keeps one answer per name; for a new one, makeState() takes off an ending such as "_pressed",
 * and makeDrawing() lets the words of the name speak first and a rule for the name after them.
 * Drawings point into what was read, so references handed out here end with the next reading.
 */
#include "engine/texture/art.h"

#include "engine/object/valueIn.h"
#include "engine/store/files.h"
#include "engine/store/table.h"
#include "engine/texture/model.h"

namespace engine {
namespace {
/// What a name, or a word in a name, says about the picture; what is empty is left to others.
struct Rule {
    std::string recipe;
    std::vector<std::string> tones, symbols;  // one of them for each name
    Size size;
    float scale = 1;
};
using Rules = std::map<std::string, Rule, std::less<>>;

// `beginnings` points into `names`, and drawings into `recipes`; that works because a map's
// entries keep their address while others are added.
struct Art {
    std::shared_ptr<ModelArt> bodies;
    Recipes recipes;
    Rules names, words;
    std::map<std::string, const Rule*, std::less<>> beginnings;  // names that end in "*", without it
    std::map<std::string, std::shared_ptr<const Drawing>, std::less<>> drawings;
};

// Needs the recipes and the palette to be in `art` already, because each row is checked against
// them.
Rules readRules(std::string_view table, const Art& art) {
    Rules rules;
    std::set<std::string> unknown;  // each is told once
    readTable(table, [&](const Cells& cells, std::string_view) {
        std::vector<std::string> names;
        Rule rule;
        cells("name", names), cells("recipe", rule.recipe), cells("colour", rule.tones), cells("symbol", rule.symbols);
        cells("width", rule.size.w), cells("height", rule.size.h), cells("scale", rule.scale);
        if (!rule.recipe.empty() && !art.recipes.contains(rule.recipe)) {
            if (unknown.insert(rule.recipe).second) cells.fault("there is no recipe " + rule.recipe);
            rule.recipe.clear();  // then the words in its names decide
        }
        for (const std::string& colour : rule.tones)
            if (!art.bodies->palette.contains(colour) && unknown.insert(colour).second) cells.fault("there is no colour " + colour);
        // As many colours as names are dealt out in order: names a, b with gold, red make a gold
        // and b red. Otherwise each name keeps the whole list, from which choose() picks later.
        const auto ownOf = [&](const std::vector<std::string>& all, size_t i) {
            return names.size() > 1 && all.size() == names.size() ? std::vector{all[i]} : all;
        };
        for (size_t i = 0; i < names.size(); ++i) {
            Rule own = rule;
            own.tones = ownOf(rule.tones, i), own.symbols = ownOf(rule.symbols, i);
            if (!rules.emplace(names[i], std::move(own)).second) cells.fault(names[i] + " stands twice");
        }
    });
    return rules;
}

Palette readPalette() {
    Palette palette;
    readTable("../art/palette", [&](const Cells& cells, std::string_view name) {
        std::string light, mid, deep;
        cells("light", light), cells("mid", mid), cells("deep", deep);
        const auto tone = [&](const std::string& hex) {
            const auto colour = readColour(hex.empty() ? light : hex);
            if (!colour) cells.fault("no colour: " + hex);
            return colour.value_or(Vec4(1, 0, 1, 1));
        };
        palette[std::string(name)] = {tone(light), tone(mid), tone(deep)};
    });
    return palette;
}

Art& art() {
    static Art* read = nullptr;
    static int generation = -1;
    if (generation != tableGeneration()) {
        generation = tableGeneration();
        delete read;
        // The order matters: the recipes are read against the palette, the rules are checked
        // against both, and `beginnings` comes last, when `names` no longer changes.
        read = new Art{.bodies = std::make_shared<ModelArt>(readPalette())};
        for (const std::string& file : resourceFiles("art", ".xml"))
            readRecipes(file, read->bodies->palette, read->recipes, read->bodies->models);
        read->names = readRules("../art/frames", *read), read->words = readRules("../art/words", *read);
        for (const auto& [name, rule] : read->names)
            if (name.size() > 1 && name.ends_with('*')) read->beginnings.emplace(name.substr(0, name.size() - 1), &rule);
    }
    return *read;
}

/// "icon_small_gold2" and "iconSmallGold_02" speak of the same three words.
std::vector<std::string> wordsOf(std::string_view stem) {
    std::vector<std::string> words(1);
    char before = '_';
    for (const char letter : stem) {
        // A capital begins a word only after a small letter, so "USAFlag" stays one word,
        // "usaflag". Each digit or sign opens a new word as well; the empty ones this leaves are
        // erased at the end.
        const bool starts = std::isupper(letter) && std::islower(before);
        if (!std::isalpha(uint8_t(letter)) || starts) words.emplace_back();
        if (std::isalpha(uint8_t(letter))) words.back() += char(std::tolower(letter));
        before = letter;
    }
    std::erase(words, "");
    return words;
}

// FNV-1a over the bytes. The last step folds high bits into the low ones, since a remainder by 2
// or 4 sees only those.
uint32_t hashOf(std::string_view text) {
    uint32_t hash = 2166136261u;
    for (const char letter : text) hash = (hash ^ uint8_t(letter)) * 16777619u;
    return hash ^ hash >> 15;
}

// The digits at the end, as in "coin_07", which gives 7. Without digits, or with more than seven
// of them, it is 0, so that atoi() never overflows.
int numberOf(std::string_view stem) {
    const size_t before = stem.find_last_not_of("0123456789");
    return before + 1 < stem.size() && stem.size() - before < 9 ? std::atoi(std::string(stem.substr(before + 1)).c_str()) : 0;
}

/// One of several, always the same for a name; names that are numbered one after the other get different ones.
const std::string& choose(const std::vector<std::string>& choices, std::string_view stem) {
    static const std::string none;
    const size_t letters = stem.find_last_not_of("0123456789") + 1;
    // The number stays out of the hash and is added after it: with three choices, coin_1, coin_2
    // and coin_3 get three different ones. The result refers into `choices`, which has to outlive
    // it.
    return choices.empty() ? none : choices[(hashOf(stem.substr(0, letters)) + size_t(numberOf(stem))) % choices.size()];
}

/// The last word that fills a column decides it: "icon_alliance_flag" is a flag.
Rule ruleFromWords(const Art& art, std::string_view stem) {
    Rule rule;
    for (const std::string& word : wordsOf(stem)) {
        const auto known = art.words.find(word);
        if (known == art.words.end()) continue;
        const Rule& says = known->second;
        // A word's size counts only together with its recipe, and a later recipe replaces both,
        // even with an empty size. Scales multiply instead: 0.5 and 1.5 give 0.75.
        if (!says.recipe.empty()) rule.recipe = says.recipe, rule.size = says.size;
        if (!says.tones.empty()) rule.tones = says.tones;
        if (!says.symbols.empty()) rule.symbols = says.symbols;
        rule.scale *= says.scale;
    }
    return rule;
}

/// The rule of this name, or the longest one that ends in "*" and begins like it. Null: none.
const Rule* findRule(const Art& art, std::string_view stem) {
    if (const auto found = art.names.find(stem); found != art.names.end()) return &found->second;
    while (true) {
        // The last beginning that doesn't sort after the stem is tried. With "icon_" and
        // "icon_gem", the stem "icon_gold" first meets "icon_gem", which doesn't fit; cut to the
        // common "icon_g", it then finds "icon_". Each round shortens the stem, so the search
        // ends.
        const auto after = art.beginnings.upper_bound(stem);
        if (after == art.beginnings.begin()) return nullptr;
        const auto& [beginning, rule] = *std::prev(after);
        if (stem.starts_with(beginning)) return rule;
        stem = stem.substr(0, size_t(std::ranges::mismatch(stem, beginning).in1 - stem.begin()));  // all others lie before that
    }
}

Drawing makeDrawing(const Art& art, std::string_view stem) {
    Rule rule = ruleFromWords(art, stem);
    const Rule* named = findRule(art, stem);
    if (named) {
        // The words' size and scale went with the words' recipe, so they are dropped with it; the
        // size then comes from this rule or from the new recipe.
        if (!named->recipe.empty()) rule.recipe = named->recipe, rule.size = {}, rule.scale = 1;
        if (!named->tones.empty()) rule.tones = named->tones;
        if (!named->symbols.empty()) rule.symbols = named->symbols;
        if (named->size.w > 0) rule.size = named->size, rule.scale = 1;
    }
    if (rule.recipe.empty()) rule.recipe = "icon";
    if (rule.recipe == "button" && !rule.symbols.empty() && !named) rule.recipe = "buttonSymbol";
    const Rule anything = valueIn(art.words, "*");
    const std::string& tone = choose(rule.tones.empty() ? anything.tones : rule.tones, stem);
    const std::string& symbol = choose(rule.symbols, stem);
    Drawing drawing{.symbol = symbol == "-" ? "" : symbol, .name = std::string(stem), .number = numberOf(stem), .named = named != nullptr};
    auto recipe = art.recipes.find(rule.recipe);
    if (recipe != art.recipes.end()) drawing.recipe = &recipe->second;
    // "-" is a choice, namely no symbol, so it doesn't count as blank. With nothing chosen, a
    // recipe is still complete if none of its symbol parts lacks a text.
    drawing.isBlank = symbol.empty() && (!drawing.recipe || std::ranges::any_of(drawing.recipe->parts, [](const Part& part) {
                          return part.kind == Part::Symbol && part.text.empty();
                      }));
    const Palette& palette = art.bodies->palette;
    const auto tones = palette.find(tone);
    if (tones != palette.end()) drawing.tones = tones->second;
    constexpr std::string_view as = "as=";  // the same person in another picture
    if (drawing.symbol.starts_with(as)) {
        // Only symbol and tones are borrowed; recipe, size and number stay those of this name. The
        // other may borrow in turn, so such a chain has to end somewhere.
        const Drawing other = makeDrawing(art, std::string_view(drawing.symbol).substr(as.size()));
        drawing.symbol = other.symbol, drawing.tones = other.tones;
    }
    drawing.size = rule.size.w > 0 ? rule.size : drawing.recipe ? drawing.recipe->size : Size{80, 80};
    drawing.size = {std::round(drawing.size.w * rule.scale), std::round(drawing.size.h * rule.scale)};
    return drawing;
}

/// "..._pressed", "..._disabled" and "..._lit" are looks of the frame before them, unless a rule of their own names them.
Drawing makeState(const Art& art, std::string_view stem) {
    constexpr std::string_view pressed = "_pressed", disabled = "_disabled", lit = "_lit";
    const std::string_view state = stem.ends_with(pressed) ? pressed : stem.ends_with(disabled) ? disabled : stem.ends_with(lit) ? lit : "";
    // Only an exact rule counts here; one that ends in "*" doesn't keep "x_pressed" from being a
    // state of "x".
    if (state.empty() || art.names.contains(stem)) return makeDrawing(art, stem);
    stem = stemOf(stem.substr(0, stem.size() - state.size()));
    Drawing drawing = makeDrawing(art, stem);
    if (state == lit) {
        drawing.symbol += " show=lamps";
        return drawing;
    }
    if (state == disabled) {
        drawing.grey = true, drawing.tones = art.bodies->palette.find("qualityGrey")->second;
        return drawing;
    }
    // A Drawing knows its recipe only by address, so the name is looked up backwards: "button"
    // then leads to "buttonPressed" if there is such a recipe, and otherwise the frame is merely
    // painted darker.
    const auto own =
        std::find_if(art.recipes.begin(), art.recipes.end(), [&](const auto& entry) { return &entry.second == drawing.recipe; });
    const auto lower = own == art.recipes.end() ? own : art.recipes.find(own->first + "Pressed");
    if (lower != art.recipes.end()) drawing.recipe = &lower->second;
    else drawing.light = 0.85f;
    return drawing;
}

/// Models and symbols may move with the number in the name; plain shapes never do, nor a model whose look is said.
bool looksAlike(const Drawing& one, const Drawing& other) {
    // Plain shapes are the kinds that stand before Symbol in Part, so a kind added there would let
    // neighbours share a drawing. Names and numbers aren't compared.
    const bool isSaid = one.symbol.starts_with("look=") && one.symbol == other.symbol;
    return one.recipe && one.recipe == other.recipe && one.tones == other.tones && one.size == other.size && one.light == other.light &&
           one.grey == other.grey && one.named == other.named && one.coarse == other.coarse &&
           std::ranges::all_of(one.recipe->parts,
                               [isSaid](const Part& part) { return part.kind < Part::Symbol || (part.kind == Part::Model && isSaid); });
}
}  // namespace

/// Neighbours that look alike are one drawing: an animation of such pictures changes nothing on the screen.
const Drawing& findDrawing(std::string_view stem) {
    Art& all = art();
    const auto next = all.drawings.lower_bound(stem);
    if (next != all.drawings.end() && next->first == stem) return *next->second;
    auto made = std::make_shared<Drawing>(makeState(all, stem));
    // Has to be set before looksAlike(), which compares it.
    made->coarse = made->symbol.find("show=lamps") != made->symbol.npos ? 1 : made->recipe ? made->recipe->coarse : 0;
    std::shared_ptr<const Drawing> kept = made;
    // Only names already asked for are neighbours in this map. If "bar_2" looks like an earlier
    // "bar_1", it gets the same Drawing, whose name and number stay those of "bar_1".
    if (next != all.drawings.end() && looksAlike(*next->second, *made)) kept = next->second;
    else if (next != all.drawings.begin() && looksAlike(*std::prev(next)->second, *made)) kept = std::prev(next)->second;
    return *all.drawings.emplace_hint(next, stem, std::move(kept))->second;
}

const Recipe* findRecipe(std::string_view name) {
    const auto known = art().recipes.find(name);
    return known == art().recipes.end() ? nullptr : &known->second;
}
const Model* findModel(std::string_view name) {
    const Models& models = art().bodies->models;
    const auto known = models.find(name);
    return known == models.end() ? nullptr : &known->second;
}
const Tones* findTones(std::string_view name) {
    const Palette& palette = art().bodies->palette;
    const auto known = palette.find(name);
    return known == palette.end() ? nullptr : &known->second;
}
// A copy keeps palette and models alive past a new reading, unlike the plain pointers of
// findModel() and findTones().
std::shared_ptr<const ModelArt> modelArt() { return art().bodies; }

std::vector<std::string> namedFrames() {
    std::vector<std::string> names;
    // A rule for many names is stood for by one made-up name: "gem*" gives "gem_1".
    for (const auto& [name, rule] : art().names) names.push_back(name.ends_with('*') ? name.substr(0, name.size() - 1) + "_1" : name);
    return names;
}
}  // namespace engine
