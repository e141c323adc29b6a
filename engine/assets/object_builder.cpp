/*
 * Turns records into a tree of scene objects. Build makes one object, bare or copied from a base
 * template, and Shape lays a record's values over it, then goes down into components and children,
 * which lead back to Shape and Build. Component records are only queued in _unread on the way.
 * ReadFields empties that queue once the tree stands and looks up references through _roots and
 * _reading, so _roots has to be set before it runs.
 */
#include "engine/assets/object_builder.h"

#include <algorithm>
#include <cstdlib>

#include "engine/assets/asset_loader.h"
#include "engine/assets/scene_asset.h"
#include "engine/core/component.h"
#include "engine/core/errors.h"

namespace engine {

namespace {

struct ObjectRecord {
    DESIGNED(ObjectRecord, name, tag, active, position, rotation, scale)
    std::string name, tag;
    bool active = true;
    Vec3 position = Zero;
    Quat rotation = Quat(1, 0, 0, 0);
    Vec3 scale = One;
};

}  // namespace

void ObjectBuilder::Fill(Template& made, const DataNode& node) {
    made._root = &Build(node, made.GetName());
    _roots = {made._root};
    ReadFields();
    // Each set of changes is shaped and read in one go. Were the fields left for later, a
    // following set could remove a component that the queue still points to.
    _loader.ReadOthers(node.Find("with"), [&](const DataNode& changes) {
        Shape(*made._root, changes);
        ReadFields();
    });
}

void ObjectBuilder::Fill(SceneAsset& scene, const DataNode& node) {
    const Data data(node, *this);
    data.ReadRecord({}, nullptr, {"type", "objects"});
    const DataNode* const objects = node.Find("objects");
    if (!objects || !Data(*objects, *this).ExpectList()) return;
    // Nothing looks into _roots while it grows; by the time of ReadFields it is complete, so an
    // object may refer to one further down the list.
    for (const DataNode& object : objects->Items()) _roots.push_back(&Build(object, ""));
    ReadFields();
    scene._objects = _roots;
}

// Without a base, or when none is found, the object starts out bare. An empty name means an object
// in a scene or a child, for which "with" is refused.
SceneObject& ObjectBuilder::Build(const DataNode& node, const std::string& name) {
    const DataNode* const base = node.Find("base");
    const Asset* const from = base ? _loader.FindBase(*base, TypeOf<Template>()) : nullptr;
    SceneObject& object =
        from ? static_cast<const Template*>(from)->Root().CopyAsTemplate() : SceneObject::CreateTemplate();
    if (!name.empty())
        object.SetName(name);
    else if (node.Find("with"))
        Complain(node, "only a whole template can have the changes of another one");
    Shape(object, node);
    return object;
}

void ObjectBuilder::Shape(SceneObject& object, const DataNode& node) {
    const Data data(node, *this);
    // Starts from the object's present values, so that a key missing from the data keeps what the
    // base gave it. The values go by position and must follow the order of ObjectRecord's members.
    ObjectRecord record{object.GetName(),       object.Tag(),           object.IsActive(),
                        object.LocalPosition(), object.LocalRotation(), object.LocalScale()};
    data.ReadRecord(FieldsOf<ObjectRecord>(), &record,
                    {"type", "base", "with", "remove", "layer", "components", "children"});
    object.SetName(record.name);
    object.SetTag(record.tag);
    object.SetActive(record.active);
    object.SetLocal(record.position, record.rotation);
    object.SetLocalScale(record.scale);
    if (const auto layer = data.Find("layer")) object.SetLayer(layer->Layer(0));
    if (const DataNode* const components = node.Find("components")) ShapeComponents(object, *components);
    if (const DataNode* const children = node.Find("children")) ShapeChildren(object, *children);
}

bool ObjectBuilder::IsToGo(const DataNode& node) {
    const auto remove = Data(node, *this).Find("remove");
    return remove && remove->Bool(false);
}

// The names are classes; "AudioSource 2" is the second of its class.
void ObjectBuilder::ShapeComponents(SceneObject& object, const DataNode& components) {
    if (components.kind != DataNode::Kind::Record) return Complain(components, "a record of components belongs here");
    std::vector<Component*> leaving;
    for (const DataNode& item : components.Items()) {
        const size_t space = item.name.find(' ');
        // "AudioSource" gives 1 and "AudioSource 2" gives 2, as atoi skips the space. Something
        // that is no number gives 0, which leaves the type null and ends in a complaint.
        int number = space == std::string_view::npos ? 1 : std::atoi(std::string(item.name.substr(space)).c_str());
        const Type* const type = number > 0 ? Types::Find(item.name.substr(0, space)) : nullptr;
        Component* component = nullptr;
        // Counts down at each component of the class: for "AudioSource 2" the first brings the
        // number to 1 and the second to 0, which is the match. The list is asked for anew with
        // every record, so those added by earlier records count too.
        for (Component* const each : object.Components())
            if (&each->GetType() == type && --number == 0) component = each;
        if (IsToGo(item)) {
            if (component)
                leaving.push_back(component);
            else
                Complain(item, "there is none to remove");
        } else if (!type) {
            Complain(item, "there is no such component");
        } else {
            try {
                // Without a match a component is added. Its fields have to wait, since they may
                // refer to objects that aren't built yet.
                _unread.push_back({component ? component : &object.AddComponent(*type), &item});
            } catch (const Error& error) {  // it is abstract, or none
                Complain(item, error.what());
            }
        }
    }
    for (Component* const component : leaving) Destroy(component);  // at last, since names count them
}

void ObjectBuilder::ShapeChildren(SceneObject& parent, const DataNode& children) {
    if (!Data(children, *this).ExpectList()) return;
    // A copy, because the loop below adds and removes children. It also keeps a child made here
    // from being matched by a later record of the same name.
    std::vector<SceneObject*> inherited(parent.Children().begin(), parent.Children().end());
    for (const DataNode& item : children.Items()) {
        const DataNode* const name = item.Find("name");
        const auto found = std::find_if(inherited.begin(), inherited.end(), [&](const SceneObject* child) {
            // A record without a name matches no child, so it makes a new one.
            return name && child->GetName() == name->Text();
        });
        SceneObject* const child = found != inherited.end() ? *found : nullptr;
        if (child) inherited.erase(found);  // a second record of this name means the next one
        if (IsToGo(item)) {
            if (!child) Complain(item, "there is no such child to remove");
            Destroy(child);
            continue;
        }
        // Without a base of its own, the record only changes the inherited child in place.
        if (child && !item.Find("base")) {
            Shape(*child, item);
            continue;
        }
        SceneObject& made = Build(item, "");
        // The index is taken while the old child still has its place. With children A, B, C and
        // another base for B it is 1, and the order becomes A, the new B, C. A child that wasn't
        // there goes to the end.
        const size_t index = child ? child->SiblingIndex() : parent.ChildCount();
        Destroy(child);  // another base: it takes the old one's place
        // Shape has set position, rotation and scale as local values; keeping the world place
        // would change them to fit the parent.
        made.SetParent(&parent, /*keepWorldPlace*/ false);
        made.SetSiblingIndex(index);
    }
}

void ObjectBuilder::ReadFields() {
    // The queue is swapped for an empty one before reading, so no record is read twice, and the
    // next set of changes starts with none.
    for (const auto& [component, node] : std::exchange(_unread, {})) {
        _reading = component;
        const Type& type = component->GetType();
        const Data data(*node, *this);
        data.ReadRecord(type.GetFields(), type.PartIn(*component), {"enabled", "remove"});
        // Comes after the fields, so the component has its values by the time it is switched on or
        // off.
        if (const auto enabled = data.Find("enabled")) component->SetEnabled(enabled->Bool(true));
    }
}

// ---- what data refers to

static SceneObject* FindBelow(SceneObject& object, std::string_view path) {
    const size_t slash = path.find('/');
    // For "Gun/Barrel" each object called Gun is asked for a child Barrel. One that has none
    // doesn't end the search: it goes on below, depth first, and a later Gun may still fit.
    if (object.GetName() == path.substr(0, slash)) {
        SceneObject* const found = slash == std::string_view::npos ? &object : object.FindChild(path.substr(slash + 1));
        if (found) return found;
    }
    for (SceneObject* const child : object.Children())
        if (SceneObject* const found = FindBelow(*child, path)) return found;
    return nullptr;
}

SceneObject* ObjectBuilder::FindObject(std::string_view path) {
    // "." is the root above the component whose fields are being read, so this needs _reading,
    // which ReadFields sets. Other paths give the first match in the order of _roots.
    if (path == ".") return &_reading->Owner().Root();
    for (SceneObject* const root : _roots)
        if (SceneObject* const found = FindBelow(*root, path)) return found;
    return nullptr;
}

void ObjectBuilder::Complain(const DataNode& about, const std::string& what) {
    _loader.Complain(about, what);
}
Asset* ObjectBuilder::FindAsset(const DataNode& node, const Type& type) {
    return _loader.FindAsset(node, type);
}
int ObjectBuilder::FindLayer(std::string_view name) {
    return _loader.FindLayer(name);
}

}  // namespace engine
