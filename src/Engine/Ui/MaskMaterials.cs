using System.Runtime.CompilerServices;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>
/// How masks use the stencil buffer: each depth of nesting has a bit of its own. A mask sets its bit where it is seen itself, what it
/// cuts is drawn where the bits of all masks around it are set, and afterwards the bit is cleared.
/// </summary>
internal static class MaskMaterials
{
    public const int MaxDepth = 8;

    private static readonly Material[] Writers = Make(static depth => Create(depth, isWriting: true));
    private static readonly Material[] Cleaners = Make(static depth => Create(depth, isWriting: false));

    // Most graphics have no material of their own.
    private static readonly Material[] Insides = Make(static depth => Cut(new Material(Material.Default), depth + 1));

    // By the bits that they clear. Graphics are drawn in every frame.
    private static readonly Material?[] MarkCleaners = new Material?[256];

    // Figures share a few, and are drawn in every frame.
    private static readonly ConditionalWeakTable<Material, Dictionary<StencilState, Material>> Likes = [];

    /// <param name="depth">How many masks there are around it.</param>
    public static Material Writer(int depth) => Writers[depth];

    /// <inheritdoc cref="Writer"/>
    public static Material Cleaner(int depth) => Cleaners[depth];

    /// <summary>A copy of a material that is drawn only inside the masks.</summary>
    /// <param name="material">Of the graphic.</param>
    /// <param name="depth">How many masks cut it.</param>
    public static Material Inside(Material material, int depth) =>
        material == Material.Default ? Insides[Math.Min(depth, MaxDepth) - 1] : Cut(new Material(material), depth);

    /// <summary>A material that is cut by the same masks as another one.</summary>
    public static Material Like(Material material, Material other)
    {
        if (other.Stencil == material.Stencil)
            return material;
        var known = Likes.GetOrCreateValue(material);
        if (known.TryGetValue(other.Stencil, out var cut))
            return cut;
        cut = new Material(material);
        cut.TakeStencil(other);
        known.Add(other.Stencil, cut);
        return cut;
    }

    /// <summary>Clears the marks that a graphic with a material of its own has left.</summary>
    public static Material CleanerOf(StencilState state)
    {
        var bits = state.Reference & state.WriteMask;
        if (MarkCleaners[bits] is { } known)
            return known;
        var material = new Material(Shader.Standard);
        Set(material, StencilCompare.Always, StencilOperation.Zero, 0, readMask: 255, writeMask: bits);
        material.SetInt("_ColorMask", 0);
        return MarkCleaners[bits] = material;
    }

    private static Material[] Make(Func<int, Material> create) => [.. Enumerable.Range(0, MaxDepth).Select(create)];

    private static Material Cut(Material material, int depth)
    {
        var bits = (1 << depth) - 1;
        Set(material, StencilCompare.Equal, StencilOperation.Keep, bits, readMask: bits, writeMask: 0);
        return material;
    }

    private static Material Create(int depth, bool isWriting)
    {
        var material = new Material(Shader.Mask);
        var (around, own) = ((1 << depth) - 1, 1 << depth);
        // Inside the masks around it, that is where their bits are set.
        Set(
            material,
            isWriting && depth > 0 ? StencilCompare.Equal : StencilCompare.Always,
            isWriting ? StencilOperation.Replace : StencilOperation.Zero,
            around | own,
            readMask: around,
            writeMask: own);
        material.SetInt("_ColorMask", 0);
        return material;
    }

    private static void Set(
        Material material, StencilCompare compare, StencilOperation operation, int reference, int readMask, int writeMask)
    {
        material.SetInt("_StencilComp", (int)compare);
        material.SetInt("_StencilOp", (int)operation);
        material.SetInt("_Stencil", reference);
        material.SetInt("_StencilReadMask", readMask);
        material.SetInt("_StencilWriteMask", writeMask);
    }
}
