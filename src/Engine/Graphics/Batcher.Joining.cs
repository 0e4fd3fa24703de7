using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Graphics;

/// <content>
/// Interfaces change the texture with every icon and word. Where each texture needs a draw of its own, parts that don't touch each other
/// are drawn in another order, so that those which look alike go together: all faces of a list, then all names.
/// </content>
public sealed unsafe partial class Batcher
{
    /// <summary>So many others are looked at for each part: longer searches would cost more than they save.</summary>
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

    /// <summary>One that looks like the draw, with nothing in between that lies below it.</summary>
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

    /// <summary>Masks are drawn before what they cut, even where they leave nothing of it.</summary>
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
            // All draws of the piles that follow stand further back.
            _draws[i] = _draws[pile.First] with { FirstIndex = start, IndexCount = count - start, HasDark = pile.HasDark };
        }
        _drawCount = _piles.Count;
        // Pointers fit into no tuple.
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

    /// <summary>Draws that go together, each leading to the next.</summary>
    private readonly record struct Pile(int First, int Last, Rect Area, bool HasDark);
}
