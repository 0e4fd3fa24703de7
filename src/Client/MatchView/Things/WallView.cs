/*
 * Draws a ring-shaped wall as an effect with a looping sound. A rule calls Show with the model's
 * position and radius, and Show replaces the effect when they change. Update watches the wall's
 * timer and removes the effect and the view shortly before it runs out, after which OnFinish stops
 * the loop.
 */
using System.Numerics;
using Engine;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects;
using Game.Common.Entities;
using KrobleView.MatchView.Effects;
using Screens.Events;

namespace KrobleView.MatchView.InteractiveObjects;

/// <summary>The view of a ring-shaped wall that exists for a limited time.</summary>
public sealed partial class WallView : View<Wall>
{
    private const string EffectId = "fxs_prefabs_battle_fxpeacepuddle";

    // The view disappears when the wall's timer has this many ticks left.
    private const int TicksLeft = 2;

    /// <summary>
    /// Ties the loop that Show starts to the event in OnFinish that stops it.
    /// </summary>
    private readonly object _loop = new();
    private SceneObject? _instance;
    private bool _isShutdownStarted;

    public override void OnStart() => Transform.LocalPosition = new Vector3(Model!.Position.ToVellum(), 0f);

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model == null ? null : new Place(view.Model.Position, view.Model.Radius)).BindToValue(Show);
    }

    public override void OnFinish()
    {
        new GameViewEventInteractiveObjectLoop(_loop).Publish();
        new GameViewEventInteractiveObjectSingle("Wall/Disappear", Transform.Position).Publish();
        base.OnFinish();
    }

    protected override void Update()
    {
        // At 3 ticks the wall stays, at 2 it goes. Without a model the comparison is false, so the
        // view shuts down too.
        if (_isShutdownStarted || Model?.TickTimer.Remained > TicksLeft)
            return;
        _isShutdownStarted = true;
        if (_instance is null)
            return;
        _instance.Destroy();
        _instance = null;
        this.DestroySelf();
    }

    private void Show(Place? wall)
    {
        if (wall is null)
            return;
        // The old effect has to go first, or two rings would be visible after a change.
        _instance?.Destroy();
        var position = new Vector3(wall.Position.ToVellum(), 0f);
        new GameViewEventInteractiveObjectLoop("Wall/Appear", position, _loop).Publish();
        var effect = new EffectPicture(Resources, EffectId, Transform);
        effect.Transform.Position = position;
        effect.PlayAcross(wall.Radius * 2f);
        _instance = effect.Transform.SceneObject;
    }

    /// <summary>
    /// As a record it compares by value, so two places with equal position and radius are equal
    /// even though the rule creates new objects.
    /// </summary>
    private sealed record Place(Game.Common.Base.Vector2 Position, float Radius);
}
