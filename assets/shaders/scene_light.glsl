// Stands before every shader: the camera and its light. engine/render/opengl/scene_light.h fills it in.
layout(std140) uniform SceneLight {
    mat4 view;
    mat4 shadowView;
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
    vec4 lampPlace[4];      // point lights: place, 1 / range
    vec4 lampColour[4];     // the first one's w: how many there are
};

// Fighters may hang between two storeys, so their tint goes by height.
vec3 tintOfFighter(float y) {
    vec2 beyond = abs(y - waking.xz - air.w) - air.w;
    vec2 awake = waking.yw * (1.0 - clamp(beyond * 6.0, 0.0, 1.0));
    return mix(asleep.rgb, vec3(1.0), max(awake.x, awake.y));
}
