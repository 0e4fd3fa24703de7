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

        public string AnimationName;
        public Vector2 Position;
        public float Scale = DEFAULT_SCALE;
        public int SortingOrder = DEFAULT_SORTING_ORDER;
        public string IdleAnimationName = DEFAULT_IDLE_ANIMATION;
        public string? SkinName;

        public bool IsCustomScale => Mathf.Abs(Scale - DEFAULT_SCALE) > 0.001f;

        public bool IsCustomSortingOrder => SortingOrder != DEFAULT_SORTING_ORDER;
    }

    [ProtoRecord]
    public partial class UIMapAnimationSettings
    {
        public string AnimationName;
        public float Scale;
        public string? SkinName;

        public string ResourceId => "skeltas_ui_" + AnimationName;
    }
}
