using System.Runtime.InteropServices;

namespace Engine.Graphics;

/// <summary>Converts the picture of a glyph to distances to its outline, from which it can be drawn sharply at any size.</summary>
internal static class DistanceField
{
    private const float Far = 1e10f;

    /// <param name="coverage">The share of each pixel that the glyph covers, top row first.</param>
    /// <param name="width">The width of the picture, in pixels.</param>
    /// <param name="height">The height of the picture, in pixels.</param>
    /// <param name="scale">The number of pixels per texel of the field.</param>
    /// <param name="spread">The maximum distance from the outline, in texels. The field has a margin of this width around the picture.</param>
    /// <param name="fieldWidth">The width of the field, in texels.</param>
    /// <param name="fieldHeight">The height of the field, in texels.</param>
    /// <returns>The field, bottom row first: 128 on the outline, more inside.</returns>
    public static byte[] Create(
        ReadOnlySpan<byte> coverage, int width, int height, int scale, int spread, out int fieldWidth, out int fieldHeight)
    {
        var margin = spread * scale;
        fieldWidth = (width + scale - 1) / scale + spread * 2;
        fieldHeight = (height + scale - 1) / scale + spread * 2;
        var (gridWidth, gridHeight) = (fieldWidth * scale, fieldHeight * scale);

        var outside = new float[gridWidth * gridHeight];
        var inside = new float[gridWidth * gridHeight];
        outside.AsSpan().Fill(Far);
        // The picture is aligned with the bottom of the grid. If its height isn't a multiple of the scale, the rest is at the top.
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                var covered = coverage[y * width + x] / 255f;
                if (covered == 0f)
                    continue;
                var at = (margin + height - 1 - y) * gridWidth + margin + x;
                // The outline crosses a partly covered pixel at about this distance from its centre.
                var distance = 0.5f - covered;
                outside[at] = covered == 1f ? 0f : MathF.Max(distance, 0f) * MathF.Max(distance, 0f);
                inside[at] = covered == 1f ? Far : MathF.Max(-distance, 0f) * MathF.Max(-distance, 0f);
            }
        }
        Transform(outside, gridWidth, gridHeight);
        Transform(inside, gridWidth, gridHeight);

        var field = new byte[fieldWidth * fieldHeight];
        for (var y = 0; y < fieldHeight; y++)
        {
            for (var x = 0; x < fieldWidth; x++)
            {
                var sum = 0f;
                for (var i = 0; i < scale * scale; i++)
                {
                    var at = (y * scale + i / scale) * gridWidth + x * scale + i % scale;
                    sum += MathF.Sqrt(inside[at]) - MathF.Sqrt(outside[at]);
                }
                var distance = sum / (scale * scale * scale);
                field[y * fieldWidth + x] = (byte)Math.Clamp(127.5f + distance / spread * 127.5f + 0.5f, 0f, 255f);
            }
        }
        return field;
    }

    /// <summary>Computes the squared distances to the nearest zero, with lower envelopes of parabolas: first by column, then by row.</summary>
    private static void Transform(float[] grid, int width, int height)
    {
        var length = Math.Max(width, height);
        var line = new float[length];
        var result = new float[length];
        var parabolas = new int[length];
        var borders = new float[length + 1];
        for (var x = 0; x < width; x++)
        {
            for (var y = 0; y < height; y++)
                line[y] = grid[y * width + x];
            if (!TransformLine(line.AsSpan(0, height), result, parabolas, borders))
                continue;
            for (var y = 0; y < height; y++)
                grid[y * width + x] = result[y];
        }
        for (var y = 0; y < height; y++)
        {
            var row = MemoryMarshal.CreateSpan(ref grid[y * width], width);
            if (TransformLine(row, result, parabolas, borders))
                result.AsSpan(0, width).CopyTo(row);
        }
    }

    private static bool TransformLine(ReadOnlySpan<float> line, float[] result, int[] parabolas, float[] borders)
    {
        // Lines of zeros, as in the margins, don't change.
        if (line.IndexOfAnyExcept(0f) < 0)
            return false;
        var count = 0;
        for (var i = 0; i < line.Length; i++)
        {
            if (line[i] >= Far)
                continue;
            var height = line[i] + i * i;
            var border = float.NegativeInfinity;
            while (count > 0)
            {
                var last = parabolas[count - 1];
                border = (height - line[last] - last * last) / (2 * (i - last));
                if (border > borders[count - 1])
                    break;
                count--;
                border = float.NegativeInfinity;
            }
            parabolas[count] = i;
            borders[count++] = border;
        }
        if (count == 0)
            return false;

        borders[count] = float.PositiveInfinity;
        for (int i = 0, nearest = 0; i < line.Length; i++)
        {
            while (borders[nearest + 1] < i)
                nearest++;
            var distance = i - parabolas[nearest];
            result[i] = distance * distance + line[parabolas[nearest]];
        }
        return true;
    }
}
