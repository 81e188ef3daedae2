// Rays away from a light, whose place counts from the upper left.
uniform vec2 u_lightPos;
uniform float u_num_sample, u_Weight;
void main() {
    vec2 light = frame.xy + vec2(u_lightPos.x, 1. - u_lightPos.y) * frame.zw, way = (light - place) / max(u_num_sample, 1.), at = place;
    vec4 c = texture2D(picture, place), sum = vec4(0.);
    float fades = 1.;
    for (int i = 0; i < 100; ++i) {
        if (float(i) >= u_num_sample) break;
        at += way, fades *= .96;
        sum += texture2D(picture, at) * fades * u_Weight * .5;
    }
    gl_FragColor = min(c + sum * c.a, vec4(1.)) * tint;
}
