/*
 * Shows a pickup on the ground while its model is alive, and hands the flight to the taker over to
 * a separate pooled effect. The two bindings in Rules drive it: SetGone starts the fall and the
 * following of the model, or parks and deactivates the view, while FlyTo starts sound and effect.
 * Update then moves two things: Transform follows the model along the ground, and the local Y of
 * Graphics holds the height of the fall.
 */
using System.Numerics;
using Client.Hud.World;
using Engine;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Loot;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using KrobleView.MatchView.Helpers;
using Screens.Events;

namespace KrobleView.MatchView.InteractiveObjects;

/// <summary>The view of a pickup. It falls to the ground, and flies to the player who takes it.</summary>
public sealed partial class PickupView : SkeltaView<Pickup>, IPoolable<PickupView>
{
    /// <summary>
    /// With frames of 0.02 s the speed goes -2, -4, -6 and the height 0.96, 0.88, 0.76, reaching 0
    /// in the seventh frame.
    /// </summary>
    private const float FallHeight = 1f;
    private const float Acceleration = -100f;

    private static readonly Vector3 Parking = new(100f);

    private ViewForwardMoveHelper? _viewForwardMoveHelper;
    private float _currentSpeed;
    private FlagInformerMinimapWidget? _informerWidget;

    /// <summary>The definition with the graphics. Must be set before the view starts.</summary>
    [Authored(false)]
    public PickupDef PickupDef { get; set; } = null!;

    [Tracked, Authored(false)] public partial ArenaView? ArenaView { get; private set; }

    [Tracked, Authored(false)] public partial ModelPool<PickupView>? Pool { get; set; }

    public override string SkeltaResourceId => "skeltas_drops_" + PickupDef.GetIcon();

    public override SortingLayer SortingLayer => SortingLayer.Main;

    public override void OnStart()
    {
        base.OnStart();
        AnimationController.SwitchTo("idle");
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        // PickedBy is read only once the model is dead, so a live pickup yields null and FlyTo
        // does nothing.
        context.For(this).On(view => view.Model!.IsDead ? view.Model.PickedBy : null).BindToValue(FlyTo);
        context.For(this).On(view => view.Model == null || view.Model.IsDead).BindToValue(SetGone);
    }

    /// <summary>
    /// Needs Model to be set already, since position and visibility are read from it.
    /// </summary>
    public void OnReturningToGame()
    {
        Transform.Position = new Vector3(Model!.Position.ToVellum(), 0f);
        SceneObject.SetActive(!Model.IsDead);
        if (PickupDef.ResourceType != ArenaResourceType.Flag)
            return;
        new GameViewEventPlayerPickup(PickupDef.GetPickupSound() + "_spawn", Transform.Position).Publish();
        // Created once and kept, so a reused flag view doesn't get a second widget.
        _informerWidget ??= ObjectMinimapWidget.Create<FlagInformerMinimapWidget>(Transform);
    }

    public void OnReturningToPool() => SceneObject.SetActive(false);

    protected override void OnModelDestroyed() => this.ReturnToPoolOrDestroy();

    protected override void Update()
    {
        _viewForwardMoveHelper?.Update();
        SkeletonAnimation!.IsEnabled = Renderer!.IsVisible;
        // The height doubles as the state: at 0 the fall is over until StartFalling raises it
        // again.
        var height = Graphics!.LocalPosition.Y;
        if (height <= 0f)
            return;
        _currentSpeed += Acceleration * Time.DeltaTime;
        Graphics.LocalPosition = new Vector3(0f, Math.Max(0f, height + _currentSpeed * Time.DeltaTime), 0f);
    }

    private void FlyTo(Actor? picker)
    {
        // A pickup pulled by a magnet gets neither the sound nor the effect, and so does one whose
        // picker has no view.
        if (picker is null || Model!.IsPulledByMagnet || this.FindViewOf(picker) is not { } view)
            return;
        new GameViewEventPlayerPickup(PickupDef.GetPickupSound(), view.Transform.Position).Publish();
        var id = SkeltaResourceId;
        ArenaView?.PickupEffectPool?.GetOrCreate(
            effect => effect.ResourceId == id,
            effect =>
            {
                (effect.ResourceId, effect.Target) = (id, view.Transform);
                // Taken from the model, because SetGone may already have moved Transform to
                // Parking.
                effect.Transform.Position = new Vector3(Model!.Position.ToVellum(), 0f);
            });
    }

    private void SetGone(bool isGone)
    {
        if (isGone)
        {
            Transform.Position = Parking;
        }
        else
        {
            // Made anew each time, as the helper is bound to the current model and a pooled view
            // may get another.
            _viewForwardMoveHelper = new ViewForwardMoveHelper(Follow, Transform, Model!, smoothMovement: true);
            _viewForwardMoveHelper.SetStart(Model!.Position.ToVellum());
            StartFalling();
        }
        SceneObject.SetActive(!isGone);
    }

    private void StartFalling()
    {
        Graphics!.LocalPosition = new Vector3(0f, FallHeight, 0f);
        // Without this reset, a reused view would start with the speed left from its last fall.
        _currentSpeed = 0f;
    }

    private void Follow(ViewForwardMoveHelper helper) =>
        (helper.ViewPosition, helper.ViewVelocity) = (Model!.Position.ToVellum(), Model.Velocity.ToVellum());
}
