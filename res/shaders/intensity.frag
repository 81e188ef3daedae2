uniform float intensity;
void main() {
    vec4 c = texture2D(picture, place) * tint;
    gl_FragColor = vec4(min(c.rgb * intensity, c.a), c.a);
}
