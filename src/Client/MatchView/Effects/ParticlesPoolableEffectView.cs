using System.Numerics;
using Engine;
using Game.Common.Entities;
using KrobleView.MatchView.Bullets;
using Screens.Pools;
using Timer = Game.Common.Fight.Timer;

namespace KrobleView.MatchView.Effects;

/// <summary>What is asked of an effect. Its owner fills it anew for each one.</summary>
public sealed class ParticlesPoolableEffectDescription
{
    /// <summary>What it moves with; nothing for one that stays in the arena.</summary>
    public Transform? ParentObject { get; set; }

    /// <summary>In the parent, or in the arena.</summary>
    public Vector2 EffectPosition { get; set; }

    /// <summary>Whoever asked for it ends it.</summary>
    public bool IsWillBeOwned { get; set; }

    public float EffectScale { get; set; } = 1f;

    public string EffectResourceId { get; set; } = "";
}

/// <summary>One effect that is used again and again: a muzzle, a hit, a state of a player.</summary>
public sealed partial class ParticlesPoolableEffectView
    : View, IPoolableViewWithModel<ParticlesPoolableEffectDescription>, IManagedPoolableView<ParticlesPoolableEffectView>
{
    private EffectPicture? _picture;
    private Transform? _parent;

    [Tracked, Authored(false)] public partial Signal<ParticlesPoolableEffectView> OnViewLiveTimeEnd { get; set; }

    /// <summary>Of those that end by themselves.</summary>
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

    /// <summary>Makes it look like an effect, for the rest of its life.</summary>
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

    /// <summary>Ends an effect that its owner has hung on something.</summary>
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
