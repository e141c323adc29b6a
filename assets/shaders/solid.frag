// Light for everything solid, in variants: scenery of the lit storey; WAKING, the same while its light goes on or off;
// ASLEEP, storeys where nobody fights; FIGHTERS; OUTLINE, their dark rim; and SHADE, by how much the shadow of what moves
// darkens what was drawn in the light of before. Colours are kept squared (a cheap
// stand-in for linear light) and rooted at the end.
#if defined(OUTLINE) || defined(ASLEEP)
in vec3 finished;  // all at the corners: see solid.vert
#else
in vec3 lit;
#ifdef SHADOWS
in vec3 inSun;
in vec3 inShadowMap;
#endif
#if !defined(FIGHTERS) && !defined(SHADE)
in vec2 inPattern;
flat in float patternStrength;
#endif
#endif
#ifdef SHADE
uniform sampler2DShadow stillShadowMap;
#endif
#ifdef PICTURE
in vec2 uv;
uniform sampler2D picture;
#endif

out vec4 pixel;

void main() {
#if defined(OUTLINE) || defined(ASLEEP)
    pixel = vec4(finished, 1.0);
#elif defined(SHADE)
    vec3 before = lit + inSun * sunSeenIn(stillShadowMap, inShadowMap), now = lit + inSun * sunSeen(inShadowMap);
    pixel = vec4(sqrt(now / max(before, 0.001)), 1.0);
#else
    vec3 light = lit;
#ifdef SHADOWS
    light += inSun * sunSeen(inShadowMap);
#endif
#ifdef FIGHTERS
    pixel = vec4(graded(shownFighter(light)), 1.0);
#else
    pixel = vec4(graded(sqrt(light) * (1.0 - hintOfPattern(vec3(inPattern, patternStrength)))), 1.0);
#endif
#endif
#ifdef PICTURE
    pixel.rgb *= texture(picture, uv).rgb;
#endif
}
