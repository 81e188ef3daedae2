// The same line, its colour from 0 to 255.
uniform vec3 u_outlineColor;
uniform float u_threshold, u_radius;
void main() {
    vec4 own = texture2D(picture, place), c = own * tint;
    vec2 reach = max(vec2(u_radius) * abs(frame.zw), pixel * 1.5);
    vec2 low = frame.xy + min(frame.zw, 0.), high = frame.xy + max(frame.zw, 0.);
    float around = 0.;
    for (int i = 0; i < 16; ++i) {
        float angle = float(i) * .3927;
        vec2 at = place + reach * vec2(cos(angle), sin(angle));
        if (all(greaterThan(at, low)) && all(lessThan(at, high))) around = max(around, texture2D(picture, at).a);
    }
    float line = smoothstep(u_threshold, u_threshold + .4, around) * tint.a * (1. - own.a);
    gl_FragColor = vec4(c.rgb + u_outlineColor / 255. * line, c.a + line);
}
