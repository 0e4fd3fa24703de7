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

/// <summary>Takes krobles, which are seen to fly there.</summary>
public interface ICollectorView : IEntity
{
    /// <summary>-1 while it shows nothing.</summary>
    int ModelNodeId { get; }

    Transform Transform { get; }
}

/// <summary>
/// Something that krobles go into or come out of: a figure, and lights on the floor that work with it. It is built once, without an entity,
/// and then serves one after the other.
/// </summary>
public abstract partial class StationView<TView, TModel> : SkeltaView<TModel>, IPoolable<TView>
    where TView : StationView<TView, TModel>
    where TModel : class, IEntity
{
    // Gestures lie over what goes on all the time.
    private const int GestureTrack = 2;

    private readonly object _appear = new();
    private SceneObject? _informer;
    private float? _remaining;

    /// <summary>What it looks like, for good.</summary>
    [Authored(false)]
    public string GraphicsName { get; set; } = "";

    [Tracked, Authored(false)] public partial ModelPool<TView>? Pool { get; set; }

    [Authored(false)]
    public ViewLibrary Views { get; private set; } = null!;

    public override SortingLayer SortingLayer => SortingLayer.Main;

    public override string SkeltaResourceId => $"skeltas_collectors_{GraphicsName}_idle";

    protected virtual string BlinkSkeltaResourceId => $"skeltas_collectors_{GraphicsName}_blink";

    protected virtual SortingLayer LightsLayer => SortingLayer.Collectors;

    /// <summary>Its sounds are named after it.</summary>
    protected abstract string SoundName { get; }

    protected abstract Game.Common.Base.Vector2 ModelPosition { get; }

    /// <summary>Krobles are on their way.</summary>
    protected abstract bool IsActive { get; }

    /// <summary>It goes with the match, and has no time for gestures.</summary>
    protected virtual bool IsForced => false;

    /// <summary>Names the sound of its work.</summary>
    protected object ActiveSound { get; } = new();

    public int ModelNodeId => Model?.Node.Id ?? -1;

    /// <summary>From its first gesture to its last.</summary>
    protected bool IsInGame { get; private set; }

    internal ViewFigure? Lights { get; private set; }

    protected SkeletonAnimationController BlinkController => Lights?.Controller ?? SkeletonAnimationController.None;

    public override void OnStart()
    {
        base.OnStart();
        Lights = new ViewFigure(this, SkeltaSkeletonManager, BlinkSkeltaResourceId, SkeltaScale);
        // Beside it: what hangs on the view is drawn together with the figure, and the lights are to lie below whoever stands on them.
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
        PlaceWhatIsBeside();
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

    /// <summary>Shows over it what its view file says; usually also over everybody who stands before it.</summary>
    protected TWidget ShowOver<TWidget>(string name, SortingLayer layer = SortingLayer.PvPUI)
        where TWidget : Component
    {
        _informer = Views.ShowInWorld(name, Transform.Parent!, layer);
        _informer.SetActive(SceneObject.IsActiveSelf);
        PlaceWhatIsBeside();
        return _informer.GetComponentInChildren<TWidget>(includeInactive: true)!;
    }

    /// <param name="picture">The same as on the arrow that leads to it.</param>
    protected void MarkOnMap(string picture) =>
        ObjectMinimapWidget.Create<CollectorInformerMinimapWidget>(Transform).Initialize(SpriteLibrary.Find(picture));

    /// <summary>Krobles have begun to come or go, or no longer do.</summary>
    protected virtual void UpdateActive()
    {
        if (!IsInGame)
            return;
        PublishActive(IsActive);
        var name = IsActive ? "active" : "passive";
        Show(name, name);
    }

    /// <summary>What goes on until something else does. Some rest as they are drawn.</summary>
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

    /// <summary>Krobles have come or gone.</summary>
    protected void Get()
    {
        if (IsInGame && !AnimationController.IsAnimationPlaying(GestureTrack, "appear"))
            AnimationController.PlayOnceIfNotPlaying("get", GestureTrack);
    }

    protected void Gesture(string name) => Play(AnimationController, name);

    /// <summary>It goes with a last gesture.</summary>
    /// <returns>How long that takes, in seconds.</returns>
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

    /// <summary>Some of them drive.</summary>
    protected override void LateUpdate() => PlaceWhatIsBeside();

    private void SetVisible(bool isVisible)
    {
        SceneObject.SetActive(isVisible);
        Lights!.Transform.SceneObject.SetActive(isVisible);
        _informer?.SetActive(isVisible);
    }

    private void PlaceWhatIsBeside()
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
