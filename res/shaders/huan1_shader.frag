// Water that runs across a ring, warped by a noise.
uniform sampler2D _main_water, _noise;
uniform vec4 _main_water_ST, _noise_ST, _main_color;
uniform float _noise_qd, _u, _v, _u1, _v2, _main_qd;
void main() {
    float n = tiled(_noise, _noise_ST, place + vec2(_u, _v) * time.y).r;
    vec2 p = place + vec2(_u1, _v2) * time.y + _noise_qd * n;
    gl_FragColor = vec4(tiled(_main_water, _main_water_ST, p).rgb * tint.a * _main_color.rgb * _main_qd, 1.);
}
