// A stream of water: it runs along the strip, trembles a little and fades where the mesh does.
uniform sampler2D _noise, _pubu1_tex;
uniform vec4 _noise_ST, _pubu1_tex_ST, _pubu2_color;
uniform float _pubu1_u, _pubu1_v, _noise_value, _pubu2_u, _pubu2_v, _pubu2_qd;
void main() {
    float n = tiled(_noise, _noise_ST, place + vec2(_pubu1_u, _pubu1_v) * time.y).r;
    vec2 p = place + vec2(_pubu2_u, _pubu2_v) * time.y + _noise_value * n;
    gl_FragColor = vec4(_pubu2_qd * tiled(_pubu1_tex, _pubu1_tex_ST, p).rgb * _pubu2_color.rgb * tint.a, 1.);
}
