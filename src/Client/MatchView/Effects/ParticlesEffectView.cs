using System.Numerics;
using Engine;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Actors;

namespace KrobleView.MatchView.Effects;

/// <summary>An effect that fades out when its actor dies.</summary>
public partial class ParticlesEffectView : View
{
    /// <summary>The actor whose death ends the effect.</summary>
    [Tracked, Authored(false)] public partial Actor? Model { get; set; }

    [Tracked, Authored(false)] public partial NamedTimers NamedTimers { get; private set; }

    [Authored(false)]
    public string EffectResourceId { get; set; } = "";

    public Transform? EffectTransform => Picture?.Transform;

    /// <summary>The duration of the fade-out, in milliseconds.</summary>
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

    /// <summary>Fades out the effect, and then destroys the view.</summary>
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

    /// <summary>Plays the effect from its beginning.</summary>
    protected virtual void Play() => Picture!.Play(1f, SortingLayer.VfxAlphaBlend);

    /// <summary>Returns the transform to attach the effect to.</summary>
    protected virtual Transform MakeFrame() => Transform;

    protected override void Update()
    {
        // At the end of a match, the timers may be destroyed before this view.
        if (NamedTimers?.IsFinished(EffectResourceId, DestroyTimer) == true)
            this.DestroySelf();
    }
}
