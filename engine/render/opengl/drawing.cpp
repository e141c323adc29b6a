/*
 * Draws a picture from the cameras that are looking: those with a target of their own first, then
 * the others by depth into one canvas, which is copied to the screen, finished and covered with
 * the overlays. For each view DrawView fills _sight with what is seen and _scene with the light,
 * then draws shadows, solids, sky and blended things in that order. Without a graphics chip,
 * resting things may come from a kept picture, _still, while its successor, _nextStill, is drawn
 * in parts. SendLight has to follow a change of _scene before the next draw, as the shaders read
 * its copy on the chip.
 */
#include "engine/render/opengl/drawing.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>

#include "engine/core/time.h"
#include "engine/core/world.h"
#include "engine/render/graphics_state.h"
#include "engine/render/light.h"
#include "engine/render/motion_blur.h"
#include "engine/render/opengl/textures.h"
#include "engine/render/render_target.h"
#include "engine/render/renderer.h"
#include "engine/window/screen.h"

namespace engine {

// Set by the constructor and cleared by the destructor, so it is null while there is no Drawing;
// two at once would overwrite each other.
static Drawing* present = nullptr;

Drawing* Drawing::Present() {
    return present;
}

Drawing::Context::Context() {
    OnChip::BeginContext();
}
Drawing::Context::~Context() {
    OnChip::EndContext();
}

Drawing::Drawing() {
    present = this;
    glFrontFace(GL_CW);  // the world is left-handed
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    // Colours are expected to be multiplied by their alpha already; a colour with alpha 0 is
    // therefore simply added, as light is.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    _light.Make();
    SendLight(_scene);
    // The binding point keeps the buffer's name, so later calls of SendLight reach the shaders
    // without binding it here again.
    glBindBufferBase(GL_UNIFORM_BUFFER, SceneLight::Place, _light.Name());
    // An empty vertex array for the finishing passes: a core context does not draw without one,
    // even when no vertex data is read.
    _nothing.Make();
    const std::string chip = Graphics::ChipName();
    // These two are Mesa's drivers that draw on the processor.
    GraphicsState::hasChip = chip.find("llvmpipe") == std::string::npos && chip.find("softpipe") == std::string::npos;
    Graphics::SetLevel(Graphics::GetLevel());  // only now it is known what draws
}

Drawing::~Drawing() {
    present = nullptr;
    GraphicsState::hasChip = false;
}

// Gives the seconds since the call before and starts the next stretch, so a call whose result is
// dropped just sets the clock. glFinish makes the chip's work count too, but stalls it, hence
// nothing is done unless measuring is on.
double Drawing::Measure() {
    if (!GraphicsState::isMeasured) return 0;
    glFinish();
    const double now = Time::RealNow();
    return now - std::exchange(_measuredAt, now);
}

void Drawing::Draw() {
    OnChip::RemoveForgotten();
    if (!_isFirst) Textures::SendNext();
    WakeStoreys();
    GraphicsState::cost = {};
    Measure();
    // Calls of Measure further down move _measuredAt on, so the start of the whole picture has to
    // be kept apart. When nothing is measured it stays as it was and the cost is 0.
    const double began = _measuredAt;
    DrawScreen(0);
    WaitForChip();
    Measure();
    GraphicsState::cost.milliseconds = static_cast<float>((_measuredAt - began) * 1000);
    GraphicsState::lines.clear();
    GraphicsState::meshes.clear();
}

// We stay one picture ahead: without a graphics chip the other cores draw while this one works on the next. More would
// take memory, and the player's hand would show late.
void Drawing::WaitForChip() {
    constexpr GLuint64 longest = 1'000'000'000;  // nanoseconds
    // Leaves a fence behind this picture and takes up the one of the picture before; the first
    // time there is none. The wait ends after a second at the latest, and drawing goes on
    // regardless.
    const GLsync earlier = static_cast<GLsync>(std::exchange(_drawn, glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0)));
    if (!earlier) return;
    glClientWaitSync(earlier, GL_SYNC_FLUSH_COMMANDS_BIT, longest);
    glDeleteSync(earlier);
}

