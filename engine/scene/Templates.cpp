/*
 * Turns JSON files of nodes into objects. A Build goes over a file in two steps: Fill makes the
 * objects and their components and puts aside the paths it meets, then Connect looks these up,
 * since one may point at a node that comes later. A node that names a template gets a copy of it,
 * for which Load may first have to read another file with a Build of its own. Originals are kept
 * by name and reused, while scenes are read anew each time. A DataError destroys the half-built
 * object and goes on to the caller with the file's name added.
 */
#include "engine/scene/Templates.h"

#include <algorithm>
#include <cctype>

#include "engine/data/ReadData.h"
#include "engine/storage/Content.h"

namespace Engine {

const ComponentTypes::Type* ComponentTypes::Find(std::string_view name) const {
    const auto found = types.find(name);
    return found == types.end() ? nullptr : &found->second;
}

std::string ComponentTypes::NameOf(const ComponentKind& kind) const {
    const auto found = std::ranges::find(types, &kind, [](const auto& entry) { return entry.second.kind; });
    return found == types.end() ? "" : found->first;
}

// Turns one file's nodes into objects, then lets those point at each other.
class Templates::Build : public References {
public:
    explicit Build(SceneObject& top) : top(top) {}

    void Fill(const Json& node, SceneObject& object) {
        DataReader::Expect(node.is_object(), "a node belongs here");
        for (const auto& [key, value] : node.items()) {
            DataReader::Within(key, [&, &key = key, &value = value] {
                // An upper-case first letter marks a component, as opposed to the node's own keys.
                // The cast is needed because std::isupper is undefined for negative values other
                // than EOF, which a plain char can hold.
                if (std::isupper(static_cast<unsigned char>(key.front()))) {
                    ReadComponent(key, value, object);
                } else {
                    ReadOwn(key, value, object);
                }
            });
        }
    }

    void WhenAllStand(const std::string& path, std::function<void(SceneObject&)> use) override {
        // `use` may refer to a field inside the component, as Part's does. That holds until
        // Connect because components are owned by pointer and stay put when the lists grow.
        pointers.push_back({at, path, std::move(use)});
    }

    void Connect() {
        for (const Pointer& pointer : pointers) {
            // "/Panel/Title" is looked up from the top object of this Build, "/" alone is that
            // object itself, and "../Title" starts at the object whose component holds the path.
            SceneObject* target = pointer.path.starts_with('/')
                                      ? top.Find(std::string_view(pointer.path).substr(1))
                                      : pointer.from->Find(pointer.path);
            DataReader::Within(pointer.from->Name(), [&] {
                if (!target) throw DataError("there is no object '" + pointer.path + "'");
                pointer.use(*target);
            });
        }
    }

private:
    struct Pointer {
        SceneObject* from;
        std::string path;
        std::function<void(SceneObject&)> use;
    };

    void ReadOwn(const std::string& key, const Json& value, SceneObject& object) {
        const DataReader reader;
        if (key == "name" || key == "part" || key == "template") return;  // taken up before
        if (key == "active") return object.SetActive(ReadAs<bool>(value));
        if (key == "position") return object.SetLocalPosition(ReadAs<Vec3>(value));
        if (key == "scale") {
            Vec3 scale{1, 1, 1};
            reader.Read(value, scale);
            return object.SetLocalScale(scale);
        }
        if (key == "rotation") {
            // A lone number turns about z: 90 becomes (0, 0, 90).
            return object.SetLocalEulerAngles(value.is_number() ? Vec3(0, 0, value.get<float>())
                                                                : ReadAs<Vec3>(value));
        }
        if (key == "children") {
            DataReader::Expect(value.is_array(), "a list of nodes belongs here");
            for (std::size_t i = 0; i < value.size(); ++i) {
                DataReader::Within('[' + std::to_string(i) + ']', [&] { ReadChild(value[i], object); });
            }
            return;
        }
        throw DataError("a node has nothing of this name");
    }

    void ReadChild(const Json& node, SceneObject& parent) {
        DataReader::Expect(node.is_object(), "a node belongs here");
        // "part" changes a child that is there already, such as one that came with a copied
        // template; without it the node adds a new one.
        const bool isChange = node.contains("part");
        const std::string name = ReadAs<std::string>(node.value(isChange ? "part" : "name", Json("")));
        const auto& children = parent.Children();
        const auto known = std::ranges::find(children, name, [](const auto& child) { return child->Name(); });
        const bool isKnown = known != children.end();
        if (isChange && !isKnown) throw DataError("there is no part '" + name + "' to change");
        // Only a name that is given has to be unique. Nameless nodes all read as "" and would
        // otherwise be refused from the second on.
        if (!isChange && isKnown && node.contains("name"))
            throw DataError("there is a '" + name + "' already, which \"part\" would change");
        SceneObject& child = isChange ? **known : Start(node, &parent);
        DataReader::Within(child.Name(), [&] { Fill(node, child); });
    }

