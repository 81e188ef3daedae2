// Light that runs along a strip.
uniform sampler2D _xuzhuang, _zz;
uniform vec4 _xuzhuang_ST, _zz_ST, _txt_color;
uniform float _u, _v;
void main() {
    vec2 p = place + vec2(_v, _u) * time.y;
    gl_FragColor = vec4(tiled(_xuzhuang, _xuzhuang_ST, p).rgb * _txt_color.rgb * tiled(_zz, _zz_ST, place).rgb, 1.);
}
