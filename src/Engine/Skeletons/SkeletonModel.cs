using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Engine.Graphics;
using Formats.Skeletons;

namespace Engine.Skeletons;

/// <summary>The data that all figures with the same drawing share.</summary>
public sealed class SkeletonModel
{
    private readonly Dictionary<string, ClipData> _clips = new(StringComparer.Ordinal);

    /// <param name="data">The drawing with its clips.</param>
    /// <param name="atlas">The positions of the pictures in the texture.</param>
    /// <param name="texture">The texture, which the caller has to dispose.</param>
    /// <param name="scale">The size of one unit of the drawing, in world units or hundreds of canvas units.</param>
    public SkeletonModel(SkeletonData data, AtlasData atlas, Texture texture, float scale)
    {
        Texture = texture;
        Scale = scale;
        Read(data, atlas);
    }

    public SkeletonData Data { get; private set; }

    /// <summary>The positions of the pictures in the texture.</summary>
    public AtlasData Atlas { get; private set; }

    public Texture Texture { get; }

    public float Scale { get; }

    public IReadOnlyCollection<string> ClipNames => _clips.Keys;

    /// <summary>The left, bottom, right and top edge of each piece in the texture.</summary>
    internal Vector4[] Places { get; private set; }

    public bool HasClip(string name) => _clips.ContainsKey(name);

    /// <summary>Replaces the data after the drawing was changed. Each figure with this model then needs a <see cref="Skeleton.Renew"/>.</summary>
    [MemberNotNull(nameof(Data), nameof(Atlas), nameof(Places))]
    internal void Read(SkeletonData data, AtlasData atlas)
    {
        (Data, Atlas) = (data, atlas);
        Places = new Vector4[data.Pieces.Length];
        var page = new Vector4(atlas.Width, atlas.Height, atlas.Width, atlas.Height);
        for (var i = 0; i < Places.Length; i++)
        {
            if (data.Pieces[i].Picture >= atlas.Pictures.Length)
                throw new InvalidDataException("The atlas lacks a picture of the figure.");
            var picture = atlas.Pictures[data.Pieces[i].Picture];
            Places[i] = new Vector4(picture.X, picture.Y, picture.X + picture.Width, picture.Y + picture.Height) / page;
        }
        _clips.Clear();
        foreach (var clip in data.Clips)
        {
            foreach (var name in clip.Names)
                _clips[name] = clip;
        }
    }

    internal ClipData FindClip(string name) =>
        _clips.GetValueOrDefault(name) ?? throw new ArgumentException($"The figure has no clip \"{name}\".", nameof(name));

    /// <summary>Returns the index of a bone. If several skins have a bone with this name, it is that of the current skin.</summary>
    internal int FindBone(string name, ReadOnlySpan<bool> areActive)
    {
        var index = -1;
        for (var i = 0; i < Data.Bones.Length; i++)
        {
            if (Data.Bones[i].Name != name)
                continue;
            if (areActive[i])
                return i;
            index = index < 0 ? i : index;
        }
        return index >= 0 ? index : throw new ArgumentException($"The figure has no bone \"{name}\".", nameof(name));
    }
}
