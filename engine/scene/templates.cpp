/*
 * Turns JSON templates into living nodes. Assembler reads a template, puts in what it uses and
 * applies attributes and `set`, all still as JSON; Describe makes an unchanging tree of that,
 * which all copies share. TemplateBuilder then creates the nodes, binds component fields through
 * FieldBinder and wakes the result last, so a field can refer to a node that stands later in the
 * template. Assembled JSON and finished prefabs are both cached by path until the program ends, so
 * a changed file is not read again.
 */
#include "engine/scene/templates.h"

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/basics/numbers.h"
#include "engine/graphics/pictures.h"
#include "engine/platform/paths.h"
#include "engine/scene/scene.h"

namespace Engine {

using Json = nlohmann::ordered_json;

// A template after everything it uses has been put in.
struct NodeDescription {
    // Used for error messages. Parts that came in through `use` carry the path of the template
    // that used them.
    std::string file;
    Json settings;
    std::vector<std::shared_ptr<const NodeDescription>> children;
};

namespace {

[[noreturn]] void Fail(const std::string& file, const std::string& node, const std::string& what) {
    throw TemplateError(file + ": " + (node.empty() ? "" : node + ": ") + what);
}

// What a node says of itself; never a component's field.
const std::set<std::string> placing{"name",  "active", "at",    "size",  "anchor",     "margins", "pivot",
                                    "scale", "turn",   "order", "scope", "components", "comment"};

std::string NameOf(const Json& node) {
    return node.value("name", std::string());
}

std::filesystem::path FileOf(const std::string& path) {
    return Paths::Resources() / "Prefabs" / (path + ".json");
}

// ---- putting together: `use`, the attributes a template offers, and `set`

class Assembler {
public:
    // Gives a copy, so the caller can change it without touching the cache. A template that failed
    // is not cached and is read again next time.
    static Json Load(const std::string& path) {
        static std::map<std::string, Json> loaded;
        if (const auto found = loaded.find(path); found != loaded.end()) return found->second;
        std::ifstream in(FileOf(path));
        if (!in) Fail(FileOf(path).string(), "", "the template is missing");
        try {
            Json node = Assembler(path).Assemble(Json::parse(in, nullptr, true, true));
            return loaded[path] = std::move(node);
        } catch (const Json::exception& error) {
            Fail(path, "", error.what());
        }
    }

private:
    explicit Assembler(std::string file) : file(std::move(file)) {}

    Json Assemble(const Json& source) {
        Json node = source.contains("use") ? Load(source["use"].get<std::string>()) : Json::object();
        // Taken from the used template before this node's own keys are read: a `contents` written
        // here steers the children of those who use this template, not its own.
        const std::string contents = node.value("contents", std::string());
        std::vector<std::pair<std::string, Json>> changes;
        // Ordered JSON keeps keys as written, and the order counts: an entry in `attributes`
        // redirects a key of the same name that comes after it, but not one before.
        for (const auto& [key, value] : source.items()) {
            if (key == "use") continue;
            if (key == "children") {
                // The used template may say where its users' children go.
                Json& place = contents.empty() ? node : Find(node, contents);
                for (const Json& child : value) place["children"].push_back(Assemble(child));
            } else if (key == "component" || key == "components") {
                AddComponents(node, value);
            } else if (key == "set") {
                // Kept until all keys are in, so `set` can reach children written after it.
                for (const auto& [target, setting] : value.items()) changes.emplace_back(target, setting);
            } else if (key == "attributes") {
                for (const auto& [attribute, target] : value.items()) node["attributes"][attribute] = target;
            } else {
                SetAttribute(node, key, value);
            }
        }
        for (const auto& [target, value] : changes) Set(node, target, value);
        return node;
    }

