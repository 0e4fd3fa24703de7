using System.Numerics;
using Engine;
using Game.Common.Entities;
using KrobleView.MatchView.Bullets;
using Screens.Pools;
using Timer = Game.Common.Fight.Timer;

namespace KrobleView.MatchView.Effects;

/// <summary>The parameters of an effect. One instance is reused for all effects.</summary>
public sealed class ParticlesPoolableEffectDescription
{
    /// <summary>The object to attach the effect to, or null if it stays in place.</summary>
    public Transform? ParentObject { get; set; }

    /// <summary>The position relative to the parent, or in the arena if there is none.</summary>
    public Vector2 EffectPosition { get; set; }

    /// <summary>Whether the caller ends the effect; it ends by itself if not.</summary>
    public bool IsWillBeOwned { get; set; }

    public float EffectScale { get; set; } = 1f;

    public string EffectResourceId { get; set; } = "";
}

/// <summary>A pooled view for effects, such as a muzzle flash, a hit or a player's status effect.</summary>
public sealed partial class ParticlesPoolableEffectView
    : View, IPoolableViewWithModel<ParticlesPoolableEffectDescription>, IManagedPoolableView<ParticlesPoolableEffectView>
{
    private EffectPicture? _picture;
    private Transform? _parent;

    [Tracked, Authored(false)] public partial Signal<ParticlesPoolableEffectView> OnViewLiveTimeEnd { get; set; }

    /// <summary>The duration of an effect that ends by itself.</summary>
    [Tracked, Authored(false)] public partial Timer DurationTimer { get; private set; }

    [Authored(false)]
    public bool IsNeedActivate { get; set; }

    [Authored(false)]
    public string ViewResourceId { get; private set; } = "";

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.DurationTimer.IsFinished).BindToValue(isFinished =>
        {
            if (!isFinished)
                return;
            LiveTimeEnd();
            OnViewLiveTimeEnd.Call(this);
        });
    }

    /// <summary>Creates the graphics, which stay the same each time the view is reused.</summary>
    public void Prepare(string resourceId)
    {
        if (_picture is not null)
            return;
        (ViewResourceId, Graphics) = (resourceId, Transform);
        _picture = new EffectPicture(Resources, resourceId, Transform);
        SceneObject.SetActive(false);
    }

    public void SetModel(ParticlesPoolableEffectDescription model)
    {
        ArgumentNullException.ThrowIfNull(model);
        Prepare(model.EffectResourceId);
        _parent = model.ParentObject;
        if (_parent is not null)
            Transform.SetParent(_parent, keepWorld: false);
        Transform.LocalPosition = new Vector3(model.EffectPosition, 0f);
        if (!model.IsWillBeOwned)
            DurationTimer.Start(TimeSpan.FromSeconds(_picture!.Duration));
        SceneObject.SetActive(true);
        _picture!.Play(model.EffectScale, SortingLayer.VfxAlphaBlend);
    }

    /// <summary>Ends the effect if it is still attached to this parent.</summary>
    public void DeattachFromParentAndStop(Transform? parent)
    {
        if (parent == _parent)
            LiveTimeEnd();
    }

    public void LiveTimeEnd()
    {
        SceneObject.SetActive(false);
        DurationTimer.Stop();
        if (_parent is not null)
            Transform.SetParent(ViewManager.GameRoot, keepWorld: false);
        _parent = null;
        (Transform.LocalScale, Transform.LocalRotation) = (Vector3.One, Quaternion.Identity);
    }

    public void Dispose()
    {
    }
}
