// Pictures and letters on canvases, signs and sprites.
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 spot;
layout(location = 2) in vec4 fill;    // not yet multiplied by its cover
layout(location = 3) in vec4 border;
uniform mat4 toPicture;
uniform vec4 tint;
out vec2 uv;
out vec4 fillColour;
#ifdef TEXT
out vec4 borderColour;
#endif

void main() {
    uv = spot;
    vec4 c = fill * tint;
    fillColour = vec4(graded(c.rgb * c.a, c.a), c.a);
#ifdef TEXT
    vec4 b = border * vec4(1.0, 1.0, 1.0, tint.a);
    borderColour = vec4(graded(b.rgb * b.a, b.a), b.a);
#endif
    gl_Position = toPicture * vec4(position, 1.0);
}