// When the fight moves on, the light of both storeys takes a moment to follow.
void Drawing::WakeStoreys() {
    constexpr float seconds = 0.3f;
    const float foot = Storeys::LitFoot();
    // Without a second lit storey this equals foot, which the tests below read as "none".
    const float also = Storeys::Current().alsoLit == Storeys::Nowhere ? foot : Storeys::Current().alsoLit;
    Wakefulness& now = _storeys;
    now.height = Storeys::Current().height;
    if (_isFirst || Time::SinceSceneLoad() < 0.05) {
        now.litFoot = foot;
        now.lit = 1;
        now.last = 0;
    } else if (foot != now.litFoot) {
        // A storey that was still fading goes on from where it is. Half way from A to B both stand
        // at 0.5; if the fight returns to A, lit takes over A's 0.5 and last B's 0.5, so neither
        // jumps.
        const float before = foot == now.lastFoot ? now.last : 0;
        now.lastFoot = std::exchange(now.litFoot, foot);
        now.last = std::exchange(now.lit, before);
    } else if (now.last <= 0 && also != foot) {
        now.lastFoot = also;
    }
    _isFirst = false;
    const float step = Time::UnscaledDelta() / seconds;
    now.lit = std::min(now.lit + step, 1.0f);
    // The second storey brightens only while it is the one wanted beside the lit one, and fades
    // otherwise. At 60 pictures a second a step is 1/18.
    now.last = Clamp01(now.last + (now.lastFoot == also && also != foot ? step : -step));
}

// Keeps the canvas while size, content and samples fit, and replaces it otherwise, which ends
// references to the old one. Making one also binds its framebuffer, so callers have to bind their
// target after this call, not before.
const Canvas& Drawing::CanvasOf(std::unique_ptr<Canvas>& kept, Vec2Int size, Canvas::Content content,
                                int samples) const {
    if (!kept || kept->Size() != size || kept->What() != content || kept->Samples() != samples)
        kept = std::make_unique<Canvas>(size, content, samples);
    return *kept;
}

void Drawing::DrawScreen(unsigned screen) {
    const Vec2Int size = glm::max(Screen::Size(), Vec2Int(1, 1));
    _cameras.clear();
    for (const Camera* const camera : Camera::Looking())  // equal ones in the order in which they were switched on
        _cameras.insert(std::upper_bound(_cameras.begin(), _cameras.end(), camera,
                                         [](const Camera* a, const Camera* b) { return a->depth < b->depth; }),
                        camera);
    const FastMobileBloom* finish = nullptr;
    for (const Camera* const camera : _cameras) {
        // Drawn before the screen is begun, so that the views below can show this camera's picture
        // and its framebuffer does not get in their way.
        if (camera->Target()) {
            DrawCamera(*camera, camera->Target()->GetCanvas());
            continue;
        }
        const FastMobileBloom* const own = camera->GetComponent<FastMobileBloom>();
        if (own && own->IsActiveAndEnabled() && GraphicsState::switches.grading) finish = own;
    }

    const MotionBlur* const blur = finish ? finish->GetComponent<MotionBlur>() : nullptr;
    // Has to come before the target is chosen: it may swap _picture into _last, and the new
    // picture must not be drawn over the one whose trace is wanted.
    KeepLast(blur && blur->IsActiveAndEnabled() && GraphicsState::switches.finish,
             finish ? finish->Owner().Position() : Zero);

    using Content = Canvas::Content;
    const int samples = std::max(GraphicsState::switches.samples, 1);
    const Canvas& target = samples > 1 ? CanvasOf(_sampled, size, Content::ColourAndDepth, samples)
                                       : CanvasOf(_picture, size, Content::ForScreen);
    target.Use();
    const auto clears = [](const Camera* camera) { return !camera->Target() && camera->clears; };
    if (std::none_of(_cameras.begin(), _cameras.end(), clears)) {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    }
    for (const Camera* const camera : _cameras)
        if (!camera->Target()) DrawView(*camera, target.Name(), size, finish);
    target.CopyTo(screen);
    if (finish && GraphicsState::switches.finish) {
        // A multisampled canvas has no texture, so the finishing pass needs its picture merged
        // into _picture. With one sample the target is _picture itself.
        if (samples > 1) target.CopyTo(CanvasOf(_picture, size, Content::Colour).Name());
        glBindVertexArray(_nothing.Name());
        constexpr float faintest = 0.011f;  // nobody sees less: at 30 pictures a second it is a pass for nothing
        // _last exists only when KeepLast found a blur, so blur is not null here. With a strength
        // of 0.1, a sixtieth of a second leaves 0.1 and a thirtieth 0.01, which is below the
        // faintest and skips the pass.
        const float trace = _last && _last->Size() == size ? blur->TraceAfter(Time::UnscaledDelta()) : 0;
        if (trace > faintest) _finish.LeaveTrace(*_last, trace, screen);
        _finish.Draw(*_picture, *finish, Environment::Current(), screen);
    }
    if (finish) {
        _scene.grade = Vec4(1);  // what lies over the picture is as it is
        SendLight(_scene);
    }

    Measure();
    glBindFramebuffer(GL_FRAMEBUFFER, screen);
    glViewport(0, 0, size.x, size.y);
    _flats.DrawOverlays(size);
    GraphicsState::cost.overlayMilliseconds = static_cast<float>(Measure() * 1000);
}

