using System.Runtime.CompilerServices;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>
/// The materials with which masks use the stencil buffer. Each nesting depth has its own bit: a mask sets it where its graphic is visible,
/// its content is drawn where the bits of all surrounding masks are set, and afterwards the bit is cleared.
/// </summary>
internal static class MaskMaterials
{
    public const int MaxDepth = 8;

    private static readonly Material[] Writers = Make(static depth => Create(depth, isWriting: true));
    private static readonly Material[] Cleaners = Make(static depth => Create(depth, isWriting: false));

    // Cached because most graphics use the default material.
    private static readonly Material[] CutDefaultMaterials = Make(static depth => Cut(new Material(Material.Default), depth + 1));

    // Indexed by the bits that they clear. Cached because graphics are drawn in every frame.
    private static readonly Material?[] MarkCleaners = new Material?[256];

    // Cached because the few materials of skeletons are drawn in every frame.
    private static readonly ConditionalWeakTable<Material, Dictionary<StencilState, Material>> CutMaterials = [];

    /// <param name="depth">The number of masks around the one to draw.</param>
    public static Material Writer(int depth) => Writers[depth];

    /// <inheritdoc cref="Writer"/>
    public static Material Cleaner(int depth) => Cleaners[depth];

    /// <summary>Returns a variant of a material that is drawn only inside the masks.</summary>
    /// <param name="material">The material of the graphic.</param>
    /// <param name="depth">The number of masks that cut the graphic.</param>
    public static Material Inside(Material material, int depth) =>
        material == Material.Default ? CutDefaultMaterials[Math.Min(depth, MaxDepth) - 1] : Cut(new Material(material), depth);

    /// <summary>Returns a variant of a material that is cut by the same masks as another one.</summary>
    public static Material Like(Material material, Material other)
    {
        if (other.Stencil == material.Stencil)
            return material;
        var variants = CutMaterials.GetOrCreateValue(material);
        if (variants.TryGetValue(other.Stencil, out var cut))
            return cut;
        cut = new Material(material);
        cut.TakeStencil(other);
        variants.Add(other.Stencil, cut);
        return cut;
    }

    /// <summary>Returns a material that clears the stencil bits that a graphic's own material has written.</summary>
    public static Material CleanerOf(StencilState state)
    {
        var bits = state.Reference & state.WriteMask;
        if (MarkCleaners[bits] is { } existing)
            return existing;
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
        var (around, ownBit) = ((1 << depth) - 1, 1 << depth);
        // A nested mask sets its bit only where the bits of the masks around it are set.
        Set(
            material,
            isWriting && depth > 0 ? StencilCompare.Equal : StencilCompare.Always,
            isWriting ? StencilOperation.Replace : StencilOperation.Zero,
            around | ownBit,
            readMask: around,
            writeMask: ownBit);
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
