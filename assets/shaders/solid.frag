// Light for everything solid, in variants: scenery of the lit storey; WAKING, the same while its light goes on or off;
// ASLEEP, storeys where nobody fights; FIGHTERS; and OUTLINE, their dark rim. Colours are kept squared (a cheap
// stand-in for linear light) and rooted at the end. Dark corners, lamp light and air are gradients worked out from the
// place in the storey, which costs next to nothing.
#if defined(OUTLINE) || defined(ASLEEP)
in vec3 finished;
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
#if defined(OUTLINE) || defined(ASLEEP)
#ifdef PICTURE
    pixel = vec4(finished * texture(picture, uv).rgb, 1.0);
#else
    pixel = vec4(finished, 1.0);
#endif
#ifdef OUTLINE
    pixel *= cover;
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
    for (int i = 0; i < int(lampColour[0].w); i++) {
        vec3 way = lampPlace[i].xyz - place;
        float near = max(1.0 - dot(way, way) * lampPlace[i].w * lampPlace[i].w, 0.0);
        light += lampColour[i].rgb * (near * near * (0.4 + 0.6 * max(dot(facing, normalize(way)), 0.0)));
    }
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
    // Dark where surfaces meet, warm below the ceiling, calm behind the fight.
    float height = fract(place.y * stage.w + 0.0005) * 4.0;
    float wall = 1.0 - abs(facing.y);
    float meet = mix(clamp((stage.y - place.z) * 0.7, 0.0, 1.0), clamp(height * 1.5, 0.0, 1.0), wall);
    float side = clamp((stage.z - abs(place.x)) * 0.5, 0.0, 1.0);
    float wash = clamp(height * 0.42 - 0.42, 0.0, 1.0);
    vec3 c = light * ((1.0 - air.z * (0.4 - 0.4 * meet)) * (1.0 - air.z * (0.35 - 0.35 * side))) +
             lampLight.rgb * (wash * wash * wall);

    // A hint of tiles on the floor and of wallpaper on the back wall.
    vec2 tile = step(0.5, fract(place.xz * 0.8333));
    float stripe = step(0.5, fract(place.x * 1.6667)) * step(stage.y - 0.01, place.z);
    float pattern = mix(abs(tile.x - tile.y) * step(height, 0.01), stripe, wall);

    c = paint * c * (1.0 - 0.09 * pattern) + emission.rgb;
    float haziness = haze.a * clamp((place.z - air.x) * air.y, 0.0, 1.0) * clamp(1.0 - 2.0 * emission.r, 0.0, 1.0);
    pixel = vec4(sqrt(mix(c, haze.rgb, haziness)), 1.0);
#ifdef WAKING
    vec3 dark = sqrt(paint * light * (0.6 + 0.4 * fract(place.y * stage.w)) + emission.rgb) * asleep.rgb;
    pixel.rgb = mix(dark, pixel.rgb, wake);
#endif
#endif
#endif
}
