// Where the round surface lies that a pixel of the field shows, and the light on it: see round.vert.
in vec2 spot;
flat in vec4 rod;
#if defined(OUTLINE) || defined(SAMPLED)
flat in float softness;
#endif
#ifdef OUTLINE
flat in vec3 ink;
#else
flat in vec3 evenly, sideways, upwards, forwards, sun, towardsSun, rim;
flat in vec2 facingUp;
flat in vec2 depth;
#ifdef SHADOWS
in vec3 inShadowMap;
flat in vec3 shadowStep;
#endif
#endif

out vec4 pixel;

void main() {
    // A rod is a ball that was moved along a line: this is the place on the line of the one that is seen here.
    float x = spot.x / (rod.z + rod.w * spot.y), beside = max(1.0 - x * x, 0.0);
    float along = clamp(spot.y + rod.y * sqrt(beside), -rod.x, rod.x);
    vec2 across = vec2(x, spot.y - along);
    float inside = 1.0 - dot(across, across);
#ifdef OUTLINE
    pixel = vec4(ink, 1.0) * clamp(inside * softness, 0.0, 1.0);
#else
#ifdef SAMPLED
    float cover = min(inside * softness + 0.5, 1.0);  // becomes the number of samples
    if (cover <= 0.0) discard;
#else
    const float cover = 1.0;
    if (inside < 0.0) discard;
#endif
    float bulge = sqrt(max(inside, 0.0));
    gl_FragDepth = gl_FragCoord.z + along * depth.y - bulge * depth.x;
#ifdef SHADOWS
    float seen = sunSeen(inShadowMap + shadowStep * bulge);
#else
    const float seen = 1.0;
#endif
    float inSun = max(dot(towardsSun, vec3(across, bulge)), 0.0) * (inShade + (1.0 - inShade) * seen);
    vec3 lit = evenly + sideways * across.x + upwards * across.y + forwards * bulge + sun * inSun;
    pixel = vec4(graded(shownFighter(lit + rim * edgeOfFighter(bulge, dot(facingUp, across)))), cover);
#endif
}
