// The whole screen as an upright box, made from nothing: that is what software OpenGL fills fastest.
out vec2 uv;

void main() {
    uv = vec2(gl_VertexID == 1 || gl_VertexID > 3 ? 1.0 : 0.0, gl_VertexID == 2 || gl_VertexID == 3 || gl_VertexID == 5 ? 1.0 : 0.0);
    gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
}
