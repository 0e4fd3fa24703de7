using System.Numerics;
using Client.Hud.World;
using Engine;
using Engine.Graphics;
using Engine.Views;
using Game.Client.Vellum.GameViewEvents;
using Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects;
using Game.Common.Entities;
using KrobleView.Animations;
using Screens.Events;

namespace KrobleView.MatchView.InteractiveObjects;

/// <summary>Something that krobles go into or come out of: a figure, and lights on the floor that work with it.</summary>
public abstract partial class StationView<TModel> : SkeltaView<TModel>
    where TModel : class, IEntity
{
    // Gestures lie over what goes on all the time.
    private const int GestureTrack = 2;

    private readonly object _appear = new();
    private float? _remaining;

    public override SortingLayer SortingLayer => SortingLayer.Main;

    [Authored(false)]
    public ViewLibrary Views { get; private set; } = null!;

    protected abstract string LightsResourceId { get; }

    protected virtual SortingLayer LightsLayer => SortingLayer.Collectors;

    /// <summary>Its sounds are named after it.</summary>
    protected abstract string SoundName { get; }

    protected abstract Game.Common.Base.Vector2 ModelPosition { get; }

    /// <summary>It goes with the match, and has no time for gestures.</summary>
    protected virtual bool IsForced => false;

    /// <summary>Names the sound of its work.</summary>
    protected object ActiveSound { get; } = new();

    protected bool IsLeaving => _remaining is not null;

    internal ViewFigure? Lights { get; private set; }

    protected SkeletonAnimationController LightsController => Lights?.Controller ?? SkeletonAnimationController.None;

    public override void OnStart()
    {
        base.OnStart();
        Place(ModelPosition);
        Lights = new ViewFigure(this, SkeltaSkeletonManager, LightsResourceId, SkeltaScale);
        Lights.Transform.SceneObject.SetLayer(LightsLayer, -1);
        Appear();
    }

    public override void OnFinish()
    {
        if (!IsLeaving)
            EndSounds();
        base.OnFinish();
        Lights?.Dispose();
        Lights = null;
    }

    protected virtual void Appear()
    {
        new GameViewEventInteractiveObjectLoop(SoundName + "/Appear", Transform.Position, _appear).Publish();
        Gesture("appear");
        Play(LightsController, "appear");
    }

    /// <summary>Shows over it what its view file says.</summary>
    protected TWidget ShowOver<TWidget>(string name)
        where TWidget : Component => Views.ShowInWorld(name, Transform, SortingLayer.PvPUI).GetComponentInChildren<TWidget>(includeInactive: true)!;

    protected void MarkOnMap() =>
        ObjectMinimapWidget.Create<CollectorInformerMinimapWidget>(Transform).Initialize(SpriteLibrary.Find("collector"));

    protected void Place(Game.Common.Base.Vector2 position) => Transform.Position = new Vector3(position.ToVellum(), 0f);

    protected void SetActive(bool isActive)
    {
        if (IsLeaving)
            return;
        PublishActive(isActive);
        var name = isActive ? "active" : "passive";
        Show(name, name);
    }

    /// <summary>What goes on until something else does. Some rest as they are drawn.</summary>
    protected void Show(string main, string lights)
    {
        Switch(AnimationController, main);
        Switch(LightsController, lights);

        static void Switch(SkeletonAnimationController figure, string name)
        {
            if (figure.HasAnimation(name))
                figure.SwitchTo(name);
            else
                figure.StopAnimationOnTrack(0);
        }
    }

    protected virtual void PublishActive(bool isActive) => (isActive
        ? new GameViewEventCollectorActive(Transform.Position, ActiveSound, IsStart: true, IsKeyOff: false, Parameters: null)
        : new GameViewEventCollectorActive(ActiveSound)).Publish();

    /// <summary>Krobles have come or gone.</summary>
    protected void Get()
    {
        if (!IsLeaving && !AnimationController.IsAnimationPlaying(GestureTrack, "appear"))
            AnimationController.PlayOnceIfNotPlaying("get", GestureTrack);
    }

    protected void Gesture(string name) => Play(AnimationController, name);

    /// <summary>It goes with a last gesture.</summary>
    protected virtual void Leave()
    {
        if (IsLeaving)
            return;
        EndSounds();
        new GameViewEventInteractiveObjectSingle(SoundName + "/Disappear", Transform.Position).Publish();
        LightsController.PlayOnce("disappear", GestureTrack, returnToSetupPose: false);
        LeaveAfter(AnimationController.PlayOnce("disappear", GestureTrack, returnToSetupPose: false)?.Duration ?? 0f);
    }

    protected void LeaveAfter(float seconds)
    {
        _remaining = seconds;
        if (IsForced)
            this.DestroySelf();
    }

    protected virtual void EndSounds()
    {
        PublishActive(isActive: false);
        new GameViewEventInteractiveObjectLoop(_appear).Publish();
    }

    protected override void OnModelDestroyed() => Leave();

    protected override void Update()
    {
        if (_remaining is not { } remaining)
            return;
        _remaining = remaining - Time.DeltaTime;
        if (_remaining <= 0f)
            this.DestroySelf();
    }

    private static void Play(SkeletonAnimationController figure, string name)
    {
        if (figure.HasAnimation(name))
            figure.PlayOnce(name, GestureTrack);
    }
}
