using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level.Activatable;

[ProtoRecord]
public partial class ActivatableObjectViewConfig
{
    public ActivatableObjectViewSkeltaConfig[]? Skeltas;

    /// <summary>The look of each state, in the order of the object's states.</summary>
    public ActivatableObjectViewStateConfig[] States;

    public ActivatableObjectViewStateConfig? DeathState;

    /// <summary>Returns the same hash for views with the same skeletons, which can be reused for each other.</summary>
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

    /// <summary>Whether the object is invisible in this state.</summary>
    public bool IsHidden;

    /// <summary>The event that is published at the object's position when the state begins.</summary>
    public string? GameViewEvent;
}

/// <summary>A part of the view for the activator with the same key. An activator that isn't a compound uses the only part.</summary>
[ProtoRecord]
public partial class ActivatableObjectSubViewConfig
{
    public string? ActivatorKey;

    /// <summary>The name of a template in the view files.</summary>
    public string? ResourceId;
}
