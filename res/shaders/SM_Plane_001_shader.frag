// A sheet of water over the picture behind it, which it bends, with golden glints.
uniform sampler2D _GrabTexture, _Texture, _Noise_01, _Noise_02, _Mask01;
uniform vec4 _Texture_ST, _Noise_01_ST, _Noise_02_ST, _Mask01_ST, _Noise03_Til_Off, _Noise04_Til_Off, _Color;
uniform float _Noise01_U, _Noise01_V, _Noise02_U, _Noise02_V, _Noise_Int_U, _Noise_Int_V, _Distort_U, _Distort_V, _Mask01_U, _Mask01_V, _Int;
void main() {
    vec2 uv = vec2(place.x, 1. - place.y), push = vec2(_Noise_Int_U, _Noise_Int_V);
    float quick = 10. * time.w;
    vec3 still = tiled(_Texture, _Texture_ST, uv).rgb;

    float drift = tiled(_Noise_01, _Noise_01_ST, uv + vec2(_Noise01_U, _Noise01_V) * quick).r
                + tiled(_Noise_02, _Noise_02_ST, uv + vec2(_Noise02_U, _Noise02_V) * quick).r;
    float ripples = tiled(_Noise_01, _Noise_01_ST, uv * _Noise03_Til_Off.xy + _Noise03_Til_Off.zw * quick).r
                  + tiled(_Noise_02, _Noise_02_ST, uv * _Noise04_Til_Off.xy + _Noise04_Til_Off.zw * quick).r;
    float bend = tiled(_Texture, _Texture_ST, uv + drift * push).r * still.g + tiled(_Texture, _Texture_ST, uv + ripples * push).r * still.b;
    vec3 behind = texture2D(_GrabTexture, captured(onScreen() + bend * vec2(_Distort_U, _Distort_V))).rgb;

    float slow = tiled(_Noise_02, _Noise_02_ST, uv - time.y * vec2(.01, .05)).r;
    float glint = ripples * slow * still.r * tiled(_Mask01, _Mask01_ST, uv + vec2(_Mask01_U, _Mask01_V)).r;
    gl_FragColor = vec4(behind + (_Color.rgb * glint * _Int - behind) * glint, 1.);
}
