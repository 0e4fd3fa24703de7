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

    private readonly List<Pile> _piles = [];
    private ushort* _joinedIndices = (ushort*)NativeMemory.Alloc(MaxIndices, sizeof(ushort));
    private int[] _nextInPile = new int[64];
    private Rect[] _areas = new Rect[64];

    private void JoinDraws()
    {
        if (_areas.Length < _drawCount)
            (_areas, _nextInPile) = (new Rect[_draws.Length], new int[_draws.Length]);
        _piles.Clear();
        for (var i = 0; i < _drawCount; i++)
        {
            _areas[i] = Measure(_draws[i]);
            _nextInPile[i] = -1;
            var index = FindPile(i);
            if (index < 0)
            {
                _piles.Add(new Pile(i, i, _areas[i], _draws[i].HasDark));
                continue;
            }
            ref var pile = ref CollectionsMarshal.AsSpan(_piles)[index];
            _nextInPile[pile.Last] = i;
            pile = new Pile(pile.First, i, Around(pile.Area, _areas[i]), pile.HasDark || _draws[i].HasDark);
        }
        if (_piles.Count < _drawCount)
            SortIndices();
    }

    /// <summary>Returns the index of a pile that the draw can join, or -1. No draw in between may overlap it, or it would end up below.</summary>
    private int FindPile(int draw)
    {
        if (!CanJoin(_draws[draw]))
            return -1;
        var piles = CollectionsMarshal.AsSpan(_piles);
        var left = Lookback;
        for (var i = piles.Length - 1; i >= 0 && left > 0; i--, left--)
        {
            ref readonly var first = ref _draws[piles[i].First];
            if (!CanJoin(first))
                return -1;
            if (_textures[first.FirstTexture] == _textures[_draws[draw].FirstTexture] && first.State == _draws[draw].State)
                return i;
            if (!piles[i].Area.Overlaps(_areas[draw]))
                continue;
            for (var member = piles[i].First; member >= 0; member = _nextInPile[member])
            {
                if (left-- == 0 || _areas[member].Overlaps(_areas[draw]))
                    return -1;
            }
        }
        return -1;
    }

    /// <summary>Whether the draw may be reordered. Masks may not: they have to be drawn before the content that they clip.</summary>
    private static bool CanJoin(in Draw draw) => draw.TextureCount == 1 && draw.State.Stencil.IsOff;

    private void SortIndices()
    {
        var count = 0;
        for (var i = 0; i < _piles.Count; i++)
        {
            var (pile, start) = (_piles[i], count);
            for (var member = pile.First; member >= 0; member = _nextInPile[member])
            {
                ref readonly var draw = ref _draws[member];
                new ReadOnlySpan<ushort>(_indices + draw.FirstIndex, draw.IndexCount)
                    .CopyTo(new Span<ushort>(_joinedIndices + count, draw.IndexCount));
                count += draw.IndexCount;
            }
            // The draws of later piles have higher indexes, so this overwrites none that is still needed.
            _draws[i] = _draws[pile.First] with { FirstIndex = start, IndexCount = count - start, HasDark = pile.HasDark };
        }
        _drawCount = _piles.Count;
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

    /// <summary>Draws that are merged into one. They form a linked list through <see cref="_nextInPile"/>.</summary>
    private readonly record struct Pile(int First, int Last, Rect Area, bool HasDark);
}
