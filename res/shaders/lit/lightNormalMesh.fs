precision mediump float;
uniform sampler2D picture, normalMap;
uniform vec3 ambientColour;
varying vec2 TextureCoordOut;
#ifdef NORMAL_MAPPING
vec3 normal() { return normalize(texture2D(normalMap, TextureCoordOut).rgb * 2. - 1.); }
#else
varying vec3 Normal;
vec3 normal() { return normalize(Normal); }
#endif
#if DIRECTIONAL_LIGHTS > 0
uniform vec3 directionalLightColour[DIRECTIONAL_LIGHTS];
#ifdef NORMAL_MAPPING
varying vec3 toDirectionalLight[DIRECTIONAL_LIGHTS];
vec3 towards(int i) { return toDirectionalLight[i]; }
#else
uniform vec3 directionalLightDirection[DIRECTIONAL_LIGHTS];
vec3 towards(int i) { return -directionalLightDirection[i]; }
#endif
#endif
#if POINT_LIGHTS > 0
uniform vec3 pointLightColour[POINT_LIGHTS];
uniform float pointLightRange[POINT_LIGHTS];
varying vec3 toPointLight[POINT_LIGHTS];
#endif
#if SPOT_LIGHTS > 0
uniform vec3 spotLightColour[SPOT_LIGHTS], spotLightDirection[SPOT_LIGHTS];
uniform float spotLightRange[SPOT_LIGHTS], spotLightEdge[SPOT_LIGHTS];  // edge: cosine of its half angle
varying vec3 toSpotLight[SPOT_LIGHTS];
#endif
vec3 lit(vec3 colour, vec3 towardsLight, float range) {
    float near = range > 0. ? clamp(1. - dot(towardsLight, towardsLight) / (range * range), 0., 1.) : 1.;
    return colour * near * max(dot(normal(), normalize(towardsLight)), 0.);
}
void main() {
    vec4 colour = texture2D(picture, TextureCoordOut);
    vec3 light = ambientColour;
#if DIRECTIONAL_LIGHTS > 0
    for (int i = 0; i < DIRECTIONAL_LIGHTS; ++i) light += lit(directionalLightColour[i], towards(i), 0.);
#endif
#if POINT_LIGHTS > 0
    for (int i = 0; i < POINT_LIGHTS; ++i) light += lit(pointLightColour[i], toPointLight[i], pointLightRange[i]);
#endif
#if SPOT_LIGHTS > 0
    for (int i = 0; i < SPOT_LIGHTS; ++i)
        if (dot(normalize(-toSpotLight[i]), spotLightDirection[i]) > spotLightEdge[i]) light += lit(spotLightColour[i], toSpotLight[i], spotLightRange[i]);
#endif
    gl_FragColor = vec4(colour.rgb * light, colour.a);
}
