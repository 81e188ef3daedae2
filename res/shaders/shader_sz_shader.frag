// Sand that flows down over resting sand.
uniform sampler2D _shazi_main, _niuqu_tex, _shazi_main2, _zz;
uniform vec4 _shazi_main_ST, _niuqu_tex_ST, _shazi_main2_ST, _zz_ST, _shazi_color;
uniform float _v, _niuqu_value, _ld;
void main() {
    float bend = _niuqu_value * tiled(_niuqu_tex, _niuqu_tex_ST, place).b;
    vec3 flowing = tiled(_shazi_main, _shazi_main_ST, place + vec2(bend, bend + _v * time.y)).rgb;
    vec3 resting = tiled(_shazi_main2, _shazi_main2_ST, place).rgb * tiled(_zz, _zz_ST, place).rgb;
    gl_FragColor = vec4(flowing * resting * _shazi_color.rgb * _ld, 1.);
}