// The picture before this one, for the trace that it leaves: none after a cut. A capture is the same picture once more.
void Drawing::KeepLast(bool isNeeded, Vec3 eye) {
    if (!isNeeded) return _last.reset();
    // A second call in the same frame must not swap again, or the capture would get this picture
    // as its own trace.
    if (_pictureFrame == Time::Frame()) return;
    constexpr float fastest = 1;  // that a camera moves from one picture to the next; what is further is a cut
    const bool isCut = Distance(eye, std::exchange(_pictureEye, eye)) > fastest || Time::SinceSceneLoad() < 0.05;
    // The canvas of the older picture is used again for the new one, so two canvases take turns.
    // If the last picture was not of the frame just before, or there was a cut, its trace is
    // dropped.
    std::swap(_picture, _last);
    if (_pictureFrame + 1 != Time::Frame() || isCut) _last.reset();
    _pictureFrame = Time::Frame();
}

void Drawing::DrawCamera(const Camera& camera, const Canvas& target) {
    DrawView(camera, target.Name(), target.Size(), nullptr);
}

// As `graded` in scene_light.glsl has it.
static Colour Graded(Colour c, const Vec4& grade) {
    const Vec3 seen = (Vec3(c.r, c.g, c.b) - 0.5f) * grade.x + 0.5f;
    const Vec3 grey(Dot(seen, {0.3f, 0.59f, 0.11f})), graded = glm::mix(grey, seen, grade.y);
    return {graded.x, graded.y, graded.z, c.a};
}

