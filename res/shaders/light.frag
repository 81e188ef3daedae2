// Place and range count in points, from the sprite's lower left.
uniform vec2 LightPos;
uniform vec3 LightColor;
uniform float LightRange;
void main() {
    vec4 c = texture2D(picture, place) * tint;
    float near = 1. - smoothstep(0., max(LightRange, 1.), distance((place - frame.xy) / frame.zw * size, LightPos));
    gl_FragColor = vec4(min(c.rgb * (1. + LightColor * near), c.a), c.a);
}
