// Burns away where the noise is darker than the time that has passed (-1 to 0), with a glowing edge.
uniform sampler2D _MainTex, _Noise;
uniform vec4 _MainTex_ST, _Noise_ST, _Main_color, _BK_color;
uniform float _RJ_value, _BK_value, _BK_qiangdu, _power;
void main() {
    vec4 c = texture2D(_MainTex, place * _MainTex_ST.xy + _MainTex_ST.zw) * _Main_color * tint;
    float burnt = _RJ_value + 1.;
    float left = pow(texture2D(_Noise, fract(place * _Noise_ST.xy + _Noise_ST.zw)).r, 1. + _power) - burnt;
    float edge = (1. - smoothstep(0., 1. - _BK_value, left)) * step(.001, burnt);
    gl_FragColor = left < 0. ? vec4(0.) : vec4(c.rgb + _BK_color.rgb * _BK_qiangdu * edge * c.a, c.a);
}