    void AddComponents(Json& node, const Json& value) {
        if (!node.contains("components")) node["components"] = Json::array();
        for (const Json& one : value.is_array() ? value : Json::array({value})) {
            const Json component = one.is_string() ? Json{{"component", one}} : one;
            // Naming a type that the used template already has adds to its settings.
            auto& list = node["components"];
            const auto existing = std::find_if(list.begin(), list.end(), [&](const Json& other) {
                // `another` forces a second component of the same type. A later entry without it
                // changes the first of them, as find_if stops there.
                return other["component"] == component["component"] && !component.contains("another");
            });
            existing == list.end() ? list.push_back(component) : existing->update(component);
        }
    }

    void SetAttribute(Json& node, const std::string& key, const Json& value) {
        if (node.contains("attributes") && node["attributes"].contains(key)) {
            // A copy, because Set may add a key to this very node, and ordered JSON keeps its
            // members in a vector that can move them when it grows.
            const Json targets = node["attributes"][key];
            for (const Json& target : targets.is_array() ? targets : Json::array({targets}))
                Set(node, target.get<std::string>(), value);
        } else {
            node[key] = value;
        }
    }

    // For "panel/title/text" the node is "panel/title" and the key "text"; SetAttribute is asked
    // again there, so an attribute can pass its value on to one of a nested template. Without a
    // slash the value is written directly, so an attribute may share its target's name without
    // calling itself for ever.
    void Set(Json& node, const std::string& target, const Json& value) {
        const auto slash = target.rfind('/');
        if (slash == std::string::npos) {
            node[target] = value;
            return;
        }
        SetAttribute(Find(node, target.substr(0, slash)), target.substr(slash + 1), value);
    }

    // Each part is looked for at any depth below the one before, so "panel/icon" also finds an
    // icon that is a grandchild of the panel. An empty path gives the node itself.
    Json& Find(Json& node, const std::string& path) {
        Json* at = &node;
        std::istringstream parts(path);
        for (std::string part; std::getline(parts, part, '/');) {
            at = FindDeep(*at, part);
            if (!at) Fail(file, NameOf(node), "there is no node \"" + path + "\" to set");
        }
        return *at;
    }

    static Json* FindDeep(Json& node, const std::string& name) {
        if (!node.contains("children")) return nullptr;
        // Direct children come first; after that the first branch that has the name wins, even if
        // a later one has it higher up.
        for (Json& child : node["children"])
            if (NameOf(child) == name) return &child;
        for (Json& child : node["children"])
            if (Json* found = FindDeep(child, name)) return found;
        return nullptr;
    }

    std::string file;
};

std::shared_ptr<const NodeDescription> Describe(const std::string& file, Json node) {
    auto description = std::make_shared<NodeDescription>();
    description->file = file;
    if (node.contains("children"))
        for (Json& child : node["children"])
            description->children.push_back(Describe(file, std::move(child)));
    // These keys have done their work. Left in the settings, they would be refused by BindFields
    // as keys that nothing knows.
    node.erase("children");
    node.erase("attributes");
    node.erase("contents");
    description->settings = std::move(node);
    return description;
}

}  // namespace

// ---- fields

// Where a component's fields come from: its own settings first, then the attributes written at its node.
class FieldBinder::Source {
public:
    // The stack of scopes begins with the component's settings; Enter and EnterList put nested
    // values on top. The caller's usedAtNode is shared by all components of the node.
    Source(const NodeDescription& description, Node& node, const Json& component,
           std::set<std::string>& usedAtNode)
        : description(description), node(node), scopes{&component}, usedAtNode(usedAtNode) {}

    const Json* Value(const std::string& field) {
        const Json& scope = *scopes.back();
        if (scope.is_array()) {
            // Inside a list the field name is the index as text: "2" is the third entry. Past the
            // end there is no value, as with a missing field.
            const size_t index = std::stoul(field);
            return index < scope.size() ? &scope[index] : nullptr;
        }
        if (const auto found = scope.find(field); found != scope.end()) {
            if (scopes.size() == 1) used.insert(field);
            return &*found;
        }
        // Nested values do not fall back on the node. Nor do placing names: a component field
        // called "size" has to stand in the component's own settings.
        if (scopes.size() > 1 || placing.contains(field)) return nullptr;
        const auto found = description.settings.find(field);
        if (found == description.settings.end()) return nullptr;
        usedAtNode.insert(field);
        return &*found;
    }

