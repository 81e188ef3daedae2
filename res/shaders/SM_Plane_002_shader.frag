// Moving light for the same sheet.
uniform sampler2D _Mask, _Noise01, _Noise02, _Noise03, _Mask02;
uniform vec4 _Mask_ST, _Noise01_ST, _Noise02_ST, _Noise03_ST, _Mask02_ST, _Color01, _Color02;
uniform float _Noise01_Int, _Noise01_U, _Noise01_V, _Noise02_U, _Noise02_V, _Noise03_U, _Noise03_V;
void main() {
    float first = tiled(_Noise01, _Noise01_ST, place + vec2(_Noise01_U, _Noise01_V) * time.y).r;
    float second = tiled(_Noise02, _Noise02_ST, place + vec2(_Noise02_U, _Noise02_V) * time.y).r;
    vec3 mask = tiled(_Mask, _Mask_ST, place + vec2(0., _Noise01_Int) * first).rgb;
    vec3 light = tiled(_Noise03, _Noise03_ST, place + vec2(_Noise03_U, _Noise03_V) * time.y).rgb;
    gl_FragColor = vec4(second * mask.r * _Color01.rgb + mask.b * light * _Color02.rgb * tiled(_Mask02, _Mask02_ST, place).b, tint.a);
}
