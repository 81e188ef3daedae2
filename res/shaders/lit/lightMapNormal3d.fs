precision mediump float;
uniform sampler2D picture, lightMap, normalMap;
varying vec2 TextureCoordOut;
varying vec3 tangentLightPos, tangentViewPos, tangentFragPos;
void main() {
    vec4 colour = texture2D(picture, TextureCoordOut);
    vec3 normal = normalize(texture2D(normalMap, TextureCoordOut).rgb * 2. - 1.);
    vec3 light = normalize(tangentLightPos - tangentFragPos), view = normalize(tangentViewPos - tangentFragPos);
    float lit = max(dot(normal, light), 0.), shine = pow(max(dot(normal, normalize(light + view)), 0.), 32.);
    gl_FragColor = vec4(colour.rgb * (texture2D(lightMap, TextureCoordOut).rgb + .5 * lit) + .2 * shine, colour.a);
}