    // A field counts as known once the component has asked for it. A BindFields that asks under
    // some condition makes the field an error wherever the condition fails.
    void CheckAllUsed() const {
        for (const auto& [key, value] : scopes[0]->items())
            if (key != "component" && key != "another" && !used.contains(key))
                Engine::Fail(description.file, node.name,
                             (*scopes[0])["component"].get<std::string>() + " has no field \"" + key + "\"");
    }

    const NodeDescription& description;
    Node& node;
    std::vector<const Json*> scopes;
    std::set<std::string> used;
    std::set<std::string>& usedAtNode;
};

namespace {

float Number(const Json& value, size_t index, float otherwise) {
    return index < value.size() ? value[index].get<float>() : otherwise;
}

// One number stands for both axes. A list that is too short throws through at(), and the caller
// adds the place.
Vec2 ToVec2(const Json& value) {
    if (value.is_number()) return {value.get<float>(), value.get<float>()};
    return {value.at(0).get<float>(), value.at(1).get<float>()};
}

Color ToColor(const Json& value) {
    const std::string text = value;
    if (const auto color = ParseColor(text)) return *color;
    throw std::invalid_argument("\"" + text + "\" is no colour, write #RRGGBB or #RRGGBBAA");
}

}  // namespace

std::string FieldBinder::NextName(std::string_view& names) {
    // Without a comma the rest is the last name. For "a, b" the first call returns "a" and leaves
    // " b"; the second returns "b" and leaves nothing.
    const auto comma = std::min(names.find(','), names.size());
    const std::string_view name = names.substr(0, comma);
    names.remove_prefix(std::min(comma + 1, names.size()));
    return std::string(Trim(name));
}

void FieldBinder::Fail(const std::string& field, const std::string& reason) {
    Engine::Fail(source.description.file, source.node.name, "field \"" + field + "\": " + reason);
}

// A wrong kind of value is reported with its place.
#define BIND(Type, convert)                                          \
    void FieldBinder::Bind(const std::string& field, Type& target) { \
        const Json* value = source.Value(field);                     \
        if (!value) return;                                          \
        try {                                                        \
            target = convert;                                        \
        } catch (const TemplateError&) {                             \
            throw;                                                   \
        } catch (const std::exception& error) {                      \
            Fail(field, error.what());                               \
        }                                                            \
    }

// A field that is left out keeps the value its target already has. A TemplateError goes on as it
// is because it already names a place; other exceptions get file, node and field added.
BIND(bool, value->get<bool>())
BIND(int, value->get<int>())
BIND(float, value->get<float>())
BIND(std::string, value->get<std::string>())
BIND(Vec2, ToVec2(*value))
BIND(Rect, (Rect{value->at(0).get<float>(), value->at(1).get<float>(), value->at(2).get<float>(),
                 value->at(3).get<float>()}))
BIND(Color, ToColor(*value))
BIND(const Sprite*, value->get<std::string>().empty() ? nullptr : Pictures::Get(value->get<std::string>()))
#undef BIND

bool FieldBinder::ReadText(const std::string& field, std::string& text) {
    const Json* value = source.Value(field);
    if (!value || !value->is_string()) return false;
    text = value->get<std::string>();
    return true;
}

void FieldBinder::Bind(const std::string& field, Prefab& target) {
    std::string path;
    if (ReadText(field, path)) {
        if (path.empty()) return;
        if (Templates::Exists(path)) {
            target = Templates::Load(path);
            return;
        }
    }
    // Keeps the node's description, so copies start from its template and not from its present
    // state. Without text, a node named like the field will do; if there is none, the target stays
    // unchanged.
    if (const Node* node = FindReference(field, false)) target.description = node->Description();
}

// A path from the node itself, or one that begins at the nearest node of its first name.
static Node* Locate(const Node& from, const std::string& path) {
    if (Node* found = from.Find(path)) return found;
    const auto slash = std::min(path.find('/'), path.size());
    const Node* start = from.FindDeep(path.substr(0, slash));
    return start ? start->Find(std::string_view(path).substr(std::min(slash + 1, path.size()))) : nullptr;
}

Node* FieldBinder::FindReference(const std::string& field, bool required) {
    std::string path;
    const bool given = ReadText(field, path);
    // An empty text says "none": it is accepted even for a required field, and no node is searched
    // by the field's name.
    if (given && path.empty()) return nullptr;
    if (given && path == ".") return &source.node;
    Node* found = given ? Locate(source.node, path) : source.node.FindDeep(field);
    // A path that is written must lead somewhere, required or not. Without one, a node named like
    // the field serves, and its absence counts when the field is required.
    if (!found && (required || given))
        Fail(field, given ? "there is no node \"" + path + "\"" : "there is no node of that name");
    return found;
}

std::vector<Node*> FieldBinder::FindReferences(const std::string& field) {
    std::vector<Node*> result;
    const Json* value = source.Value(field);
    // A list gives nodes in written order. Otherwise the children of one container are taken; a
    // missing field without a node of its name gives an empty result.
    if (value && value->is_array()) {
        for (const Json& path : *value) {
            Node* found = Locate(source.node, path);
            if (!found) Fail(field, "there is no node \"" + path.get<std::string>() + "\"");
            result.push_back(found);
        }
        return result;
    }
    const Node* container = FindReference(field, value != nullptr);
    if (container)
        for (const auto& child : container->Children()) result.push_back(child.get());
    return result;
}

bool FieldBinder::Enter(const std::string& field) {
    const Json* value = source.Value(field);
    if (value) source.scopes.push_back(value);
    return value != nullptr;
}

void FieldBinder::EnterList(const std::string& field) {
    // Does not look whether the list is there. Call it after Count has given zero or more, since
    // Value reads the top scope without a null check.
    source.scopes.push_back(source.Value(field));
}
void FieldBinder::Leave() {
    source.scopes.pop_back();
}

int FieldBinder::Count(const std::string& field) {
    const Json* value = source.Value(field);
    if (!value) return -1;
    if (!value->is_array()) Fail(field, "must be a list");
    return static_cast<int>(value->size());
}

std::map<std::string, ComponentTypes::Maker>& ComponentTypes::All() {
    // Made at the first call and never freed, so it is there for code that runs before main or at
    // exit.
    static auto* all = new std::map<std::string, Maker>;
    return *all;
}

// ---- building

class TemplateBuilder {
public:
    Node& Build(const std::shared_ptr<const NodeDescription>& description, Node& parent) {
        try {
            BuildNode(description, parent);
            for (const Pending& pending : components) BindFields(pending);
        } catch (...) {
            nodes.front()->Destroy();  // nothing half-built stays
            throw;
        }
        Node& root = *nodes.front();
        // Everything stands and is bound: now it comes to life.
        for (const Handle<Node>& node : nodes) node->underConstruction = false;
        root.RefreshActive();
        // A component that comes to life may destroy nodes further on in the list; their handles
        // then test false and are passed over.
        for (const Handle<Node>& node : nodes)
            if (node) node->CreateComponents();
        return root;
    }

private:
    struct Pending {
        std::shared_ptr<const NodeDescription> description;
        Node* node;
    };

