#ifndef VERTEX
vec4 shade()
{
#if defined(ONLY_COLOR)
    return color;
#elif defined(ONLY_PICTURES)
    return fetch(uv) * color;
#elif defined(ONLY_TINTED_PICTURES)
    return tint(fetch(uv));
#elif defined(ONLY_TEXT)
    return color * cover(fetch(uv).r + dark.r);
#else
    int ink = kind >> 4 & 3;
    if (ink == 2)
    {
        vec2 edges = vec2(uv.x - uv.y, uv.x + uv.y);
        edges /= max(fwidth(edges), vec2(1e-9));
        return color * clamp(min(edges.x, edges.y), 0.0, 1.0);
    }
    if (ink == 3)
    {
        // A rounded corner of a box: its circle has a radius of 1 around (0, 0). It can be a ring, and it can be blurred.
        float beyond = length(max(uv, vec2(0))) + min(max(uv.x, uv.y), 0.0) - 1.0;
        float pixel = max(fwidth(beyond), 1e-6);
        float edge = dark.g > 0.0 ? 1.0 - smoothstep(-dark.g, dark.g, beyond) : clamp(0.5 - beyond / pixel, 0.0, 1.0);
        float hole = dark.r > 0.0 ? clamp(0.5 - (beyond + dark.r) / pixel, 0.0, 1.0) : 0.0;
        return color * (edge - hole);
    }
#ifdef ONLY_SHAPES
    return color;
#else
    vec4 picture = fetch(uv);
    return ink == 1 ? color * cover(picture.r + dark.r) : tint(picture);
#endif
#endif
}
#endif
