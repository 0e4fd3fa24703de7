using System.Numerics;
using Engine;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Actors;

namespace KrobleView.MatchView.Effects;

/// <summary>An effect of its own, which fades when the one it belongs to dies.</summary>
public partial class ParticlesEffectView : View
{
    /// <summary>Whose death ends it.</summary>
    [Tracked, Authored(false)] public partial Actor? Model { get; set; }

    [Tracked, Authored(false)] public partial NamedTimers NamedTimers { get; private set; }

    [Authored(false)]
    public string EffectResourceId { get; set; } = "";

    public Transform? EffectTransform => Picture?.Transform;

    /// <summary>How many milliseconds it takes to fade.</summary>
    [Authored(false)]
    public int DestroyTimer { get; set; }

    private protected EffectPicture? Picture { get; private set; }

    public override void OnStart()
    {
        base.OnStart();
        Picture = new EffectPicture(Resources, EffectResourceId, MakeFrame());
        Play();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model != null && view.Model.IsDead).BindToValue(isDead =>
        {
            if (isDead)
                DelayedDestroy();
        });
    }

    public void GunEffectDirection(Vector2 direction)
    {
        if (EffectTransform is { } effect)
            effect.LocalRotation = direction.DirectionToRotation();
    }

    public virtual void SetParent(Transform parent) => Transform.SetParent(parent, keepWorld: false);

    public virtual void SetPosition(Vector3 position)
    {
        if (EffectTransform is { } effect)
            effect.LocalPosition = position;
    }

    public virtual void SetScale(Vector3 scale)
    {
        if (EffectTransform is { } effect)
            effect.LocalScale = scale;
    }

    /// <summary>Lets it fade, and ends it then.</summary>
    public void DelayedDestroy()
    {
        if (DestroyTimer < 1)
        {
            this.DestroySelf();
            return;
        }
        NamedTimers.Start(EffectResourceId);
        Picture?.Stop();
    }

    /// <summary>Begins anew.</summary>
    protected virtual void Play() => Picture!.Play(1f, SortingLayer.VfxAlphaBlend);

    /// <summary>What the effect hangs on.</summary>
    protected virtual Transform MakeFrame() => Transform;

    protected override void Update()
    {
        // When a match is taken apart, they may go first.
        if (NamedTimers?.IsFinished(EffectResourceId, DestroyTimer) == true)
            this.DestroySelf();
    }
}