    Node& BuildNode(const std::shared_ptr<const NodeDescription>& description, Node& parent) {
        std::unique_ptr<Node> owned(new Node);
        Node& node = *owned;
        node.underConstruction = true;
        node.parent = &parent;
        node.description = description;
        // Joins the parent and the list before anything in the template can fail, so that
        // nodes.front() is the root and destroying it takes the half-built tree along.
        parent.children.push_back(std::move(owned));
        nodes.emplace_back(node);
        try {
            Place(node, description->settings);
            AddComponents(node, *description);
        } catch (const TemplateError&) {
            throw;
        } catch (const std::exception& error) {
            Fail(description->file, node.name, error.what());
        }
        components.push_back({description, &node});
        for (const auto& child : description->children) BuildNode(child, node);
        return node;
    }

    static void AddComponents(Node& node, const NodeDescription& description) {
        const auto list = description.settings.find("components");
        if (list == description.settings.end()) return;
        for (const Json& component : *list) {
            const std::string type = component.at("component");
            const auto maker = ComponentTypes::All().find(type);
            if (maker == ComponentTypes::All().end())
                Fail(description.file, node.name, "there is no component \"" + type + "\"");
            // BindFields pairs components and settings by position: attach them in list order, and
            // nothing else before binding is done.
            node.Attach(maker->second());
        }
    }

