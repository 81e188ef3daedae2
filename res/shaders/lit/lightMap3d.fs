precision mediump float;
uniform sampler2D picture, lightMap;
uniform vec3 lightPos;
varying vec2 TextureCoordOut;
varying vec3 FragPos, Normal;
void main() {
    vec4 colour = texture2D(picture, TextureCoordOut);
    float lit = max(dot(normalize(Normal), normalize(lightPos - FragPos)), 0.);
    gl_FragColor = vec4(colour.rgb * (texture2D(lightMap, TextureCoordOut).rgb + .5 * lit), colour.a);
}
