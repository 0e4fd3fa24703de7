using System.Numerics;
using Client.Hud.World;
using Engine;
using Engine.Graphics;
using Engine.Views;
using Game.Client.Vellum.GameViewEvents;
using Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects;
using Game.Common.Entities;
using Game.Common.Fight.Helpers;
using KrobleView.Animations;
using Screens.Events;

namespace KrobleView.MatchView.InteractiveObjects;

/// <summary>A view of something that receives krobles.</summary>
public interface ICollectorView : IEntity
{
    /// <summary>The node id of the entity, or -1 without one.</summary>
    int ModelNodeId { get; }

    Transform Transform { get; }
}

/// <summary>
/// Base class of views for objects that receive or contain krobles: a figure with lights on the floor. Most are pooled, and can be created
/// without an entity.
/// </summary>
public abstract partial class StationView<TView, TModel> : SkeltaView<TModel>, IPoolable<TView>
    where TView : StationView<TView, TModel>
    where TModel : class, IEntity
{
    // Gestures are played on top of the repeated animations.
    private const int GestureTrack = 2;

    private readonly object _appear = new();
    private SceneObject? _informer;
    private float? _remaining;

    /// <summary>The name of the graphics. Must be set before the view starts.</summary>
    [Authored(false)]
    public string GraphicsName { get; set; } = "";

    [Tracked, Authored(false)] public partial ModelPool<TView>? Pool { get; set; }

    [Authored(false)]
    public ViewLibrary Views { get; private set; } = null!;

    public override SortingLayer SortingLayer => SortingLayer.Main;

    public override string SkeltaResourceId => $"skeltas_collectors_{GraphicsName}_idle";

    protected virtual string BlinkSkeltaResourceId => $"skeltas_collectors_{GraphicsName}_blink";

    protected virtual SortingLayer LightsLayer => SortingLayer.Collectors;

    /// <summary>The first part of the names of the sounds.</summary>
    protected abstract string SoundName { get; }

    protected abstract Game.Common.Base.Vector2 ModelPosition { get; }

    /// <summary>Whether krobles are being transferred.</summary>
    protected abstract bool IsActive { get; }

    /// <summary>Whether the object was removed with the match, and so disappears without an animation.</summary>
    protected virtual bool IsForced => false;

    /// <summary>The id of the repeated sound while krobles are transferred.</summary>
    protected object ActiveSound { get; } = new();

    public int ModelNodeId => Model?.Node.Id ?? -1;

    /// <summary>Whether the view shows an entity that hasn't been removed.</summary>
    protected bool IsInGame { get; private set; }

    internal ViewFigure? Lights { get; private set; }

    protected SkeletonAnimationController BlinkController => Lights?.Controller ?? SkeletonAnimationController.None;

    public override void OnStart()
    {
        base.OnStart();
        Lights = new ViewFigure(this, SkeltaSkeletonManager, BlinkSkeltaResourceId, SkeltaScale);
        // Not attached to the view, which is drawn as a whole: the lights have to be below players who stand on them.
        Lights.Transform.SetParent(Transform.Parent, keepWorld: false);
        Lights.Transform.SceneObject.SetLayer(LightsLayer, -1);
    }

    public override void OnFinish()
    {
        if (IsInGame)
            EndSounds();
        base.OnFinish();
        Lights?.Dispose();
        Lights = null;
        if (_informer.IsAlive())
            _informer!.Destroy();
    }

    public virtual void OnReturningToGame()
    {
        (IsInGame, _remaining) = (true, null);
        Transform.Position = new Vector3(ModelPosition.ToVellum(), 0f);
        MoveAttachedObjects();
        SetVisible(true);
        AppearWithAnimation();
        UpdateActive();
    }

    public virtual void OnReturningToPool()
    {
        (IsInGame, _remaining) = (false, null);
        AnimationController.ClearAllAnimations();
        BlinkController.ClearAllAnimations();
        SetVisible(false);
    }

    protected virtual void AppearWithAnimation()
    {
        new GameViewEventInteractiveObjectLoop(SoundName + "/Appear", Transform.Position, _appear).Publish();
        Gesture("appear");
        Play(BlinkController, "appear");
    }

    /// <summary>Shows a widget over the object. By default, it is also drawn over players in front of the object.</summary>
    protected TWidget ShowOver<TWidget>(string name, SortingLayer layer = SortingLayer.PvPUI)
        where TWidget : Component
    {
        _informer = Views.ShowInWorld(name, Transform.Parent!, layer);
        _informer.SetActive(SceneObject.IsActiveSelf);
        MoveAttachedObjects();
        return _informer.GetComponentInChildren<TWidget>(includeInactive: true)!;
    }

    /// <param name="picture">The name of the sprite, the same as on the arrow that points to the object.</param>
    protected void MarkOnMap(string picture) =>
        ObjectMinimapWidget.Create<CollectorInformerMinimapWidget>(Transform).Initialize(SpriteLibrary.Find(picture));

    /// <summary>Called when krobles start or stop being transferred.</summary>
    protected virtual void UpdateActive()
    {
        if (!IsInGame)
            return;
        PublishActive(IsActive);
        var name = IsActive ? "active" : "passive";
        Show(name, name);
    }

    /// <summary>Repeats the animations of the figure and the lights. Without such an animation, the setup pose is shown.</summary>
    protected void Show(string main, string lights)
    {
        Switch(AnimationController, main);
        Switch(BlinkController, lights);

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

    /// <summary>Plays the animation for transferred krobles.</summary>
    protected void PlayTransfer()
    {
        if (IsInGame && !AnimationController.IsAnimationPlaying(GestureTrack, "appear"))
            AnimationController.PlayOnceIfNotPlaying("get", GestureTrack);
    }

    protected void Gesture(string name) => Play(AnimationController, name);

    /// <summary>Plays the last animation before the view disappears.</summary>
    /// <returns>The duration of the animation, in seconds.</returns>
    protected virtual float Disappear()
    {
        new GameViewEventInteractiveObjectSingle(SoundName + "/Disappear", Transform.Position).Publish();
        BlinkController.PlayOnce("disappear", GestureTrack, returnToSetupPose: false);
        return AnimationController.PlayOnce("disappear", GestureTrack, returnToSetupPose: false)?.Duration ?? 0f;
    }

    protected virtual void EndSounds()
    {
        PublishActive(isActive: false);
        new GameViewEventInteractiveObjectLoop(_appear).Publish();
    }

    protected override void OnModelDestroyed()
    {
        EndSounds();
        IsInGame = false;
        _remaining = Disappear();
        if (IsForced)
            this.ReturnToPoolOrDestroy();
    }

    protected override void Update()
    {
        if (_remaining is not { } remaining)
            return;
        _remaining = remaining - Time.DeltaTime;
        if (_remaining <= 0f)
            this.ReturnToPoolOrDestroy();
    }

    /// <summary>Moves lights and widget along, since some objects move.</summary>
    protected override void LateUpdate() => MoveAttachedObjects();

    private void SetVisible(bool isVisible)
    {
        SceneObject.SetActive(isVisible);
        Lights!.Transform.SceneObject.SetActive(isVisible);
        _informer?.SetActive(isVisible);
    }

    private void MoveAttachedObjects()
    {
        Lights!.Transform.Position = Transform.Position;
        if (_informer is not null)
            _informer.Transform.Position = Transform.Position;
    }

    private static void Play(SkeletonAnimationController figure, string name)
    {
        if (figure.HasAnimation(name))
            figure.PlayOnce(name, GestureTrack);
    }
}