    static void BindFields(const Pending& pending) {
        const Json& settings = pending.description->settings;
        std::set<std::string> usedAtNode;
        size_t index = 0;
        for (const auto& component : pending.node->components) {
            // The lookup stays inside the loop: a node without components has no such key, and a
            // const JSON object must not be indexed by a missing one.
            FieldBinder::Source source(*pending.description, *pending.node, settings["components"][index++],
                                       usedAtNode);
            FieldBinder binder(source);
            component->BindFields(binder);
            source.CheckAllUsed();
        }
        // Checked after all components, as any of them may know the key. If each has its own
        // setting of that name, the one at the node goes unread and counts as unknown.
        for (const auto& [key, value] : settings.items())
            if (!placing.contains(key) && !usedAtNode.contains(key))
                Fail(pending.description->file, pending.node->name, "nothing here knows \"" + key + "\"");
    }

    static void Place(Node& node, const Json& settings) {
        node.name = settings.value("name", std::string("part"));
        node.activeSelf = settings.value("active", true);
        node.sortScope = settings.value("scope", false);
        if (settings.contains("order")) node.sortOrder = settings["order"].get<int>();
        if (settings.contains("pivot")) node.pivot = ToVec2(settings["pivot"]);
        if (settings.contains("size")) node.sizeDelta = ToVec2(settings["size"]);
        // The order counts from here: the anchors decide which sides are stretched, margins then
        // set size and position of those, and `at` moves the result.
        if (settings.contains("anchor")) Anchor(node, settings["anchor"]);
        // A stretched side is as long as its anchors are apart, whatever size a used template had.
        if (node.anchorMin.x != node.anchorMax.x) node.sizeDelta.x = 0;
        if (node.anchorMin.y != node.anchorMax.y) node.sizeDelta.y = 0;
        if (settings.contains("margins")) ApplyMargins(node, settings["margins"]);
        if (settings.contains("at")) node.anchoredPosition = node.anchoredPosition + ToVec2(settings["at"]);
        if (const auto scale = settings.find("scale"); scale != settings.end()) {
            if (scale->is_number())
                node.SetLocalScale(scale->get<float>());
            else
                node.scale = {scale->at(0).get<float>(), scale->at(1).get<float>(), Number(*scale, 2, 1)};
        }
        if (const auto turn = settings.find("turn"); turn != settings.end()) {
            if (turn->is_number())
                node.SetLocalEuler({0, 0, turn->get<float>()});
            else
                node.SetLocalEuler({turn->at(0).get<float>(), turn->at(1).get<float>(), Number(*turn, 2, 0)});
        }
    }

