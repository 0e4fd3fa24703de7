#ifndef VERTEX
vec4 shade()
{
    int ink = kind >> 4 & 3;
    if (ink == 2)
        return color * clamp((1.0 - abs(uv.y)) / max(fwidth(uv.y), 0.0001), 0.0, 1.0);
    vec4 picture = fetch(uv);
    return ink == 1 ? color * cover(picture.r) : tint(picture);
}
#endif
