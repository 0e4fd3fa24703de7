using System.Numerics;
using Client.Hud.World;
using Engine;
using Engine.Graphics;
using Engine.Views;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Common.Definitions.Models.Level;
using Game.Common.Entities;
using Game.Common.Fight.Actors.InteractiveObjects;
using KrobleView.Animations;
using KrobleView.Services;
using Screens.Widgets.Tweens;

namespace KrobleView.MatchView.InteractiveObjects;

/// <summary>Something that krobles go into or come out of: a figure, and lights that work with it.</summary>
public abstract partial class StationView<TModel> : SkeltaView<TModel>
    where TModel : class, IEntity
{
    private const float LeavingSeconds = 1f;

    private ViewFigure? _lights;
    private bool _isLeaving;

    public override SortingLayer SortingLayer => SortingLayer.Main;

    [Authored(false)]
    public ViewLibrary Views { get; private set; } = null!;

    /// <summary>None for things without lights.</summary>
    protected abstract string? LightsResourceId { get; }

    protected SkeletonAnimationController Lights => _lights?.Controller ?? SkeletonAnimationController.None;

    public override void OnStart()
    {
        base.OnStart();
        if (LightsResourceId is { } lights)
            _lights = new ViewFigure(this, SkeltaSkeletonManager, lights, SkeltaScale);
        PlayOnBoth("appear");
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _lights?.Dispose();
        _lights = null;
    }

    /// <summary>Shows over it what its view file says.</summary>
    protected TWidget ShowOver<TWidget>(string name)
        where TWidget : Component => Views.ShowInWorld(name, Transform, SortingLayer.PvPUI).GetComponentInChildren<TWidget>(includeInactive: true)!;

    protected void MarkOnMap() =>
        ObjectMinimapWidget.Create<CollectorInformerMinimapWidget>(Transform).Initialize(SpriteLibrary.Find("collector"));

    protected void Place(Game.Common.Base.Vector2 position) => Transform.Position = new Vector3(position.ToVellum(), 0f);

    protected void SetActive(bool isActive)
    {
        foreach (var figure in (ReadOnlySpan<SkeletonAnimationController>)[AnimationController, Lights])
        {
            if (figure.HasAnimation(isActive ? "active" : "passive"))
                figure.SwitchTo(isActive ? "active" : "passive");
        }
    }

    /// <summary>It goes with a last gesture.</summary>
    protected void Leave()
    {
        if (_isLeaving || !SceneObject.IsActive)
            return;
        _isLeaving = true;
        PlayOnBoth("disappear");
        StartRoutine(End());

        IEnumerator<Wait> End()
        {
            yield return Wait.Seconds(LeavingSeconds);
            this.DestroySelf();
        }
    }

    protected void PlayOnBoth(string name)
    {
        foreach (var figure in (ReadOnlySpan<SkeletonAnimationController>)[AnimationController, Lights])
        {
            if (figure.HasAnimation(name))
                figure.PlayOnce(name, 2, returnToSetupPose: name != "disappear");
        }
    }

    protected override void OnModelDestroyed() => Leave();
}

/// <summary>A tube that swallows krobles until it is full.</summary>
public sealed partial class CollectorView : StationView<Collector>
{
    public override string SkeltaResourceId => $"skeltas_collectors_{Model!.CollectorInfo.GraphicsName}_idle";

    protected override string LightsResourceId => $"skeltas_collectors_{Model!.CollectorInfo.GraphicsName}_blink";

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        MarkOnMap();
        var informer = ShowOver<CollectorInformerWidget>("CollectorInformer");
        context.For(this).On(view => view.Model!.Progress).BindToValue(room => informer.FillAmount = room);
        context.For(this).On(view => view.Model!.Position).BindToValue(Place);
        context.For(this).On(view => view.Model!.IsCollecting).BindToValue(SetActive);
        context.For(this).On(view => view.Model != null && view.Model.IsDead).BindToValue(isDead =>
        {
            if (isDead)
                Leave();
        });
    }
}

/// <summary>A place that both teams fill.</summary>
public sealed partial class HotSpotCollectorView : StationView<HotSpotCollector>
{
    public override string SkeltaResourceId => $"skeltas_collectors_{Info.GraphicsName}_idle";

    protected override string LightsResourceId => $"skeltas_collectors_{Info.GraphicsName}_blink";

    [Authored(false)]
    public IPlayerTeamInfoService Teams { get; private set; } = null!;

