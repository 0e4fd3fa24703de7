using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

/// <summary>The skeletal animations of an arena.</summary>
[ProtoRecord]
public partial class MapAnimationsDef
{
    /// <summary>Static location id.</summary>
    public int Id;

    /// <summary>Ambient animations that loop by themselves.</summary>
    public List<SkeltaMapAnimationSettings>? EnvironmentAnimations;

    /// <summary>Animations that a scripted match plays and hides by their names.</summary>
    public List<SkeltaMapAnimationSettings>? InteractiveAnimations;

    /// <summary>Fingers and hints of a scripted match.</summary>
    public List<UIMapAnimationSettings>? UIAnimations;

    [ProtoRecord]
    public partial class SkeltaMapAnimationSettings
    {
        public const float DEFAULT_SCALE = 1f;
        public const int DEFAULT_SORTING_ORDER = 0;
        public const string DEFAULT_IDLE_ANIMATION = "idle";

        /// <summary>A drawing in figures/environment, or in figures/interactive for InteractiveAnimations.</summary>
        public string AnimationName;

        public Vector2 Position;
        public float Scale = DEFAULT_SCALE;

        /// <summary>Above 2, the figure covers everyone. Below 0, everyone covers it.</summary>
        public int SortingOrder = DEFAULT_SORTING_ORDER;

        /// <summary>The clip that EnvironmentAnimations repeat. Not used for InteractiveAnimations.</summary>
        public string IdleAnimationName = DEFAULT_IDLE_ANIMATION;

        /// <summary>One of the figure's looks; without it, the first.</summary>
        public string? SkinName;

        public bool IsCustomScale => Mathf.Abs(Scale - DEFAULT_SCALE) > 0.001f;

        public bool IsCustomSortingOrder => SortingOrder != DEFAULT_SORTING_ORDER;
    }

    [ProtoRecord]
    public partial class UIMapAnimationSettings
    {
        /// <summary>A drawing in figures/ui.</summary>
        public string AnimationName;

        /// <summary>The size on the screen, usually 0.01.</summary>
        public float Scale;

        /// <summary>Not used.</summary>
        public string? SkinName;

        public string ResourceId => "skeltas_ui_" + AnimationName;
    }
}
