void main() {
    vec4 c = texture2D(picture, place) * tint;
    gl_FragColor = vec4(vec3(dot(c.rgb, vec3(.299, .587, .114))), c.a);
}
