// Light for everything solid, in variants: scenery of the lit storey; WAKING, the same while its light goes on or off;
// ASLEEP, storeys where nobody fights; FIGHTERS; and OUTLINE, their dark rim. Colours are kept squared (a cheap
// stand-in for linear light) and rooted at the end.
#if !defined(SHADOWS) && !defined(FIGHTERS)
#define FINISHED  // at the corners: see solid.vert
in vec3 finished;
#if !defined(OUTLINE) && !defined(ASLEEP)
in vec2 inPattern;
flat in float patternStrength;
#endif
#else
in vec3 place;
in vec3 facing;
in vec3 ambient;
in float sun;
flat in vec3 colour;
flat in vec4 emission;
#ifdef SHADOWS
in vec3 inShadowMap;
uniform sampler2DShadow shadowMap;
#endif
#endif
#ifdef PICTURE
in vec2 uv;
uniform sampler2D picture;
#endif
#ifdef WAKING
uniform float wake;  // 1: fully lit
#endif
#ifdef OUTLINE
uniform float cover;  // below 1 for its soft outer edge
#endif

out vec4 pixel;

void main() {
#ifdef FINISHED
#ifdef PICTURE
    pixel = vec4(finished * texture(picture, uv).rgb, 1.0);
#else
    pixel = vec4(finished, 1.0);
#endif
#ifdef OUTLINE
    pixel *= cover;
#elif !defined(ASLEEP)
    pixel.rgb *= 1.0 - hintOfPattern(vec3(inPattern, patternStrength));
#endif
#else
#ifdef SHADOWS
#ifdef SOFT
    vec2 off = 1.3 / vec2(textureSize(shadowMap, 0));
    float seen = 0.25 * (texture(shadowMap, inShadowMap + vec3(off.x, 0.4 * off.y, 0.0)) +
                         texture(shadowMap, inShadowMap + vec3(-0.4 * off.x, off.y, 0.0)) +
                         texture(shadowMap, inShadowMap - vec3(off.x, 0.4 * off.y, 0.0)) +
                         texture(shadowMap, inShadowMap - vec3(-0.4 * off.x, off.y, 0.0)));
#else
    float seen = texture(shadowMap, inShadowMap);
#endif
    vec3 light = ambient + sunLight.rgb * (sun * (0.25 + 0.75 * seen));
#else
    vec3 light = ambient + sunLight.rgb * sun;
#endif
#ifdef LAMPS
    light += lightOfLamps(place, facing);
#endif
#ifdef PICTURE
    vec4 print = texture(picture, uv);
    vec3 paint = colour * print.rgb * print.rgb;
#else
    vec3 paint = colour;
#endif

#ifdef FIGHTERS
    // A bright upper edge.
    float edge = clamp((facing.z + 0.62) * 1.9, 0.0, 1.0);
    vec3 c = paint * light * (1.0 - 0.75 * min(emission.a, 1.0)) + emission.rgb;
    c += rimLight.rgb * (edge * edge * (0.55 + 0.45 * facing.y));
    c = sqrt(c);
    c *= 1.17 - 0.27 * c;  // bright bodies keep their roundness: what nears white rises ever slower
    pixel = vec4(c * tintOfFighter(place.y), 1.0);
#else
    vec3 c = lightInRoom(light, place, facing) * (1.0 - hintOfPattern(patternAt(place, facing)));
    pixel = vec4(sqrt(throughAir(paint * c + emission.rgb, place.z, emission.r)), 1.0);
#ifdef WAKING
    pixel.rgb = mix(inTheDark(paint * light, emission.rgb, place.y), pixel.rgb, wake);
#endif
#endif
#endif
}
