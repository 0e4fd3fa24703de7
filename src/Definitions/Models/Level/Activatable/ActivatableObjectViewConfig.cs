using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level.Activatable;

[ProtoRecord]
public partial class ActivatableObjectViewConfig
{
    /// <summary>The figures of the object. All of them play the same animations.</summary>
    public ActivatableObjectViewSkeltaConfig[]? Skeltas;

    /// <summary>The look of each state, in the order of the object's states.</summary>
    public ActivatableObjectViewStateConfig[] States;

    /// <summary>Not used.</summary>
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
    /// <summary>"skeltas_activatables_flagbox" is the drawing figures/activatables/flagbox.svg.</summary>
    public string? ResourceId;

    /// <summary>Needed. "Main" draws the figure among players and obstacles, "Traps" below them.</summary>
    public string? SortingLayer;

    /// <summary>Figures with a higher number cover others on the same layer.</summary>
    public int InLayerOrder;

    /// <summary>One of the figure's looks; without it, the first.</summary>
    public string? Skin;

    /// <summary>FlipX mirrors the figure.</summary>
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
    /// <summary>Clips of the figures, played one after another. The last one repeats. Without any, those of the previous state continue.</summary>
    public string[]? Animations;

    /// <summary>Whether the last animation is also played only once.</summary>
    public bool PlayAnimationOnce;

    /// <summary>What shows the state of the activators, such as a health bar. Only a Compound can have several.</summary>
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
