namespace Screens.Skeletons;

/// <summary>Describes the figure to create.</summary>
public interface ISkeltaSkeletonDescriptor
{
    /// <summary>Figures with equal keys share their data.</summary>
    string Key { get; }

    string ResourceId { get; }

    /// <summary>Whether the figure is on a canvas instead of in the world.</summary>
    bool IsForUI { get; }
}

[Flags]
public enum SkeltaSkeletonType
{
    None = 0,
    Front = 1,
    Back = 2,
    FrontAndBack = Front | Back,
}

/// <summary>A slot and the picture to show in it.</summary>
public readonly record struct SlotAttachmentPair(string SlotName, string AttachmentName);

/// <summary>Describes the figure of a player, which has a front and a back.</summary>
public sealed class PlayerSkeltaSkeletonDescriptor : ISkeltaSkeletonDescriptor
{
    public PlayerSkeltaSkeletonDescriptor(
        float requestTime,
        bool isForUIs,
        SkeltaSkeletonType skeltaSkeletonType,
        string skinName,
        string resourceId,
        IReadOnlyList<string> excludedSlotNames,
        IReadOnlyList<SlotAttachmentPair> changeableFrontAttachments,
        IReadOnlyList<SlotAttachmentPair> changeableBackAttachments,
        IReadOnlyList<string> enableFrontAttachmentNames,
        IReadOnlyList<string> enableBackAttachmentNames)
    {
        RequestTime = requestTime;
        IsForUI = isForUIs;
        SkeltaSkeletonType = skeltaSkeletonType;
        SkinName = skinName;
        ResourceId = resourceId;
        ExcludedSlotNames = excludedSlotNames;
        ChangeableFrontAttachments = changeableFrontAttachments;
        ChangeableBackAttachments = changeableBackAttachments;
        EnableFrontAttachmentNames = enableFrontAttachmentNames;
        EnableBackAttachmentNames = enableBackAttachmentNames;
        var (front, back) = (Join(changeableFrontAttachments), Join(changeableBackAttachments));
        Key = $"{isForUIs}_{skeltaSkeletonType}_{resourceId}_{string.Join('_', excludedSlotNames)}_{front}_{back}";

        static string Join(IEnumerable<SlotAttachmentPair> pairs) =>
            string.Join('_', pairs.Select(static pair => $"{pair.AttachmentName}_{pair.SlotName}"));
    }

    /// <summary>The time of the request, in seconds since the program started.</summary>
    public float RequestTime { get; }

    public bool IsForUI { get; }

    public SkeltaSkeletonType SkeltaSkeletonType { get; }

    public string SkinName { get; }

    public string ResourceId { get; }

    /// <summary>Slots that are never shown.</summary>
    public IReadOnlyList<string> ExcludedSlotNames { get; }

    public IReadOnlyList<SlotAttachmentPair> ChangeableFrontAttachments { get; }

    public IReadOnlyList<SlotAttachmentPair> ChangeableBackAttachments { get; }

    public IReadOnlyList<string> EnableFrontAttachmentNames { get; }

    public IReadOnlyList<string> EnableBackAttachmentNames { get; }

    public bool NeedCaching => true;

    public string Key { get; }
}

/// <summary>Describes a figure with only one side.</summary>
public sealed class StaticSkeltaSkeletonDescriptor(string resourceId, bool isForUIs, float scale, bool fitInRect)
    : ISkeltaSkeletonDescriptor
{
    public string ResourceId { get; } = resourceId;

    public bool IsForUI { get; } = isForUIs;

    /// <summary>World units per unit of the drawing. On a canvas, 0.01 shows the drawing in its original size.</summary>
    public float Scale { get; } = scale;

    /// <summary>Whether a figure on a canvas is scaled to fit its parent rectangle.</summary>
    public bool FitInRect { get; } = fitInRect;

    public string Key { get; } = $"{resourceId}_{isForUIs}_{scale}_{fitInRect}";

    public static StaticSkeltaSkeletonDescriptor FromResourceId(string? resourceId, bool isForUIs, float scale, bool fitInRect) =>
        new(resourceId?.ToLowerInvariant() ?? "", isForUIs, scale, fitInRect);
}