    private HotSpotCollectorInfo Info => InteractiveObjectSettings.HotSpotCollectors!.First(info => info.Id == Model!.CollectorInfoId);

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        MarkOnMap();
        var informer = ShowOver<HotSpotCollectorInformerWidget>("HotSpotCollectorInformer");
        context.For<HotSpotCollectorTeamScore>().On(score => score.CurrentScore).BindToValueFrom((score, _) =>
        {
            if (score.CollectorId == Model?.Node.Id)
                informer.SetProgress((float)score.CurrentScore / Math.Max(1, score.MaxScore), Teams.IsCurrentPlayerTeam(score.TeamId));
        });
        context.For(this).On(view => view.Model!.Position).BindToValue(Place);
        context.For(this).On(view => view.Model!.IsCollecting).BindToValue(SetActive);
    }
}

/// <summary>What somebody has left behind.</summary>
public sealed partial class GraveView : StationView<Grave>
{
    private GraveInformerWidget _informer = null!;

    [Authored(false)]
    public ITweenManager TweenManager { get; private set; } = null!;

    public override string SkeltaResourceId => "skeltas_graves_graveup";

    protected override string LightsResourceId => "skeltas_graves_gravedown";

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        _informer = ShowOver<GraveInformerWidget>("GraveInformer");
        _informer.Initialize(TweenManager);
        context.For(this).On(view => view.Model!.ResourceAmount).BindToValue(count => _informer.CurrentKrobleCount = count);
        context.For(this).On(view => view.Model!.Position).BindToValue(Place);
        context.For(this).On(view => view.Model!.IsTransferring).BindToValue(SetActive);
        context.For(this).On(view => view.Model != null && view.Model.IsDead).BindToValue(isDead =>
        {
            if (isDead)
                Leave();
        });
    }
}

/// <summary>A llama that follows whoever leads it.</summary>
public sealed partial class PulledCollectorView : StationView<PulledCollector>
{
    private LamaInformerWidget _informer = null!;
    private bool _isLeft;

    public override string SkeltaResourceId => $"skeltas_collectors_{Model!.Info.GraphicsName}_idle";

    protected override string LightsResourceId => $"skeltas_collectors_{Model!.Info.BlinkName ?? Model.Info.GraphicsName}_blink";

    public override void OnStart()
    {
        base.OnStart();
        MarkOnMap();
        _informer = ShowOver<LamaInformerWidget>("LamaInformer");
    }

    protected override void Update()
    {
        if (Model is not { } llama)
            return;
        if (!llama.IsCollecting || llama.MovementSpeed == 1)
            _informer.SwitchToNormal();
        else if (llama.MovementSpeed < 1)
            _informer.SwitchToQuestion();
        else
            _informer.SwitchToFast();
        var target = llama.Position.ToVellum();
        var way = target - Transform.Position2d();
        Transform.Position = new Vector3(Vector2.Lerp(Transform.Position2d(), target, way.Length() > 2f ? 1f : Math.Min(1f, Time.DeltaTime * 8f)), 0f);
        AnimationController.SwitchTo(llama.MovementSpeed switch { 0 => llama.IsCollecting ? "idleActive" : "idle", 1 => "move1", _ => "move2" });
        Lights.SwitchTo(llama.IsCollecting ? "active" : "passive");
        if (Math.Abs(way.X) > 0.02f)
            _isLeft = way.X < 0f;
        AnimationController.SetFlip(_isLeft);
    }
}

/// <summary>A toy train that rolls while somebody stands by it.</summary>
public sealed partial class PushedCollectorView : StationView<PushedCollector>
{
    private GraveInformerWidget _informer = null!;

    [Authored(false)]
    public ITweenManager TweenManager { get; private set; } = null!;

    public override string SkeltaResourceId => $"skeltas_collectors_{Model!.Info.GraphicsName}_idle";

    protected override string LightsResourceId => $"skeltas_collectors_{Model!.Info.GraphicsName}_blink";

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        MarkOnMap();
        _informer = ShowOver<GraveInformerWidget>("GraveInformer");
        _informer.Initialize(TweenManager);
        context.For(this).On(view => view.Model!.CollectedCount).BindToValue(count => _informer.CurrentKrobleCount = count);
        context.For(this).On(view => view.Model!.IsCollecting).BindToValue(SetActive);
    }

    protected override void Update()
    {
        if (Model is { } train)
            Transform.Position = new Vector3(Vector2.Lerp(Transform.Position2d(), train.Position.ToVellum(), Math.Min(1f, Time.DeltaTime * 8f)), 0f);
    }
}
