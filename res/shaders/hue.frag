uniform vec3 mat3_1, mat3_2, mat3_3;
void main() {
    vec4 c = texture2D(picture, place) * tint;
    gl_FragColor = vec4(clamp(vec3(dot(mat3_1, c.rgb), dot(mat3_2, c.rgb), dot(mat3_3, c.rgb)), 0., c.a), c.a);
}
