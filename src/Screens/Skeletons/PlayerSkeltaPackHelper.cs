using System.Globalization;
using Engine.Graphics;
using Engine.Skeletons;
using Formats.Skeletons;

namespace Screens.Skeletons;

/// <summary>A skeleton that was reduced to one skin, with its own texture and material.</summary>
public sealed record SkinRepackResult(Material Material, Texture2D Texture, SkeletonModel RepackedSkin);

/// <summary>Reduces a skeleton to what one skin shows.</summary>
public static class PlayerSkeltaPackHelper
{
    private const string RepackedName = "repacked";
    private const int MaxTextureSize = 4096;
    private const int Padding = 2;

    /// <param name="skeletonDataAsset">The complete skeleton.</param>
    /// <param name="skin">The skin to keep; null or empty for the default one.</param>
    /// <param name="materialName">The name of the new texture and material.</param>
    /// <param name="excludedSlotNames">Bones whose pictures are left out, like those of their children. Only for bones that all skins share.</param>
    /// <param name="changeableAttachments">Pictures to keep in any case, because code attaches them later.</param>
    public static SkinRepackResult RepackSkin(
        SkeletonModel skeletonDataAsset,
        string? skin,
        string? materialName,
        IReadOnlyCollection<string> excludedSlotNames,
        IReadOnlyCollection<SlotAttachmentPair> changeableAttachments)
    {
        var data = skeletonDataAsset.Data;
        var skinIndex = string.IsNullOrEmpty(skin) || skin == SkeletonData.DefaultSkin ? 0 : Array.IndexOf(data.Skins, skin);
        if (skinIndex < 0)
            throw new ArgumentException($"The figure has no skin \"{skin}\".", nameof(skin));
        var areKept = new bool[data.Bones.Length];
        for (var i = 0; i < areKept.Length; i++)
        {
            var bone = data.Bones[i];
            var isShared = bone.Skins == BoneData.AllSkins;
            areKept[i] = isShared
                ? !excludedSlotNames.Contains(bone.Name) && (bone.Parent < 0 || areKept[bone.Parent])
                : (bone.Skins >> skinIndex & 1) != 0;
        }
        var changeable = changeableAttachments
            .Where(static pair => !string.IsNullOrEmpty(pair.AttachmentName)).Select(pair => FindPiece(data, pair)).ToHashSet();
        PieceData[] pieces = [.. data.Pieces.Where((piece, i) => areKept[piece.Bone] || changeable.Contains(i))];

        int[] pictures = [.. pieces.Select(static piece => piece.Picture).Distinct()];
        var (texture, atlas) = Repack(skeletonDataAsset, pictures, materialName ?? RepackedName);
        var repacked = data with
        {
            Skins = [RepackedName],
            // Animations refer to bones by their index, so all bones stay.
            Bones = [.. data.Bones.Select(bone => bone with { Skins = (bone.Skins >> skinIndex & 1) != 0 ? BoneData.AllSkins : 0u })],
            Pieces = [.. pieces.Select(piece => piece with { Picture = Array.IndexOf(pictures, piece.Picture) })],
        };
        return new SkinRepackResult(
            new Material(Material.Default) { Name = texture.Name, MainTexture = texture },
            texture,
            new SkeletonModel(repacked, atlas, texture, skeletonDataAsset.Scale));
    }

    private static int FindPiece(SkeletonData data, SlotAttachmentPair pair)
    {
        var slot = Array.FindIndex(data.Bones, bone => bone.Name == pair.SlotName);
        var index = Array.FindIndex(data.Pieces, piece => piece.Bone == slot && piece.Name == pair.AttachmentName);
        return index >= 0
            ? index
            : throw new InvalidOperationException(string.Format(
                CultureInfo.InvariantCulture, "Cannot find attachment {0} for slot {1} ({2})", pair.AttachmentName, pair.SlotName, slot));
    }

    private static (Texture2D Texture, AtlasData Atlas) Repack(SkeletonModel model, int[] pictures, string name)
    {
        AtlasRect[] old = [.. pictures.Select(picture => model.Atlas.Pictures[picture])];
        var (width, height) = RectPacker.Arrange([.. old.Select(static rect => (rect.Width, rect.Height))], Padding, MaxTextureSize, out var places)
            ?? throw new InvalidOperationException($"The pictures don't fit into a page of {MaxTextureSize} x {MaxTextureSize}");
        var (source, target) = (model.Texture.ReadPixels(), new Color32[width * height]);
        for (var i = 0; i < old.Length; i++)
        {
            for (var y = 0; y < old[i].Height; y++)
                source.AsSpan((old[i].Y + y) * model.Texture.Width + old[i].X, old[i].Width).CopyTo(target.AsSpan((places[i].Y + y) * width + places[i].X));
        }
        return (
            Texture2D.FromPremultiplied(width, height, target, hasMipmaps: false, name),
            new AtlasData(width, height, [.. old.Zip(places, static (rect, position) => rect with { X = position.X, Y = position.Y })]));
    }
}
