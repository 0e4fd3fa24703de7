using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Graphics;

/// <content>
/// Interfaces switch textures with almost every icon and word. Where each texture needs its own draw, draws that don't overlap are
/// reordered, so that those with the same texture and state are merged: first all faces of a list, then all names.
/// </content>
public sealed unsafe partial class Batcher
{
    /// <summary>The maximum number of other draws to check for each draw. Longer searches would cost more than they save.</summary>
    private const int Lookback = 100;

    private readonly List<DrawGroup> _groups = [];
    private ushort* _joinedIndices = (ushort*)NativeMemory.Alloc(MaxIndices, sizeof(ushort));
    private int[] _nextInGroup = new int[64];
    private Rect[] _areas = new Rect[64];

    private void JoinDraws()
    {
        if (_areas.Length < _drawCount)
            (_areas, _nextInGroup) = (new Rect[_draws.Length], new int[_draws.Length]);
        _groups.Clear();
        for (var i = 0; i < _drawCount; i++)
        {
            _areas[i] = Measure(_draws[i]);
            _nextInGroup[i] = -1;
            var index = FindGroup(i);
            if (index < 0)
            {
                _groups.Add(new DrawGroup(i, i, _areas[i], _draws[i].HasDark));
                continue;
            }
            ref var group = ref CollectionsMarshal.AsSpan(_groups)[index];
            _nextInGroup[group.Last] = i;
            group = new DrawGroup(group.First, i, Around(group.Area, _areas[i]), group.HasDark || _draws[i].HasDark);
        }
        if (_groups.Count < _drawCount)
            SortIndices();
    }

    /// <summary>Returns the index of a group that the draw can join, or -1. No draw in between may overlap it, or it would end up below.</summary>
    private int FindGroup(int draw)
    {
        if (!CanJoin(_draws[draw]))
            return -1;
        var groups = CollectionsMarshal.AsSpan(_groups);
        var left = Lookback;
        for (var i = groups.Length - 1; i >= 0 && left > 0; i--, left--)
        {
            ref readonly var first = ref _draws[groups[i].First];
            if (!CanJoin(first))
                return -1;
            if (_textures[first.FirstTexture] == _textures[_draws[draw].FirstTexture] && first.State == _draws[draw].State)
                return i;
            if (!groups[i].Area.Overlaps(_areas[draw]))
                continue;
            for (var member = groups[i].First; member >= 0; member = _nextInGroup[member])
            {
                if (left-- == 0 || _areas[member].Overlaps(_areas[draw]))
                    return -1;
            }
        }
        return -1;
    }

    /// <summary>Whether the draw may be reordered. Masks and what they clip may not, because the mask has to be drawn first.</summary>
    private static bool CanJoin(in Draw draw) => draw.TextureCount == 1 && draw.State.Stencil.IsOff;

    private void SortIndices()
    {
        var count = 0;
        for (var i = 0; i < _groups.Count; i++)
        {
            var (group, start) = (_groups[i], count);
            for (var member = group.First; member >= 0; member = _nextInGroup[member])
            {
                ref readonly var draw = ref _draws[member];
                new ReadOnlySpan<ushort>(_indices + draw.FirstIndex, draw.IndexCount)
                    .CopyTo(new Span<ushort>(_joinedIndices + count, draw.IndexCount));
                count += draw.IndexCount;
            }
            // The draws of later groups have higher indexes, so this overwrites none that is still needed.
            _draws[i] = _draws[group.First] with { FirstIndex = start, IndexCount = count - start, HasDark = group.HasDark };
        }
        _drawCount = _groups.Count;
        // Pointers can't be elements of a tuple.
        var unused = _indices;
        _indices = _joinedIndices;
        _joinedIndices = unused;
    }

    private Rect Measure(in Draw draw)
    {
        var (min, max) = (_vertices[draw.FirstVertex].Position, _vertices[draw.FirstVertex].Position);
        for (var i = draw.FirstVertex + 1; i < draw.EndVertex; i++)
        {
            var position = _vertices[i].Position;
            (min, max) = (Vector2.Min(min, position), Vector2.Max(max, position));
        }
        return Rect.FromMinMax(min, max);
    }

    private static Rect Around(in Rect a, in Rect b) => Rect.FromMinMax(Vector2.Min(a.Min, b.Min), Vector2.Max(a.Max, b.Max));

    /// <summary>Draws that are merged into one. They form a linked list through <see cref="_nextInGroup"/>.</summary>
    private readonly record struct DrawGroup(int First, int Last, Rect Area, bool HasDark);
}
