using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level.Activatable;

[ProtoRecord]
public partial class ActivatableObjectViewConfig
{
    public ActivatableObjectViewSkeltaConfig[]? Skeltas;

    /// <summary>The look of each state, in the order of the object's states.</summary>
    public ActivatableObjectViewStateConfig[] States;

    public ActivatableObjectViewStateConfig? DeathState;

    /// <summary>Equal for views that are built of the same skeletons, so that one can serve in place of the other.</summary>
    public int GetSkeltasHashCode()
    {
        var hash = new HashCode();
        foreach (var skelta in Skeltas ?? [])
        {
            if (!string.IsNullOrEmpty(skelta.ResourceId))
                hash.Add((skelta.ResourceId, skelta.SortingLayer, skelta.InLayerOrder, skelta.Skin, skelta.SettingsFlags));
        }
        return hash.ToHashCode();
    }
}

[ProtoRecord]
public partial class ActivatableObjectViewSkeltaConfig
{
    public string? ResourceId;
    public string? SortingLayer;
    public int InLayerOrder;
    public string? Skin;
    public ActivatableSkeltaSpecialViewSettingFlags SettingsFlags;
}

[Flags]
public enum ActivatableSkeltaSpecialViewSettingFlags
{
    None = 0,
    FlipX = 1,
}

[ProtoRecord]
public partial class ActivatableObjectViewStateConfig
{
    public string[]? Animations;
    public bool PlayAnimationOnce;
    public List<ActivatableObjectSubViewConfig>? SubViews;

    /// <summary>The state shows nothing new.</summary>
    public bool IsHidden;

    /// <summary>Published at the object's position when the state begins.</summary>
    public string? GameViewEvent;
}

/// <summary>Shown for the activator of the same key; an activator that is not a compound takes the only one there is.</summary>
[ProtoRecord]
public partial class ActivatableObjectSubViewConfig
{
    public string? ActivatorKey;

    /// <summary>A template of the interface's view files.</summary>
    public string? ResourceId;
}
