using Engine.Graphics;
using Engine.Skeletons;

namespace Engine.Effects;

/// <summary>
/// A few pictures that move for a moment, such as a hit, or stay until they are stopped, such as a puddle. It begins when its object
/// becomes active.
/// </summary>
/// <example><code>
/// var hit = resources.Get&lt;SceneObject&gt;("fxs_prefabs_battle_peaimpact").Instantiate(position);
/// var effect = hit.GetComponent&lt;Effect&gt;();
/// effect.IsOthers = true;                  // rims in the colour of the others
/// effect.Play();                           // once more
/// </code></example>
public sealed class Effect : Component
{
    /// <summary>What its text says, once.</summary>
    public const string PlayClip = "play";

    /// <summary>What goes on all the time.</summary>
    public const string LoopClip = "loop";

    /// <summary>How it fades when it is stopped. Effects that end by themselves have none.</summary>
    public const string EndClip = "end";

    private SkeletonAnimation? _animation;
    private bool _isOthers;
    private float _remaining;

    /// <summary>Its pictures and their movements.</summary>
    public SkeletonModel? Model { get; set; }

    /// <summary>In seconds. Lasting effects take so long to begin.</summary>
    public float Duration => Model?.FindClip(PlayClip).Length ?? 0f;

    /// <summary>Stays until it is stopped.</summary>
    public bool IsLasting => Model?.HasClip(EndClip) ?? false;

    /// <summary>Whether there is anything to see.</summary>
    public bool IsPlaying => _remaining > 0f;

    /// <summary>Shows rims in the colour of the others instead of one's own.</summary>
    public bool IsOthers
    {
        get => _isOthers;
        set
        {
            _isOthers = value;
            Dress();
        }
    }

    public Color Color { get; set; } = Color.White;

    /// <summary>From its beginning.</summary>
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

    /// <summary>Lets a lasting effect fade; others play out.</summary>
    public void Stop()
    {
        if (!float.IsPositiveInfinity(_remaining) || _animation?.Skeleton is not { } skeleton)
            return;
        _remaining = skeleton.Set(2, EndClip, isLoop: false).Duration;
    }

    /// <summary>Takes it away at once.</summary>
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
        Dress();
    }

    protected internal override void OnEnable() => Play();

    protected internal override void Update()
    {
        if (_animation is null || _remaining <= 0f)
            return;
        _animation.Color = Color;
        _remaining -= Time.DeltaTime;
        // What can't be seen needs no pose.
        if (_remaining <= 0f)
            Clear();
    }

    private void Dress()
    {
        if (Model is { Data.Skins.Length: > 1 })
            _animation?.Skeleton?.SetSkin(Model.Data.Skins[_isOthers ? 1 : 0]);
    }
}
