/*
 * Checks scene loading, searches through the object tree, placing of objects, the pool of list
 * entries and calls spread over time. Many of the tests share the small tree made by Body, whose
 * two hands at the bottom also count as limbs. A Headless world must exist before Body is built or
 * a scene is loaded. Loads take effect in the next frame, so the tests run one before they look at
 * the open scenes.
 */
#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "game/foundation/extensions/child_pool.h"
#include "game/foundation/extensions/misc_extensions.h"
#include "game/foundation/extensions/misc_extensions_timed.h"
#include "game/foundation/extensions/transform_extensions.h"
#include "game/foundation/scene_reference.h"
#include "game/foundation/scene_utils.h"
#include "tests/headless.h"

using namespace engine;
using tests::Add;
using tests::Headless;

namespace game {

// A base class with one field of its own, so that searches for it also have to find the derived
// Hand, and listing fields has to climb from Hand to here.
struct Limb : Component {
    DESIGNED(Limb, strength)
    int strength = 1;
};
struct Hand : Limb {
    DESIGNED(Hand, fingers)
    int fingers = 5;
};

// Body (Limb) > Arm (Limb) > Hand (Hand, Hand)
struct Body {
    // The members are set up in this order, so each parent exists before its child. They are
    // references, so the tests can change the objects even through a const Body.
    SceneObject& body = Add<Limb>("Body").Owner();
    SceneObject& arm = Add<Limb>("Arm", &body).Owner();
    SceneObject& hand = Add<Hand>("Hand", &arm).Owner();
    Hand& second = hand.AddComponent<Hand>();
};

// Lets the world know both classes, for the tests that look types up at run time or ask for
// subtypes.
static Program WithTypes() {
    Program program;
    program.types.push_back([](Types& types) { types.Add<Hand, Limb>(); });
    return program;
}

TEST(SceneReference, LoadOpensTheNamedSceneOrElseTheFirst) {
    Headless world({}, {{"Boot", [] {}}, {"Menu", [] {}}, {"Tower", [] {}}});
    // The last reference is left without a name: it is invalid, cannot be made active, and throws
    // when asked to load.
    const SceneReference menu("Menu"), tower("Tower"), nowhere;
    EXPECT_FALSE(nowhere.IsValid());
    EXPECT_FALSE(nowhere.SetAsActiveScene());
    EXPECT_THROW(nowhere.LoadAsync(), ArgumentError);
    menu.LoadAsync();
    world.Frame();
    EXPECT_TRUE(menu.IsLoaded());
    tower.LoadAsync(SceneLoadMode::Additive);
    world.Frame();
    EXPECT_TRUE(menu.IsLoaded() && tower.IsLoaded());
    EXPECT_TRUE(tower.SetAsActiveScene());
    EXPECT_EQ(Scenes::Active()->Name(), "Tower");
    // LoadAsync with Additive kept both scenes open above. Load leaves Menu as the one open scene
    // although it is given the same mode, so Tower can no longer be made active.
    menu.Load(SceneLoadMode::Additive);
    world.Frame();
    EXPECT_EQ(Scenes::Open().size(), 1u);
    EXPECT_EQ(Scenes::Active()->Name(), "Menu");
    EXPECT_FALSE(tower.SetAsActiveScene());
    // No scene has this name, so the first one in the list, Boot, is opened.
    SceneReference("Demolished").Load();
    world.Frame();
    EXPECT_EQ(Scenes::Active()->Name(), "Boot");
}

TEST(SceneUtils, Searches) {
    Headless world(WithTypes());
    const Body one;
    // Four components on three objects: one each on Body and Arm, two on Hand. The search for
    // objects names Hand once, despite its two components.
    EXPECT_EQ(SceneUtils::FindObjectsOfType<Limb>().size(), 4u);
    EXPECT_EQ(SceneUtils::FindGameObjectsWithType<Hand>(), std::vector<SceneObject*>{&one.hand});
    // Switching off the arm also hides the hand below it, so without inactive ones only Body's
    // limb is left.
    one.arm.SetActive(false);
    EXPECT_EQ(SceneUtils::FindObjectsOfType<Limb>(false).size(), 1u);
    EXPECT_EQ(SceneUtils::FindObjectsOfType(TypeOf<Limb>(), true).size(), 4u);
    EXPECT_EQ(SceneUtils::FindObjectOfType<Hand>(false), nullptr);
    EXPECT_EQ(SceneUtils::FindObjectOfType<Hand>(true), one.hand.GetComponent<Hand>());
    EXPECT_EQ(SceneUtils::FindObjectOfType(TypeOf<Hand>(), true), one.hand.GetComponent<Hand>());
    one.body.SetActive(false);
    EXPECT_EQ(SceneUtils::FindGameObjectsWithType(TypeOf<Limb>(), false).size(), 0u);
    EXPECT_EQ(SceneUtils::FindGameObjectsWithType(TypeOf<Limb>(), true).size(), 3u);

    SceneObject& leg = SceneObject::Create("Leg", &one.body);
    // An object is not its own ancestor. That is also why hand and body have no common one: the
    // body would have to count for itself, and nothing is above it.
    EXPECT_FALSE(SceneUtils::IsAncestor(leg, leg));
    EXPECT_TRUE(SceneUtils::IsAncestor(one.body, one.hand));
    EXPECT_EQ(SceneUtils::GetCommonAncestor(std::array{&one.arm, &leg}), &one.body);
    EXPECT_EQ(SceneUtils::GetCommonAncestor(std::array{&one.hand, &one.body}), nullptr);
    EXPECT_EQ(SceneUtils::GetCommonAncestor({}), nullptr);
}

TEST(GameObjectExtensions, SearchesAboveAndBelow) {
    using namespace GameObjectExtensions;
    Headless world;
    const Body one;
    Hand& hand = *one.hand.GetComponent<Hand>();
    // The hand already has two of them; the first is returned and none is added. The body has
    // none, so it gets one.
    EXPECT_EQ(&GetOrAddComponent<Hand>(one.hand), &hand);
    Hand& added = GetOrAddComponent<Hand>(one.body);
    EXPECT_EQ(one.body.GetComponent<Hand>(), &added);
    // A Hand is a Limb too, so leaving it on the body would make the count of limbs above the hand
    // three instead of two.
    Destroy(&added);
    const auto isSecond = [&](const Limb& limb) { return &limb == &one.second; };
    EXPECT_EQ(GetComponent<Limb>(one.hand, isSecond), &one.second);
    EXPECT_EQ(GetComponentsInChildren<Limb>(one.body, isSecond, false), &one.second);
    // The limb on the body itself is passed over, so the first hit is the arm. Arm and the two
    // hands make the three counted next.
    EXPECT_EQ(GetComponentInChildrenOnly<Limb>(one.body, false), one.arm.GetComponent<Limb>());
    EXPECT_EQ(GetComponentsInChildrenOnly<Limb>(one.body, false).size(), 3u);
    EXPECT_EQ(GetComponentsInParentOnly<Limb>(one.hand, false).size(), 2u);
    EXPECT_EQ(GetComponentsInParentOnly<Limb>(one.body, true).size(), 0u);

    // The arm is switched off, and what is searched for hangs on it and above it.
    one.arm.SetActive(false);
    // The two searches treat an inactive object differently. This one gives up at the arm, while
    // MiscExtensions::GetComponentInParent climbs on to the active body. Mixing them up changes
    // what is found under a switched off parent.
    EXPECT_EQ(GetComponentInParentOnly<Limb>(one.hand, false), nullptr) << "stops at the inactive arm";
    EXPECT_EQ(MiscExtensions::GetComponentInParent<Limb>(one.second, false), one.body.GetComponent<Limb>())
        << "skips it";
    EXPECT_EQ(GetComponentInParentOnly<Limb>(one.hand, true), one.arm.GetComponent<Limb>());
    EXPECT_EQ(GetComponentsInParentOnly<Limb>(one.hand, false).size(), 0u);

    // The hand is two levels down, so the layer has to reach more than the direct children. Layer
    // 31 is the last one that fits a mask of 32 bits.
    SetLayerRecursively(one.body, 31);
    EXPECT_TRUE(IsInLayerMask(one.hand, LayerMask::Of(31)));
    EXPECT_FALSE(IsInLayerMask(one.hand, LayerMask::Of(30)));
    // The hand itself was never switched off, so turning on the arm, the body's child, is enough
    // to make it active again.
    SetChildrenActive(one.body, true);
    EXPECT_TRUE(one.hand.IsActiveInHierarchy());
    EXPECT_TRUE(SceneExists(one.body));
    EXPECT_FALSE(IsPrefabAsset(one.body));
    // A Hand is also a Limb, yet the answer is 1 and not 0: the exact class is looked for, not the
    // first base that fits.
    EXPECT_EQ(GetComponentOrderIndex(hand, {&TypeOf<Limb>(), &TypeOf<Hand>()}), 1);
}

TEST(MiscExtensions, PathsAndClasses) {
    Headless world(WithTypes());
    const Body one;
    // The path starts with the name of the scene, here Test.
    EXPECT_EQ(MiscExtensions::GetPath(&one.hand), "Test/Body/Arm/Hand");
    EXPECT_EQ(MiscExtensions::GetPath(nullptr), "NULL");
    EXPECT_TRUE(MiscExtensions::IsTypeOf<Limb>(one.second));
    EXPECT_TRUE(MiscExtensions::IsTypeOf<Limb>(TypeOf<Hand>()));
    // The second type is the base that is asked about; a Limb is not a Hand.
    EXPECT_FALSE(MiscExtensions::IsTypeOf(TypeOf<Limb>(), TypeOf<Hand>()));
    std::string fields;
    for (const Field* const field : MiscExtensions::GetFieldsIncludingParentTypes(TypeOf<Hand>()))
        fields += std::string(field->name) + " ";
    // The fields of the class itself come first, then those of its base.
    EXPECT_EQ(fields, "fingers strength ");
    EXPECT_NE(MiscExtensions::GetFieldIncludingParentTypes(TypeOf<Hand>(), "strength"), nullptr);
    // The class that is asked about is not listed among its own subtypes.
    EXPECT_EQ(MiscExtensions::GetAllSubtypesInScriptAssemblies(TypeOf<Limb>()),
              std::vector<const Type*>{&TypeOf<Hand>()});
}

TEST(TransformExtensions, Places) {
    using namespace TransformExtensions;
    Headless world;
    SceneObject& parent = SceneObject::Create("parent");
    SceneObject& child = SceneObject::Create("child", &parent);
    SetScale(parent, 2);
    child.SetLocal({1, 2, 3}, Euler(10, 20, 30));
    // Clears the local place, so only the parent's scale of 2 is left in the child's world scale.
    Reset(child);
    EXPECT_EQ(child.LocalPosition(), Zero);
    EXPECT_EQ(child.LossyScale(), Vec3(2, 2, 2));
    // SetX and AddY work in world space, SetLocalZ in the parent's. A local 3 under a scale of 2
    // is 6 in the world, which gives (4, 1, 6).
    SetX(child, 4);
    AddY(child, 1);
    SetLocalZ(child, 3);
    EXPECT_EQ(child.Position(), Vec3(4, 1, 6));
    SetScaleY(child, 5);
    EXPECT_EQ(child.LocalScale(), Vec3(1, 5, 1));

    SceneObject& copy = SceneObject::Create("copy");
    parent.SetPlace({1, 2, 3}, Euler(20, 40, 60));
    // The matrix has to be taken apart into position, rotation and scale again. Rounding makes the
    // results near rather than equal, hence the tolerances.
    SetTRS(copy, GetTRSMatrix(parent));
    EXPECT_LT(Distance(copy.Position(), parent.Position()), 1e-5f);
    EXPECT_LT(Angle(copy.Rotation(), parent.Rotation()), 0.1f);
    EXPECT_LT(Distance(copy.LocalScale(), Vec3(2, 2, 2)), 1e-5f);

    // After the reset the child faces as its parent does, so it would turn along with it. The flag
    // makes it keep its world rotation.
    const Quat facing = child.Rotation();
    SetPositionAndRotation(parent, {5, 5, 5}, Euler(0, 90, 0), /*dontChangeChildren*/ true);
    EXPECT_LT(Angle(child.Rotation(), facing), 0.1f);

    DestroyChildren(parent);
    // The copy has no children, and the call must cope with that.
    DestroyChildren(copy);
    world.Frame();
    EXPECT_EQ(parent.ChildCount(), 0u);
}

TEST(ChildPool, ShowsAndHides) {
    Headless world;
    SceneObject& list = SceneObject::Create("list");
    // The model stays in the list as a child of its own beside the five entries.
    ChildPool<Limb> pool(Add<Limb>("model", &list), 5);
    const auto shown = [&] {
        std::string line;
        for (int i = 0; i < pool.PoolSize(); ++i) line += pool[i].Owner().IsActive() ? "x" : ".";
        return line;
    };
    EXPECT_EQ(shown(), ".....");
    EXPECT_EQ(pool.Peek(), nullptr);
    pool.SetElementCount(3);
    EXPECT_EQ(shown(), "xxx..");
    // Held as references to the objects, since Remove changes which index they have. The removed
    // entry goes to the end: 0 1 2 3 4 becomes 0 2 3 4 1, so the third is now at 1 and the second
    // at 4.
    const Ref<Limb> second = pool[1], third = pool[2];
    EXPECT_TRUE(pool.Remove(*second));
    EXPECT_EQ(shown(), "xx...");
    EXPECT_EQ(pool[1].Id(), third->Id());
    EXPECT_EQ(pool[4].Id(), second->Id());
    // Asking for more than the pool holds makes it grow. Seven entries and the model are eight
    // children.
    pool.SetElementCount(7);
    EXPECT_EQ(pool.PoolSize(), 7);
    EXPECT_EQ(list.ChildCount(), 8u);

    // Between BeginAdding and EndAdding the entries are counted from the start again. EndAdding
    // then hides what was not used, so two calls leave two of seven shown. The calls must come in
    // pairs, or they throw.
    pool.BeginAdding();
    EXPECT_THROW(pool.BeginAdding(), Error);
    pool.Add();
    pool.Add();
    EXPECT_EQ(shown(), "xxxxxxx") << "nothing changes before the end";
    pool.EndAdding();
    EXPECT_THROW(pool.EndAdding(), Error);
    EXPECT_EQ(shown(), "xx.....");
    // Outside such a pair the next hidden entry is shown at once, and Peek gives the last one
    // shown.
    pool.Add();
    EXPECT_EQ(shown(), "xxx....");
    EXPECT_EQ(pool.Peek(), &pool[2]);
    int count = 0;
    for (const Ref<Limb>& limb : pool) count += limb->Owner().IsActive();
    EXPECT_EQ(count, 3);
    EXPECT_THROW(pool[7], ArgumentOutOfRangeError);
}

TEST(MiscExtensions, InvokesOverTime) {
    using namespace MiscExtensions;
    int calls = 0;
    const auto call = [&calls] { ++calls; };
    // A frame is 0.01 long, so a delay of 0.035 is over in the fourth. A wait of 0.025 takes three
    // frames and starts anew at each call, which gives calls in frames 3, 6 and 9. InvokeFor with
    // 0.045 calls at once and in four more frames, five in total; with a negative time it does not
    // call.
    const struct {
        const char* rule;
        std::function<void(Component&)> start;
        float timeScale;
        int atOnce, after10Frames;
    } cases[] = {
        {"no delay", [&](Component& host) { InvokeDelayed(host, call, 0, false); }, 1, 1, 1},
        {"a delay", [&](Component& host) { InvokeDelayed(host, call, 0.035f, false); }, 1, 0, 1},
        {"game time stands still", [&](Component& host) { InvokeDelayed(host, call, 0.035f, false); }, 0, 0, 0},
        {"real time does not", [&](Component& host) { InvokeDelayed(host, call, 0.035f, true); }, 0, 0, 1},
        {"again and again", [&](Component& host) { InvokeRepeating(host, call, 0.025f, false, false); }, 1, 0, 3},
        {"at fixed random times", [&](Component& host) { InvokeRandomly(host, call, 0.025f, 0.025f, false); }, 1, 0, 3},
        {"for a while", [&](Component& host) { InvokeFor(host, 0.045f, call); }, 1, 1, 5},
        {"for no time", [&](Component& host) { InvokeFor(host, -1, call); }, 1, 0, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.rule);
        // A new world for each case, so calls still waiting in the last one cannot be counted in
        // the next.
        Headless world;
        Time::SetScale(c.timeScale);
        calls = 0;
        Limb& host = Add<Limb>();
        c.start(host);
        EXPECT_EQ(calls, c.atOnce);
        world.Run(0.1f);
        EXPECT_EQ(calls, c.after10Frames);
    }
    Headless world;
    Limb& host = Add<Limb>();
    std::vector<float> proportions;
    InvokeFor(host, 0.02f, [&](float proportion) { proportions.push_back(proportion); });
    InvokeRepeating(host, call, 0.01f, true, false);
    world.Frame();
    // The first call comes at once with 0; after one frame 0.01 of 0.02 has passed, which is 0.5.
    EXPECT_EQ(proportions, (std::vector<float>{0, 0.5f}));
    // Switching the host off ends its calls for good; switching it on again does not bring them
    // back. The count is cleared after that, so it shows only what came later.
    host.Owner().SetActive(false);
    host.Owner().SetActive(true);
    calls = 0;
    world.Run(0.1f);
    EXPECT_EQ(calls, 0) << "ended with its host's activity";
}

}  // namespace game