void Drawing::DrawView(const Camera& camera, unsigned target, Vec2Int size, const FastMobileBloom* finish) {
    // A listener's error ends what he does, not the picture.
    const auto tell = [&](Event<Camera*>& event) {
        Guarded(&camera, [&] { event.Raise(const_cast<Camera*>(&camera)); });
    };
    tell(Camera::BeforeCull());
    tell(Camera::BeforeDraw());  // before anything is gathered: a listener may draw another camera
    _sight.Clear();
    Look(camera, size);
    const Atmosphere& air = Environment::Current();
    const Rect view = ViewOfFight();
    SetLight(air, view, finish);
    _sight.graded = finish != nullptr;
    // Comes after SetLight, whose scene it follows, and before Gather, because it sets
    // restingSince in the sight that the renderers add to. It may also replace the shadow view,
    // which the steps below use.
    const bool hasStill = KeepStill(camera, size, view);
    Gather(camera);
    _flats.AddLists(_sight, camera.layers);
    if (!hasStill) _cover.Find(_sight, view);
    const Cover& cover = hasStill ? _still.cover : _cover;
    const bool darkensStill = hasStill && _sight.shadows;
    if (darkensStill) _shade.AddShaded(_still.sight, _sight, _scene.shadowView);
    cover.LeaveOutHidden(_sight);
    _solids.Upload(_sight, Vec3(_scene.sunWay));
    if (_sight.shadows) {
        Measure();
        DrawShadowMap(_shadowMap, hasStill ? _still.shadowMap.get() : nullptr);
        GraphicsState::cost.shadowMilliseconds += static_cast<float>(Measure() * 1000);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glViewport(0, 0, size.x, size.y);
    // The kept picture takes the place of clearing. A camera that does not clear loses just the
    // depth, so that it draws over what earlier cameras left.
    if (hasStill) {
        _still.CopyTo(target, _sight);
        glBindFramebuffer(GL_FRAMEBUFFER, target);
    } else if (camera.clears) {
        const Colour background = Graded(camera.background, _scene.grade);
        glClearColor(background.r, background.g, background.b, background.a);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    } else {
        glClear(GL_DEPTH_BUFFER_BIT);
    }
    _solids.Draw(_sight);
    // After the solids, so that the depth test can drop what they hide. The view has no width
    // unless the camera looks straight at the fight.
    if (camera.clears && camera.showsSky && view.width > 0)
        _flats.DrawBehind(_backdrop.Find(air, _sight, view, cover.Openings()), _sight);
    glEnable(GL_BLEND);
    if (darkensStill) _solids.DrawShade(_sight);
    // Blended things are tested against depth but do not write it, or they would cut holes into
    // those drawn after them. The mask has to be on again at the end, since glClear obeys it as
    // well.
    glDepthMask(GL_FALSE);
    _solids.DrawOutlines(_sight);
    _flats.DrawBlended(_sight);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    GraphicsState::cost.triangles += _solids.Triangles();
    GraphicsState::cost.calls += _solids.Calls() + _flats.Calls();
    tell(Camera::AfterDraw());
}

void Drawing::Look(const Camera& camera, Vec2Int size) {
    const Graphics::Switches& switches = GraphicsState::switches;
    const Mat4 projection = camera.Projection();
    _sight.viewProjection = projection * camera.View();
    _sight.frustum = Frustum(_sight.viewProjection);
    _sight.eye = camera.Owner().Position();
    _sight.forward = camera.Owner().ForwardAxis();
    // Pixels that one unit covers at distance one: with an opening angle of 90 degrees
    // projection[1][1] is 1, so a height of 1080 gives 540.
    _sight.pixelsAtOne = projection[1][1] * static_cast<float>(size.y) / 2;
    _sight.orthographic = camera.orthographic;
    _sight.roundShapes = switches.roundShapes;
    _sight.lampCones = switches.lampCones;
    _sight.shadows = switches.shadows;
    _sight.softShadows = switches.softShadows;
    _sight.sampled = switches.samples > 1;
    _sight.storeys = _storeys;
    _sight.asleep = Environment::Current().asleep;
}

// Whether what rests comes from a picture of its own, which may have to be drawn anew first.
bool Drawing::KeepStill(const Camera& camera, Vec2Int size, Rect view) {
    _sight.restingSince = 0;
    const bool canCopy = !Graphics::HasChip() && !_sight.sampled && !_sight.orthographic && !camera.Target();
    if (!canCopy || !camera.clears || view.width <= 0) return false;
    _nextStill.Follow(_sight, _scene, Time::UnscaledDelta());  // it will have to know the way of the camera, too
    if (!_still.Follow(_sight, _scene, Time::UnscaledDelta())) return false;
    // When the current picture no longer serves, the next one has to be finished at once, however
    // much is left. Otherwise it is begun ahead of time and drawn a part at a time, and the two
    // change places when it is no longer begun.
    const bool isOver = !Serves(_still, camera, size);
    if (isOver || _still.EndsSoon(_sight) || _nextStill.IsBegun()) {  // left for later, it would show old lamps
        if (!_nextStill.IsBegun() || !Serves(_nextStill, camera, size)) _nextStill.Begin(_sight, _scene, size);
        DrawNextStill(camera, view, /*isLastPart*/ isOver);
        if (!_nextStill.IsBegun()) std::swap(_still, _nextStill);
    }
    const bool hasStill = _still.count > 0;
    if (hasStill) {
        _sight.restingSince = _still.drawnIn;
        // Its shadow map was drawn with this view, and the moving things are added to a copy of
        // that map, so both must use the same one.
        _scene.shadowView = _still.light.shadowView;
    }
    SendLight(_scene);  // else all would be drawn as the next picture is: upside down
    return hasStill;
}

bool Drawing::IsStill(const Renderer& renderer, const Camera& camera, const Sight& sight, uint64_t frame) {
    return renderer.RestsSince(frame) && camera.layers.Has(renderer.Owner().Layer()) &&
           sight.frustum.Meets(renderer.SeenBounds());
}

bool Drawing::Serves(const StillScenery& still, const Camera& camera, Vec2Int size) const {
    // The first number is of things that have rested since the picture was drawn, the second of
    // those resting by now: things that moved off lower the one, things that came to rest raise
    // the other.
    int left = 0, resting = 0;
    for (const Renderer* const renderer : Renderer::Shown()) {
        left += IsStill(*renderer, camera, still.sight, still.drawnIn);
        resting += IsStill(*renderer, camera, still.sight, Time::Frame());
    }
    return still.Shows(_sight, size) && still.IsComplete(left, resting);
}

void Drawing::DrawNextStill(const Camera& camera, Rect view, bool isLastPart) {
    StillScenery& still = _nextStill;
    Sight& sight = still.sight;
    sight.Clear();
    int count = 0;
    for (Renderer* const renderer : Renderer::Shown())
        if (IsStill(*renderer, camera, sight, still.drawnIn)) {
            Guarded(renderer, [&] { renderer->AddTo(sight); });
            count += renderer->RestsSince(still.drawnIn);  // it may have changed where nobody saw it
        }
    still.count = std::max(still.count, count);  // fewer than in the first part: the picture will not be complete
    still.cover.Find(sight, still.ViewFor(view));
    still.cover.LeaveOutHidden(sight);
    _solids.Upload(sight, Vec3(_scene.sunWay));
    // Replaces the light on the chip with that of the kept picture; KeepStill sends the view's own
    // light again afterwards.
    SendLight(still.light);
    if (sight.shadows) DrawShadowMap(still.shadowMap);
    glEnable(GL_SCISSOR_TEST);
    still.UsePart(isLastPart, Graded(camera.background, _scene.grade));
    // Turning the picture over mirrors the triangles, so front faces run the other way round until
    // this is set back below.
    glFrontFace(GL_CCW);  // it lies upside down
    _solids.Draw(sight);
    glEnable(GL_BLEND);
    glDepthMask(GL_FALSE);
    _flats.DrawBlended(sight);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glFrontFace(GL_CW);
    glDisable(GL_SCISSOR_TEST);
    GraphicsState::cost.triangles += _solids.Triangles();
    GraphicsState::cost.calls += _solids.Calls() + _flats.Calls();
}

void Drawing::Gather(const Camera& camera) {
    Graphics::Cost& cost = GraphicsState::cost;
    for (Renderer* const renderer : Renderer::Shown()) {
        if (!camera.layers.Has(renderer->Owner().Layer())) continue;
        if (!_sight.frustum.Meets(renderer->SeenBounds())) {
            ++cost.hidden;
            continue;
        }
        renderer->_seenInFrame = Time::Frame();
        Guarded(renderer, [&] { renderer->AddTo(_sight); });
    }
    for (const Light* const light : Light::Shining())
        if (light->intensity > 0)
            for (const Glow& glow : light->glows)
                _sight.AddGlow(glow, light->Owner().LocalToWorld(), 1, glow.of ? glow.of->colour : light->colour,
                               light->intensity, _storeys.Awake(light->Owner().Position().y));
    GraphicsState::AddForOneFrame(_sight, camera);
}

// What the camera sees of the plane of the fight; nothing when it does not look straight at it.
Rect Drawing::ViewOfFight() const {
    // At 0.99 the camera may be about 8 degrees off. An empty view tells the callers to do without
    // sky, kept picture and fitted shadows.
    if (_sight.forward.z < 0.99f || _sight.eye.z >= 0) return {};
    const Mat4 back = glm::inverse(_sight.viewProjection);
    // Gives the depth at which the plane z = 0 appears; the picture's lower left and upper right
    // corners are then taken back into the world at that depth.
    const Vec4 middle = _sight.viewProjection * Vec4(_sight.eye.x, _sight.eye.y, 0, 1);
    const auto corner = [&](float x, float y) {
        const Vec4 point = back * Vec4(x, y, middle.z / middle.w, 1);
        return Vec2(point) / point.w;
    };
    const Vec2 low = corner(-1, -1), high = corner(1, 1);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

static Vec4 Amount(Colour c, float times = 1) {
    return {c.r * times, c.g * times, c.b * times, c.a};
}

void Drawing::SetLight(const Atmosphere& air, Rect view, const FastMobileBloom* finish) {
    const Storeys& storeys = Storeys::Current();
    SceneLight& scene = _scene;
    scene.view = _sight.viewProjection;
    const Light* const sun = Light::Sun();
    const Vec3 sunWay = sun ? sun->Owner().ForwardAxis() : Normalized(air.sunWay);
    scene.looking = Vec4(_sight.forward, 0);
    scene.sunWay = Vec4(sunWay, 0);
    const Graphics::Relight& share = GraphicsState::switches.light;
    scene.sunLight = sun ? Amount(sun->colour * share.sun, sun->intensity) : Amount(air.sunLight * share.sun);
    scene.sideLight = Amount(air.SideLight() * share.side, air.ambientIntensity);
    // Stored as differences from the side light, so these can be negative, and sideLight has to be
    // set first.
    scene.skyLight = Amount(air.skyLight * share.sky, air.ambientIntensity) - scene.sideLight;
    scene.groundLight = Amount(air.groundLight * share.ground, air.ambientIntensity) - scene.sideLight;
    scene.lampLight = Amount(air.lampLight);
    scene.rimLight = Amount(air.rimLight);
    scene.haze = Vec4(AsLight(air.haze), air.haze.a);
    scene.asleep = Amount(air.asleep);
    // Without storeys the height becomes huge, which keeps the division below defined and its
    // result close to 0.
    const float height = storeys.height > 0 ? storeys.height : 1e6f;
    scene.stage = {_storeys.litFoot, storeys.backWall, storeys.halfWidth, 1 / height};
    scene.waking = {_storeys.litFoot, _storeys.lit, _storeys.lastFoot, _storeys.last};
    constexpr float hazeBegins = 0.5f;
    scene.air = {hazeBegins, 1 / std::max(air.hazeDepth - hazeBegins, 0.01f), air.corners, height * 0.4625f};
    scene.grade = finish ? Vec4(finish->contrast * air.contrast, finish->saturation * air.saturation, 1, 1) : Vec4(1);

    // Of the lamps in sight the nearest to the middle of the picture count.
    static std::vector<const Light*> lamps;
    lamps.clear();
    for (const Light* const light : Light::Shining())
        if (light->kind == Light::Kind::Point && light->intensity > 0 && light->range > 0 &&
            _sight.frustum.Meets({light->Owner().Position(), Vec3(light->range)}))
            lamps.push_back(light);
    const Vec3 middle(view.Centre(), 0);
    const auto distance = [&](const Light* light) { return Distance(light->Owner().Position(), middle); };
    std::sort(lamps.begin(), lamps.end(), [&](const Light* a, const Light* b) { return distance(a) < distance(b); });
    const size_t count = std::min<size_t>(lamps.size(), SceneLight::Lamps);
    for (size_t i = 0; i < count; ++i) {
        scene.lampPlace[i] = Vec4(lamps[i]->Owner().Position(), 1 / lamps[i]->range);
        scene.lampColour[i] = Amount(lamps[i]->colour, lamps[i]->intensity);
    }
    // The number of lamps travels in the alpha of the first one, so this must follow the loop.
    // Places beyond it keep old values that do not count.
    scene.lampColour[0].w = static_cast<float>(count);
    _sight.hasLamps = count > 0;

    // The shadow map looks at the lit storey only, its upper edge towards the back wall.
    if (_sight.shadows) {
        constexpr float most = 8.8f, beside = 1.33f;
        // The map follows the eye without ever reaching past 8.8 to either side: a view 12 wide
        // gives a reach of 7.33 and leaves its middle 1.47 of room. Narrower views get finer
        // shadows. Forward serves as the upward direction, so the sun must not shine along it.
        const float reach = view.width > 0 ? std::min(view.width / 2 + beside, most) : most;
        const float room = std::max(most - reach, 0.0f);
        const Vec3 at(Clamp(_sight.eye.x, -room, room), _storeys.litFoot + 1.6f, 0.7f);
        scene.shadowView =
            glm::orthoLH_NO(-reach, reach, -3.4f, 3.4f, 1.0f, 24.0f) * glm::lookAtLH(at - sunWay * 12.0f, at, Forward);
    }
    SendLight(scene);
}

void Drawing::SendLight(const SceneLight& light) {
    glBindBuffer(GL_UNIFORM_BUFFER, _light.Name());
    glBufferData(GL_UNIFORM_BUFFER, sizeof light, &light, GL_DYNAMIC_DRAW);
}

// `begun`: the shadows of what rests.
void Drawing::DrawShadowMap(std::unique_ptr<Canvas>& map, const Canvas* begun) {
    const int height = Graphics::HasChip() ? 1024 : 512;
    CanvasOf(map, {height * 2, height}, Canvas::Content::Depth);
    // Starting from the shadows of what rests replaces clearing, and the rest is drawn on top.
    // Both maps get their size here, as the copy needs them equal.
    if (begun) {
        begun->CopyTo(map->Name());
        Textures::Bind(begun->Texture(), ShaderProgram::StillShadowUnit);
    }
    map->Use();
    if (!begun) glClear(GL_DEPTH_BUFFER_BIT);
    _solids.DrawShadows();
    Textures::Bind(map->Texture(), ShaderProgram::ShadowUnit);
}

Image Drawing::Capture() {
    const Vec2Int size = glm::max(Screen::Size(), Vec2Int(1, 1));
    // A canvas of its own, which DrawScreen does not replace, so the reference stays good until it
    // is read.
    const Canvas& canvas = CanvasOf(_captured, size, Canvas::Content::Colour);
    DrawScreen(canvas.Name());
    return canvas.Read();
}

}  // namespace engine
