// Everything solid is one of a few small meshes (box, ball, tube), stretched to its size here. `corner` is carried out
// to the wanted size, `normal` adds the rounding: edges stay equally round whatever the size, and the ball mesh serves
// for balls, eggs and capsules alike.
//
// Light that changes evenly over a surface is worked out here, once a corner, and only the rest for each pixel: without
// a graphics chip that halves the time.
layout(location = 0) in vec3 corner;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 rowX;    // rotation and place, one row an axis
layout(location = 3) in vec4 rowY;
layout(location = 4) in vec4 rowZ;
layout(location = 5) in vec4 shape;   // half sizes; radius of the edges, below 0: an egg
layout(location = 6) in vec4 paint;   // colour as light; width of the upper end against the lower
layout(location = 7) in vec4 shine;   // light of its own, may exceed 1; alpha: how far it takes the place of the colour
#ifdef PICTURE
layout(location = 8) in vec2 spot;    // in the picture; below -1: it lies flat on the shape, as seen from the front
uniform vec4 part;                    // of the texture: its upper left corner and its size
out vec2 uv;
#endif

#ifdef OUTLINE
uniform float outline;                // how far the dark back faces stand out
#else
const float outline = 0.0;
#endif

#ifdef WAKING
uniform float wake;                   // 1: fully lit
#endif

#if defined(OUTLINE) || defined(ASLEEP)
out vec3 finished;                    // nothing is left to do for a pixel
#else
out vec3 lit;                         // colours are still squared
#ifdef SHADOWS
out vec3 inSun;                       // what comes to it where the sun is seen
out vec3 inShadowMap;
#endif
#ifndef FIGHTERS
out vec2 inPattern;
flat out float patternStrength;
#endif
#endif

void main() {
    vec3 rounding = shape.w < 0.0 ? shape.xyz : vec3(shape.w);
    vec3 p = corner * (shape.xyz - rounding) + normal * (rounding + outline);
#ifdef PICTURE
    uv = part.xy + part.zw * (spot.x < -1.0 ? vec2(0.5, 0.5) + vec2(0.5, -0.5) * p.xy / shape.xy : spot);
#endif
    p.xz *= mix(1.0, paint.w, clamp(p.y / shape.y * 0.5 + 0.5, 0.0, 1.0));
    vec4 q = vec4(p, 1.0);
    vec3 at = vec3(dot(rowX, q), dot(rowY, q), dot(rowZ, q));
    gl_Position = view * vec4(at, 1.0);
#ifdef OUTLINE
    // Never before the middle of its shape: it is to go round a belt or a hat, not across what they sit on.
    vec4 middle = view * vec4(rowX.w, rowY.w, rowZ.w + 0.012, 1.0);
    gl_Position.z = max(gl_Position.z, middle.z / middle.w * gl_Position.w);
    finished = graded(inkOfFighter(shine.rgb, at.y));
#else
    vec3 n = shape.w < 0.0 ? normalize(normal / shape.xyz) : normal;
    n = vec3(dot(rowX.xyz, n), dot(rowY.xyz, n), dot(rowZ.xyz, n));
    if (shape.w < 0.0) {  // the axes of an egg may lean; of what is seen, the part across the view tells the rest
        n -= looking.xyz * dot(n, looking.xyz);
        n -= looking.xyz * sqrt(max(1.0 - dot(n, n), 0.0));
    }
    vec3 sunny = sunLight.rgb * max(-dot(n, sunWay.xyz), 0.0);
#ifdef FIGHTERS
    vec3 tint = tintOfFighter(at.y);
    tint *= tint;
    vec3 own = paint.rgb * (1.0 - 0.75 * min(shine.a, 1.0)) * tint;
    lit = own * lightOnFighter(at, n) + shine.rgb * tint + rimLight.rgb * tint * edgeOfFighter(-n.z, n.y);
    sunny *= own;
#else
    vec3 light = lightFromAround(n);
#ifdef LAMPS
    light += lightOfLamps(at, n);
#endif
    vec3 dark = inTheDark(paint.rgb * (light + sunny), shine.rgb, at.y);
#ifdef ASLEEP
    finished = graded(dark);
#else
    vec3 pattern = patternAt(at, n);
    inPattern = pattern.xy;
    patternStrength = pattern.z * 0.5;  // colours are rooted by then
    lit = throughAir(paint.rgb * (lightInRoom(light, at, n) + lampsOnWall(at, n)) + shine.rgb, at.z, shine.r);
    sunny = paint.rgb * lightInRoom(sunny, at, n) * clearness(at.z, shine.r);
#ifdef WAKING
    lit = mix(dark * dark, lit, wake);
    sunny *= wake;
#endif
#endif
#endif
#ifndef ASLEEP
#ifdef SHADOWS
    inShadowMap = (shadowView * vec4(at + n * 0.03, 1.0)).xyz * 0.5 + 0.5 - vec3(0.0, 0.0, 0.0015);
    lit += sunny * inShade;
    inSun = sunny * (1.0 - inShade);
#else
    lit += sunny;
#endif
#endif
#endif
}
