// Blends a colour over the picture, by the colour's alpha.
uniform vec4 _BlendColor;

#ifndef VERTEX
vec4 shade()
{
    vec4 picture = tint(fetch(uv));
    return vec4(mix(picture.rgb, _BlendColor.rgb * picture.a, _BlendColor.a), picture.a);
}
#endif
