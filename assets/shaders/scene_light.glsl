// Stands before every shader: the camera and its light. engine/render/opengl/scene_light.h fills it in.
layout(std140) uniform SceneLight {
    mat4 view;
    mat4 shadowView;
    vec4 looking;           // the way the camera does
    vec4 sunWay;            // the way the light travels
    vec4 sunLight;
    vec4 sideLight;         // ambient on walls
    vec4 skyLight;          // what comes to it on surfaces that look up
    vec4 groundLight;       // and on those that look down
    vec4 lampLight;         // wash of the ceiling lamps on the walls
    vec4 rimLight;          // edge of light on fighters
    vec4 haze;              // air between the fight and the back wall: colour, strength
    vec4 asleep;            // tint of the storeys where nobody fights
    vec4 stage;             // foot of the lit storey, z of its back wall, half its width, 1 / height of a storey
    vec4 waking;            // two feet of storeys and how far each is awake
    vec4 air;               // z where the haze begins, 1 / its depth, strength of dark corners, half a room's height
    vec4 grade;             // contrast and saturation of the picture
    vec4 lampPlace[4];      // point lights: place, 1 / range
    vec4 lampColour[4];     // the first one's w: how many there are
};

// The last touch to a colour, worked out where it is drawn: to go over the whole picture once more is dear without a
// graphics chip. A layer's colour is multiplied by its cover.
vec3 graded(vec3 colour, float cover) {
    vec3 c = colour * grade.x + (0.5 - 0.5 * grade.x) * cover;
    return mix(vec3(dot(c, vec3(0.3, 0.59, 0.11))), c, grade.y);
}
vec3 graded(vec3 colour) {
#ifdef GRADED
    return graded(min(colour, 1.0), 1.0);
#else
    return colour;
#endif
}

// ---- Everything solid.

// Of the sunlight that also reaches what lies in shadow: with less, shadows are darker. (The dark patch below a fighter is
// drawn by engine/render/figure/floor_patch.cpp.)
const float inShade = 0.25;

vec3 lightFromAround(vec3 facing) {
    return sideLight.rgb + skyLight.rgb * max(facing.y, 0.0) + groundLight.rgb * max(-facing.y, 0.0);
}

#ifdef SHADOWS
uniform sampler2DShadow shadowMap;

float sunSeenIn(sampler2DShadow map, vec3 place) {
#ifdef SOFT
    vec2 off = 1.3 / vec2(textureSize(map, 0));
    return 0.25 * (texture(map, place + vec3(off.x, 0.4 * off.y, 0.0)) +
                   texture(map, place + vec3(-0.4 * off.x, off.y, 0.0)) +
                   texture(map, place - vec3(off.x, 0.4 * off.y, 0.0)) +
                   texture(map, place - vec3(-0.4 * off.x, off.y, 0.0)));
#else
    return texture(map, place);
#endif
}
float sunSeen(vec3 place) {
    return sunSeenIn(shadowMap, place);
}
#endif

// ---- Scenery. Dark corners, lamp light and air are gradients worked out from the place in the storey.

// Dark where surfaces meet.
vec3 lightInRoom(vec3 light, vec3 place, vec3 facing) {
    float wall = 1.0 - abs(facing.y), height = fract(place.y * stage.w + 0.0005) * 4.0;
    float meet = mix(clamp((stage.y - place.z) * 0.7, 0.0, 1.0), clamp(height * 1.5, 0.0, 1.0), wall);
    float side = clamp((stage.z - abs(place.x)) * 0.5, 0.0, 1.0);
    return light * ((1.0 - air.z * (0.4 - 0.4 * meet)) * (1.0 - air.z * (0.35 - 0.35 * side)));
}

// Warm below the ceiling.
vec3 lampsOnWall(vec3 place, vec3 facing) {
    float wash = clamp(fract(place.y * stage.w + 0.0005) * 1.68 - 0.42, 0.0, 1.0);
    return lampLight.rgb * (wash * wash * (1.0 - abs(facing.y)));
}

// A hint of tiles on the floor and of wallpaper on the back wall: two places in the pattern, and its strength.
vec3 patternAt(vec3 place, vec3 facing) {
    float wall = step(0.5, 1.0 - abs(facing.y));
    float isFloor = step(fract(place.y * stage.w + 0.0005), 0.0025), isBackWall = step(stage.y - 0.01, place.z);
    return mix(vec3(place.xz * 0.8333, isFloor), vec3(place.x * 1.6667, 0.0, isBackWall), wall) * vec3(1.0, 1.0, 0.09);
}
float hintOfPattern(vec3 pattern) {
    vec2 tile = step(0.5, fract(pattern.xy));
    return abs(tile.x - tile.y) * pattern.z;
}

// Calm behind the fight, but what glows stays clear.
float clearness(float z, float glow) {
    return 1.0 - haze.a * clamp((z - air.x) * air.y, 0.0, 1.0) * clamp(1.0 - 2.0 * glow, 0.0, 1.0);
}
vec3 throughAir(vec3 colour, float z, float glow) {
    return mix(haze.rgb, colour, clearness(z, glow));
}

// A storey without lamps: a little lighter towards the ceiling.
vec3 inTheDark(vec3 lit, vec3 shine, float y) {
    return sqrt(lit * (0.6 + 0.4 * fract(y * stage.w)) + shine) * asleep.rgb;
}

// Of point lights.
vec3 lightOfLamps(vec3 place, vec3 facing) {
    vec3 light = vec3(0.0);
    for (int i = 0; i < int(lampColour[0].w); i++) {
        vec3 way = lampPlace[i].xyz - place;
        float near = max(1.0 - dot(way, way) * lampPlace[i].w * lampPlace[i].w, 0.0);
        light += lampColour[i].rgb * (near * near * (0.4 + 0.6 * max(dot(facing, normalize(way)), 0.0)));
    }
    return light;
}

// ---- Fighters.

// But for the sun.
vec3 lightOnFighter(vec3 place, vec3 facing) {
    float fromFront = max(-facing.z, 0.0) * 0.45;  // so that they stand out anywhere
    vec3 light = lightFromAround(facing) + (skyLight.rgb + sideLight.rgb) * fromFront;
#ifdef LAMPS
    light += lightOfLamps(place, facing);
#endif
    return light;
}

// Of the rim of light along their upper edges; `front`: how far the surface looks at the viewer, `up`: how far up.
float edgeOfFighter(float front, float up) {
    float edge = clamp(1.178 - 1.9 * front, 0.0, 1.0);
    return edge * edge * (0.55 + 0.45 * up);
}

vec3 shownFighter(vec3 lit) {
    vec3 c = sqrt(lit);
    return c * (1.17 - 0.27 * c);  // bright bodies keep their roundness: what nears white rises ever slower
}

// They may hang between two storeys, so their tint goes by height.
vec3 tintOfFighter(float y) {
    vec2 beyond = abs(y - waking.xz - air.w) - air.w;
    vec2 awake = waking.yw * (1.0 - clamp(beyond * 6.0, 0.0, 1.0));
    return mix(asleep.rgb, vec3(1.0), max(awake.x, awake.y));
}

// Of their rim. Strong emission takes it over, so a hit turns the whole silhouette white and a combo rims it blue.
vec3 inkOfFighter(vec3 shine, float y) {
    return tintOfFighter(y) * vec3(0.11, 0.08, 0.18) + max(shine - 0.5, 0.0);
}