    void ReadComponent(const std::string& name, const Json& fields, SceneObject& object) {
        const ComponentTypes::Type* type = ComponentTypes::Current().Find(name);
        if (!type) throw DataError("there is no such component");
        const auto& components = object.Components();
        // A component that came with a template has its fields changed instead of being added a
        // second time.
        const auto known =
            std::ranges::find(components, type->kind, [](const auto& own) { return &own->Kind(); });
        Component& component = known == components.end() ? object.Add(*type->kind) : **known;
        // Set before the reading, during which WhenAllStand takes it as the start of relative
        // paths.
        at = &object;
        type->read(fields, component, *this);
    }

public:
    // The object that a node begins with: an empty one, or a copy of the template it names.
    static SceneObject& Start(const Json& node, SceneObject* parent) {
        World& world = World::Current();
        const std::string name = node.contains("name") ? ReadAs<std::string>(node["name"]) : "";
        if (!node.contains("template")) {
            return parent ? parent->AddChild(name) : world.CreateIn(world.StoreScene(), name);
        }
        SceneObject& base = Templates::Current().Load(ReadAs<std::string>(node["template"]));
        SceneObject& copy = world.Copy(base, parent, &world.StoreScene());
        if (!name.empty()) copy.SetName(name);
        return copy;
    }

private:
    SceneObject& top;
    SceneObject* at = nullptr;
    std::vector<Pointer> pointers;
};

SceneObject& Templates::Load(const std::string& name) {
    // The handle is tested too: the original may have been destroyed while its name is still
    // listed, and is then read again.
    if (const auto known = originals.find(name); known != originals.end() && known->second)
        return *known->second;
    // If A holds B and B holds A, the second Load of A finds A here and throws instead of
    // recursing without end.
    if (std::ranges::find(underWay, name) != underWay.end())
        throw DataError("this template is part of itself", name);
    const std::string file = "templates/" + name;
    const std::optional<std::string> text = Content::Current().Text(file);
    if (!text) throw DataError("there is no such file", file);

    underWay.push_back(name);
    SceneObject* object = nullptr;
    try {
        const Json node = ParseJson(*text);
        object = &Build::Start(node, nullptr);
        // "ui/Button" gives "Button". Without a slash rfind returns npos, and npos + 1 wraps to 0,
        // so the whole name stays.
        if (!node.contains("name")) object->SetName(name.substr(name.rfind('/') + 1));
        Build build(*object);
        build.Fill(node, *object);
        build.Connect();
    } catch (const DataError& error) {
        underWay.pop_back();
        if (object) object->Destroy();
        throw error.Within(file);
    }
    underWay.pop_back();
    // Listed only once connected, so a build that failed is not handed out later.
    originals[name] = *object;
    return *object;
}

SceneObject& Templates::Get(const std::string& name) {
    try {
        return Load(name);
    } catch (const DataError& error) {
        LogError(error.what());
        World& world = World::Current();
        SceneObject& standIn = world.CreateIn(world.StoreScene(), "Missing " + name);
        // Remembered under the name, so later calls get this object without reading the file or
        // logging again, as long as it lives and Forget isn't called.
        originals[name] = standIn;
        return standIn;
    }
}

void Templates::Forget(const std::string& name) {
    const auto original = originals.find(name);
    if (original == originals.end()) return;
    if (original->second) original->second->Destroy();
    originals.erase(original);
}

SceneObject& Templates::ReadScene(const std::string& file) {
    const std::optional<std::string> text = Content::Current().Text(file);
    if (!text) throw DataError("there is no such file", file);
    World& world = World::Current();
    SceneObject& holder = world.CreateIn(world.StoreScene(), file);
    try {
        Build build(holder);
        // The file's list becomes the children of the holder, so a path such as "/Canvas" finds a
        // top object of the scene.
        build.Fill(Json{{"children", ParseJson(*text)}}, holder);
        build.Connect();
        return holder;
    } catch (const DataError& error) {
        holder.Destroy();
        throw error.Within(file);
    }
}

void Templates::BuildScene(const std::string& name) {
    SceneObject& holder = ReadScene("scenes/" + name);
    World::Current().Release(holder);
}

namespace {

// A line for each field that has to point at something and doesn't.
std::string MissingFields(const SceneObject& top) {
    std::string missing;
    for (const auto& component : top.Components()) {
        // An empty field `target` of a Button on Menu gives the line "Menu: Button: target is
        // missing".
        for (const std::string& field : component->Kind().missingFields(*component))
            missing += top.Name() + ": " + ComponentTypes::Current().NameOf(component->Kind()) + ": " +
                       field + " is missing\n";
    }
    for (const auto& child : top.Children()) missing += MissingFields(*child);
    return missing;
}

}  // namespace

std::string Templates::Check(const std::string& file, bool isBeginning) {
    constexpr std::string_view folder = "templates/";
    try {
        if (file.starts_with(folder)) {
            // Load, not Get, which would log the error and return an object in its place. The
            // folder is cut off because Load puts it in front again. For a template marked as a
            // beginning, missing fields don't count, and the answer is empty once it loads.
            const SceneObject& original = Load(file.substr(folder.size()));
            return isBeginning ? "" : MissingFields(original);
        }
        SceneObject& scene = ReadScene(file);
        const std::string missing = MissingFields(scene);
        scene.Destroy();
        return missing;
    } catch (const DataError& error) {
        return error.what();
    }
}

}  // namespace Engine
