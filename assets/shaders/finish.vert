// The whole screen as an upright box, made from nothing: that is what software OpenGL fills fastest.
uniform float turned;  // 1: the texture has the upper row first
out vec2 uv;

void main() {
    vec2 at = vec2(gl_VertexID == 1 || gl_VertexID > 3 ? 1.0 : 0.0, gl_VertexID == 2 || gl_VertexID == 3 || gl_VertexID == 5 ? 1.0 : 0.0);
    uv = vec2(at.x, mix(at.y, 1.0 - at.y, turned));
    gl_Position = vec4(at * 2.0 - 1.0, 0.0, 1.0);
}
