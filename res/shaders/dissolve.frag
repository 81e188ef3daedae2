// Eaten away where a pattern, at first the picture itself, is darker than the amount, with a burning edge.
uniform sampler2D _DissolveSrc;
uniform vec3 _DissColor, _ColorAnimate;
uniform float _Amount, _StartAmount, _Illuminate, _HasPattern;
void main() {
    vec4 c = texture2D(picture, place) * tint;
    float pattern = _HasPattern > 0. ? texture2D(_DissolveSrc, (place - frame.xy) / frame.zw).r : texture2D(picture, place).r;
    float left = pattern - _Amount;
    float burns = (1. - smoothstep(0., max(_StartAmount, .001), left)) * step(.0001, _Amount);
    vec3 fire = mix(_DissColor, _DissColor + _ColorAnimate * .5, burns) * (1. + _Illuminate);
    gl_FragColor = left < 0. ? vec4(0.) : vec4(mix(c.rgb, fire * c.a, burns), c.a);
}
