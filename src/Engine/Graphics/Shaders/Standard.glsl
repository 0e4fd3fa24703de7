#ifndef VERTEX
vec4 shade()
{
    int ink = kind >> 4 & 3;
    if (ink == 2)
    {
        vec2 edges = vec2(uv.x - uv.y, uv.x + uv.y);
        edges /= max(fwidth(edges), vec2(1e-9));
        return color * clamp(min(edges.x, edges.y), 0.0, 1.0);
    }
    vec4 picture = fetch(uv);
    return ink == 1 ? color * cover(picture.r) : tint(picture);
}
#endif
