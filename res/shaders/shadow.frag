uniform vec3 u_shadowColor;
uniform vec2 u_offset;
uniform float u_threshold;
void main() {
    vec4 c = texture2D(picture, place) * tint;
    vec2 from = place - u_offset * frame.zw, low = frame.xy + min(frame.zw, 0.), high = frame.xy + max(frame.zw, 0.);
    float above = all(greaterThan(from, low)) && all(lessThan(from, high)) ? texture2D(picture, from).a : 0.;
    float dark = smoothstep(u_threshold, 1., above) * .6 * tint.a * (1. - c.a);
    gl_FragColor = vec4(c.rgb + u_shadowColor / 255. * dark, c.a + dark);
}