    // "top-left", "stretch" (both ways), "stretch top" (as wide as the parent, at its top) …, or four
    // numbers.
    static void Anchor(Node& node, const Json& value) {
        if (value.is_array()) {
            node.anchorMin = {value.at(0).get<float>(), value.at(1).get<float>()};
            node.anchorMax = {value.at(2).get<float>(), value.at(3).get<float>()};
            return;
        }
        const std::string text = value;
        const auto says = [&](const char* word) { return text.find(word) != std::string::npos; };
        const float x = says("left") ? 0 : says("right") ? 1 : 0.5f;
        const float y = says("bottom") ? 0 : says("top") ? 1 : 0.5f;
        node.anchorMin = node.anchorMax = {x, y};
        if (!says("stretch")) return;
        // An axis stretches unless the text names one of its edges. "stretch top" starts at (0.5,
        // 1); x becomes 0 to 1 and y stays 1. "middle" holds y at 0.5, which leaves a band across.
        const bool across = !says("left") && !says("right"), along = !says("top") && !says("bottom");
        if (across) node.anchorMin.x = 0, node.anchorMax.x = 1;
        if (along && !says("middle")) node.anchorMin.y = 0, node.anchorMax.y = 1;
    }

    // Left, bottom, right, top: how far inside the stretched edges. Edges that are not stretched ignore
    // theirs.
    static void ApplyMargins(Node& node, const Json& value) {
        const float left = value.at(0), bottom = value.at(1), right = value.at(2), top = value.at(3);
        if (node.anchorMin.x != node.anchorMax.x) {
            // Size counts from the distance between the anchors, hence the minus. Left 10, right
            // 30 and pivot 0.5 give a size of -40 and a position of 10 - 20 = -10.
            node.sizeDelta.x = -left - right;
            node.anchoredPosition.x = left + node.sizeDelta.x * node.pivot.x;
        }
        if (node.anchorMin.y != node.anchorMax.y) {
            node.sizeDelta.y = -bottom - top;
            node.anchoredPosition.y = bottom + node.sizeDelta.y * node.pivot.y;
        }
    }

    std::vector<Handle<Node>> nodes;
    std::vector<Pending> components;
};

bool Templates::Exists(const std::string& path) {
    return std::filesystem::exists(FileOf(path));
}

std::vector<Prefab> Templates::InFolder(const std::string& path) {
    const std::filesystem::path folder = Paths::Resources() / "Prefabs" / path;
    // A set, because the directory iterator promises no order; this way the prefabs come sorted by
    // name. A folder that is not there gives an empty result.
    std::set<std::string> names;
    if (std::filesystem::is_directory(folder))
        for (const auto& entry : std::filesystem::directory_iterator(folder))
            if (entry.path().extension() == ".json") names.insert(entry.path().stem().string());
    std::vector<Prefab> found;
    for (const std::string& name : names) found.push_back(Load(path + "/" + name));
    return found;
}

Prefab Templates::Load(const std::string& path) {
    static std::map<std::string, Prefab> loaded;
    if (const auto found = loaded.find(path); found != loaded.end()) return found->second;
    Json node = Assembler::Load(path);
    // Added to this copy and not in the Assembler, so users do not inherit it: a node without a
    // name that uses an unnamed template becomes "part". For "menu/button" the name is "button".
    if (!node.contains("name")) node["name"] = std::filesystem::path(path).filename().string();
    return loaded[path] = Prefab{Describe(path, std::move(node))};
}

Node& Templates::Create(const Prefab& prefab, Node& parent) {
    if (!prefab) throw TemplateError(parent.name + ": nothing to make a copy of");
    return TemplateBuilder().Build(prefab.description, parent);
}

Node& Templates::Copy(const Node& original, Node& parent) {
    // The copy is built from the description; changes made to the original since then are not
    // taken over.
    if (!original.Description()) throw TemplateError(original.name + ": was not made from a template");
    return Create(Prefab{original.Description()}, parent);
}

}  // namespace Engine
