// Light for everything solid, in variants: scenery of the lit storey; WAKING, the same while its light goes on or off;
// ASLEEP, storeys where nobody fights; FIGHTERS; and OUTLINE, their dark rim. Colours are kept squared (a cheap
// stand-in for linear light) and rooted at the end.
#ifdef FIGHTERS
in vec3 lit;
#ifdef SHADOWS
in vec3 inSun;
in vec3 inShadowMap;
#endif
#elif !defined(SHADOWS)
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
in vec3 inShadowMap;
#endif
#ifdef PICTURE
in vec2 uv;
uniform sampler2D picture;
#endif
#ifdef WAKING
uniform float wake;  // 1: fully lit
#endif

out vec4 pixel;

void main() {
#ifdef FIGHTERS
#ifdef SHADOWS
    pixel = vec4(shownFighter(lit + inSun * sunSeen(inShadowMap)), 1.0);
#else
    pixel = vec4(shownFighter(lit), 1.0);
#endif
#ifdef PICTURE
    pixel.rgb *= texture(picture, uv).rgb;
#endif
#elif defined(FINISHED)
    pixel = vec4(finished, 1.0);
#ifdef PICTURE
    pixel.rgb *= texture(picture, uv).rgb;
#endif
#if !defined(OUTLINE) && !defined(ASLEEP)
    pixel.rgb *= 1.0 - hintOfPattern(vec3(inPattern, patternStrength));
#endif
#else
    vec3 light = ambient + sunLight.rgb * (sun * (0.25 + 0.75 * sunSeen(inShadowMap)));
#ifdef LAMPS
    light += lightOfLamps(place, facing);
#endif
#ifdef PICTURE
    vec4 print = texture(picture, uv);
    vec3 paint = colour * print.rgb * print.rgb;
#else
    vec3 paint = colour;
#endif
    vec3 c = lightInRoom(light, place, facing) * (1.0 - hintOfPattern(patternAt(place, facing)));
    pixel = vec4(sqrt(throughAir(paint * c + emission.rgb, place.z, emission.r)), 1.0);
#ifdef WAKING
    pixel.rgb = mix(inTheDark(paint * light, emission.rgb, place.y), pixel.rgb, wake);
#endif
#endif
}
