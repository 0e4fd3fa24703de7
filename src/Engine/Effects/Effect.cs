using Engine.Graphics;
using Engine.Skeletons;

namespace Engine.Effects;

/// <summary>
/// An animated effect. It ends by itself, such as a hit, or lasts until it is stopped, such as a puddle. It starts when its object becomes
/// active.
/// </summary>
/// <example><code>
/// var hit = resources.Get&lt;SceneObject&gt;("fxs_prefabs_battle_peaimpact").Instantiate(position);
/// var effect = hit.GetComponent&lt;Effect&gt;();
/// effect.IsOthers = true;                  // rims in the colour of other players' effects
/// effect.Play();                           // start again
/// </code></example>
public sealed class Effect : Component
{
    /// <summary>The clip that is played once, at the start.</summary>
    public const string PlayClip = "play";

    /// <summary>The clip that repeats as long as the effect is visible.</summary>
    public const string LoopClip = "loop";

    /// <summary>The clip that fades out a lasting effect. Effects that end by themselves have none.</summary>
    public const string EndClip = "end";

    private SkeletonAnimation? _animation;
    private bool _isOthers;
    private float _remaining;

    /// <summary>The pictures and clips of the effect.</summary>
    public SkeletonModel? Model { get; set; }

    /// <summary>The duration in seconds. For lasting effects, that of their start.</summary>
    public float Duration => Model?.FindClip(PlayClip).Length ?? 0f;

    /// <summary>Whether the effect lasts until it is stopped.</summary>
    public bool IsLasting => Model?.HasClip(EndClip) ?? false;

    /// <summary>Whether the effect is visible.</summary>
    public bool IsPlaying => _remaining > 0f;

    /// <summary>Whether the effect belongs to others: its rims have another colour, and parts that warn of danger are visible.</summary>
    public bool IsOthers
    {
        get => _isOthers;
        set
        {
            _isOthers = value;
            SelectSkin();
        }
    }

    public Color Color { get; set; } = Color.White;

    /// <summary>Starts the effect from the beginning.</summary>
    public void Play()
    {
        if (_animation?.Skeleton is not { } skeleton || Model is null)
            return;
        skeleton.ClearAll();
        skeleton.Set(0, PlayClip, isLoop: false);
        if (Model.HasClip(LoopClip))
            skeleton.Set(1, LoopClip, isLoop: true);
        _remaining = IsLasting ? float.PositiveInfinity : Duration;
        _animation.Enabled = true;
        _animation.Begin();
    }

    /// <summary>Fades out a lasting effect. Other effects play to their end.</summary>
    public void Stop()
    {
        if (!float.IsPositiveInfinity(_remaining) || _animation?.Skeleton is not { } skeleton)
            return;
        _remaining = skeleton.Set(2, EndClip, isLoop: false).Duration;
    }

    /// <summary>Hides the effect at once.</summary>
    public void Clear()
    {
        _remaining = 0f;
        if (_animation is not null)
            _animation.Enabled = false;
    }

    protected internal override void Awake()
    {
        _animation = SceneObject.GetComponent<SkeletonAnimation>();
        if (_animation is null || Model is null)
            return;
        _animation.Skeleton = new Skeleton(Model);
        SelectSkin();
    }

    protected internal override void OnEnable() => Play();

    protected internal override void Update()
    {
        if (_animation is null || _remaining <= 0f)
            return;
        _animation.Color = Color;
        _remaining -= Time.DeltaTime;
        // Disable the animation, so that no poses are computed for an invisible effect.
        if (_remaining <= 0f)
            Clear();
    }

    private void SelectSkin()
    {
        if (Model is { Data.Skins.Length: > 1 })
            _animation?.Skeleton?.SetSkin(Model.Data.Skins[_isOthers ? 1 : 0]);
    }
}
