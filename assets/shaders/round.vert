// The balls, eggs and rods that fighters are made of. Each is a flat field that faces the viewer, and round.frag works
// out where the round surface lies before it: two triangles in place of a hundred, and an edge that is truly round.
layout(location = 0) in vec3 corner;  // of the field, from -1 to 1
layout(location = 2) in vec4 rowX;    // turned to the viewer: see near_side.cpp
layout(location = 3) in vec4 rowY;
layout(location = 4) in vec4 rowZ;
layout(location = 5) in vec4 shape;   // half sizes, the third away from him; radius of a rod, below 0: an egg
layout(location = 6) in vec4 paint;
layout(location = 7) in vec4 shine;

#if defined(OUTLINE) || defined(SAMPLED)
uniform float pixels;                 // of a thing of size 1
flat out float softness;              // of its edge
#endif
#ifdef OUTLINE
uniform float outline;                // how far it stands out
flat out vec3 ink;
#else
const float outline = 0.0;
flat out vec3 evenly, sideways, upwards, forwards;  // the light it shows, by the way its surface looks
flat out vec3 sun, towardsSun, rim;
flat out vec2 facingUp;               // how far its right and its upper edge do
flat out vec2 depth;                  // what lies a radius nearer, and what as much along a rod, has so much less
#ifdef SHADOWS
out vec3 inShadowMap;
flat out vec3 shadowStep;             // towards the viewer
#endif
#endif
out vec2 spot;                        // in the field; 1 is a radius
flat out vec4 rod;                    // half of its straight part; how far up one sees its middle when it leans; its
                                      // width: in the middle, and what comes to it further up

void main() {
    bool isRod = shape.w >= 0.0;
    vec2 size = shape.xy + outline;
    float radius = isRod ? shape.w + outline : size.y, reach = size.y - radius, deeper = isRod ? shape.z - shape.w : 0.0;
    float straight = max(reach, 0.001);
    spot = vec2(corner.x, corner.y * size.y / radius);
    rod = vec4(reach / radius, -deeper / length(vec2(straight, deeper)), 0.5 + 0.5 * paint.w,
               (0.5 * paint.w - 0.5) * radius / size.y);
    vec4 p = vec4(corner.xy * size, 0.0, 1.0);
#ifdef OUTLINE
    p.z = corner.y * deeper * min(size.y / straight, 2.0);
#endif
    vec3 at = vec3(dot(rowX, p), dot(rowY, p), dot(rowZ, p));
#ifdef OUTLINE
    at.z += 0.012;  // else it would show through in dots where limbs meet
    ink = graded(inkOfFighter(shine.rgb, rowY.w));
#else
    // Light is summed up here for five ways: what each pixel reads of the scene's is dear without a graphics chip.
    vec3 right = vec3(rowX.x, rowY.x, rowZ.x), up = vec3(rowX.y, rowY.y, rowZ.y), middle = vec3(rowX.w, rowY.w, rowZ.w);
    vec3 tint = tintOfFighter(rowY.w);
    tint *= tint;  // colours are still squared
    vec3 colour = paint.rgb * (1.0 - 0.75 * min(shine.a, 1.0)) * tint;
    vec3 onRight = lightOnFighter(middle, right), onLeft = lightOnFighter(middle, -right);
    vec3 above = lightOnFighter(middle, up), below = lightOnFighter(middle, -up);
    vec3 around = 0.25 * (onRight + onLeft + above + below);
    evenly = colour * around + shine.rgb * tint;
    sideways = colour * (0.5 * (onRight - onLeft));
    upwards = colour * (0.5 * (above - below));
    forwards = colour * (lightOnFighter(middle, -looking.xyz) - around);
    sun = colour * sunLight.rgb;
    towardsSun = -vec3(dot(right, sunWay.xyz), dot(up, sunWay.xyz), -dot(looking.xyz, sunWay.xyz));
    rim = rimLight.rgb * tint;
    facingUp = vec2(right.y, up.y);
    float thick = isRod ? radius : shape.z;
    vec4 here = view * vec4(at, 1.0), step = view * vec4(looking.xyz, 0.0);
    float perUnit = (step.z * here.w - here.z * step.w) / (here.w * here.w) * 0.5;
    depth = vec2(thick, deeper / straight * radius) * perUnit;
#ifdef SHADOWS
    inShadowMap = (shadowView * vec4(at, 1.0)).xyz * 0.5 + 0.5 - vec3(0.0, 0.0, 0.0015);
    shadowStep = (shadowView * vec4(looking.xyz, 0.0)).xyz * (-0.5 * thick);
#endif
#endif
#if defined(OUTLINE) || defined(SAMPLED)
    softness = 0.5 * radius * pixels;
#endif
    gl_Position = view * vec4(at, 1.0);
}
