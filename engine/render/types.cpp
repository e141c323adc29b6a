/*
 * Makes the engine's render types known to the `Types` list that the caller hands in, one `Add`
 * for each type in alphabetical order. After that it ties the file ending .png to `Picture`, so
 * that `Assets` knows which type such a file becomes.
 */
#include "engine/assets/assets.h"
#include "engine/render/camera.h"
#include "engine/render/environment.h"
#include "engine/render/figure/darker_when_far.h"
#include "engine/render/figure/floor_patch.h"
#include "engine/render/figure/hangs_loose.h"
#include "engine/render/figure/stands_out.h"
#include "engine/render/figure/turns_to_viewer.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/motion_blur.h"
#include "engine/render/particle_emitter.h"
#include "engine/render/sprite_renderer.h"
#include "engine/render/trail.h"

namespace engine {

void ListRenderTypes(Types& types) {
    types.Add<Camera>();
    types.Add<DarkerWhenFar>();
    types.Add<Environment>();
    types.Add<FastMobileBloom>();
    types.Add<FloorPatch>();
    types.Add<HangsLoose>();
    types.Add<Light>();
    types.Add<Material>();
    types.Add<Mesh>();
    types.Add<MeshRenderer>();
    types.Add<Model>();
    types.Add<MotionBlur>();
    types.Add<Painted>();
    types.Add<Palette>();
    types.Add<ParticleEmitter>();
    types.Add<Picture>();
    types.Add<ShowEnvironment>();
    types.Add<SpriteMask>();
    types.Add<SpriteRenderer>();
    types.Add<StandsOut>();
    types.Add<Trail>();
    types.Add<TurnsToViewer>();
    // This goes to `Assets` and not into `types`, so a call has an effect beyond its argument.
    Assets::AddFileKind<Picture>({".png"});
}

}  // namespace engine
