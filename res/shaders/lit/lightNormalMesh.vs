varying vec2 TextureCoordOut;
#ifdef NORMAL_MAPPING
attribute vec3 a_tangent, a_binormal;
mat3 toTangent;
vec3 seen(vec3 v) { return toTangent * v; }
#else
varying vec3 Normal;
vec3 seen(vec3 v) { return v; }
#endif
#if DIRECTIONAL_LIGHTS > 0 && defined(NORMAL_MAPPING)
uniform vec3 directionalLightDirection[DIRECTIONAL_LIGHTS];
varying vec3 toDirectionalLight[DIRECTIONAL_LIGHTS];
#endif
#if POINT_LIGHTS > 0
uniform vec3 pointLightPosition[POINT_LIGHTS];
varying vec3 toPointLight[POINT_LIGHTS];
#endif
#if SPOT_LIGHTS > 0
uniform vec3 spotLightPosition[SPOT_LIGHTS];
varying vec3 toSpotLight[SPOT_LIGHTS];
#endif
void main() {
    bend();
    vec4 eye = modelView * meshPosition();
    vec3 n = normalize(direction(a_normal));
#ifdef NORMAL_MAPPING
    vec3 t = normalize(direction(a_tangent)), b = normalize(direction(a_binormal));
    toTangent = mat3(t.x, b.x, n.x, t.y, b.y, n.y, t.z, b.z, n.z);
#else
    Normal = n;
#endif
#if DIRECTIONAL_LIGHTS > 0 && defined(NORMAL_MAPPING)
    for (int i = 0; i < DIRECTIONAL_LIGHTS; ++i) toDirectionalLight[i] = seen(-directionalLightDirection[i]);
#endif
#if POINT_LIGHTS > 0
    for (int i = 0; i < POINT_LIGHTS; ++i) toPointLight[i] = seen(pointLightPosition[i] - eye.xyz);
#endif
#if SPOT_LIGHTS > 0
    for (int i = 0; i < SPOT_LIGHTS; ++i) toSpotLight[i] = seen(spotLightPosition[i] - eye.xyz);
#endif
    TextureCoordOut = textureCoord();
    gl_Position = projection * eye;
}
