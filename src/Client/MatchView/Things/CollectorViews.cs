using Client.Hud.Messages;
using Client.Hud.World;
using Engine;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models.Level;
using Game.Common.Entities;
using Game.Common.Fight.Actors.InteractiveObjects;
using KrobleView.Services;
using Screens.Events;
using Screens.Widgets.Tweens;

namespace KrobleView.MatchView.InteractiveObjects;

/// <summary>The view of a collector, a tube that takes krobles until it is full.</summary>
public sealed partial class CollectorView : StationView<CollectorView, Collector>, ICollectorView, ICover
{
    // Players who deliver krobles come so close that they would otherwise be drawn behind the collector.
    private const float DeliveryMargin = 0.35f;

    private CollectorInformerWidget _informer = null!;

    protected override string SoundName => "Collector";

    protected override Game.Common.Base.Vector2 ModelPosition => Model!.Position;

    protected override bool IsActive => Model is { IsCollecting: true };

    protected override bool IsForced => Model is { ForceDestroy: true };

    public override void OnStart()
    {
        base.OnStart();
        SceneObject.SetLayer(SortingLayer, InLayerOrder).SortingRise = DeliveryMargin;
        MarkOnMap("minimap_tube");
        _informer = ShowOver<CollectorInformerWidget>("CollectorInformer");
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.Progress).BindToValue(room => _informer.FillAmount = room);
        context.For(this).On(view => view.Model != null && view.Model.IsCollecting).BindToValue(_ => UpdateActive());
        context.For(this).On(view => view.Model!.CollectedCount).BindToValue(_ => PlayTransfer());
    }
}

/// <summary>The view of a hot spot, which both teams fill. Its lamps show which of them have finished.</summary>
public sealed partial class HotSpotCollectorView : StationView<HotSpotCollectorView, HotSpotCollector>, ICollectorView
{
    // In units. More than the distance from the middle to the feet of players who stand at the upper edge.
    private const float StandingDepth = 2.5f;

    private HotSpotCollectorTeamScore? _myTeamScore;
    private HotSpotCollectorTeamScore? _enemyTeamScore;

    [Authored(false)]
    public IPlayerTeamInfoService PlayerTeamInfoService { get; private set; } = null!;

    protected override string SoundName => "HotSpotCollector";

    protected override Game.Common.Base.Vector2 ModelPosition => Model!.Position;

    protected override bool IsActive => Model is { IsCollecting: true };

    private HotSpotCollectorInfo Info => InteractiveObjectSettings.HotSpotCollectors!.First(info => info.Id == Model!.CollectorInfoId);

    /// <summary>Shows the hot spot at once. There are few, and they last for the whole match, so they aren't pooled.</summary>
    public override void OnStart()
    {
        GraphicsName = Info.GraphicsName;
        base.OnStart();
        // Players stand on the hot spot and must be drawn in front of it.
        SceneObject.SetLayer(SortingLayer, InLayerOrder).SortingRise = StandingDepth;
        MarkOnMap("minimap_spot");
        OnReturningToGame();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        // Below the figures: many players stand at the lower edge, where the bars are.
        var informer = ShowOver<HotSpotCollectorInformerWidget>("HotSpotCollectorInformer", SortingLayer.Collectors);
        context.For<HotSpotCollectorTeamScore>().On(score => score.CurrentScore).BindToValueFrom((score, _) =>
        {
            if (score.CollectorId != Model?.Node.Id)
                return;
            var isMine = PlayerTeamInfoService.IsCurrentPlayerTeam(score.TeamId);
            if (isMine)
                _myTeamScore = score;
            else
                _enemyTeamScore = score;
            informer.SetProgress(score.IsDone ? 1f : (float)score.CurrentScore / Math.Max(1, score.MaxScore), isMine);
            if (!score.IsDone)
                return;
            (isMine ? GameEventMainHUDMessage.CoopHotSpot_MyTeamScore() : GameEventMainHUDMessage.CoopHotSpot_EnemyTeamScore()).Publish();
            ShowState();
        });
        context.For(this).On(view => view.Model != null && view.Model.IsCollecting).BindToValue(_ => UpdateActive());
    }

    protected override void UpdateActive()
    {
        if (!IsInGame)
            return;
        PublishActive(IsActive);
        ShowState();
        if (IsActive)
            PlayTransfer();
    }

    private void ShowState()
    {
        var (main, lamps) = (IsActive, _myTeamScore is { IsDone: true }, _enemyTeamScore is { IsDone: true }) switch
        {
            (true, _, _) => ("active", "active"),
            (_, true, true) => ("block", "passive_BR"),
            (_, true, _) => ("passive", "passive_R"),
            (_, _, true) => ("passive", "passive_B"),
            _ => ("passive", "passive"),
        };
        if (main == "block")
            Gesture("to_block");
        Show(main, lamps);
    }
}

/// <summary>The view of a grave, which contains the krobles that a player has left behind.</summary>
public sealed partial class GraveView : StationView<GraveView, Grave>
{
    // The number of a grave's skin is its id minus this one.
    private const int GraveIdOffset = 5000;

    private GraveInformerWidget _informer = null!;

    [Authored(false)]
    public ITweenManager TweenManager { get; private set; } = null!;

    /// <summary>The id of the definition with the graphics. Must be set before the view starts.</summary>
    [Authored(false)]
    public int Id { get; set; }

    public override string SkeltaResourceId => "skeltas_graves_graveup";

    protected override string BlinkSkeltaResourceId => "skeltas_graves_gravedown";

    protected override SortingLayer LightsLayer => SortingLayer.Main;

    protected override string SoundName => "Grave";

    protected override Game.Common.Base.Vector2 ModelPosition => Model!.Position;

    protected override bool IsActive => Model is { IsTransferring: true };

    protected override bool IsForced => Model is { ForceDestroy: true };

    public override void OnStart()
    {
        base.OnStart();
        var number = Resources.IsInitialPackLocation(RoomIdentity.LocationId) ? 1 : Id - GraveIdOffset;
        SkeletonAnimation!.SetSkin($"grave_{number}");
        _informer = ShowOver<GraveInformerWidget>("GraveInformer");
        _informer.Initialize(TweenManager);
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.ResourceAmount).BindToValue(count =>
        {
            _informer.CurrentKrobleCount = count;
            PlayTransfer();
        });
        context.For(this).On(view => view.Model != null && view.Model.IsTransferring).BindToValue(_ => UpdateActive());
    }

    protected override void PublishActive(bool isActive) => (isActive
        ? new GameViewEventGraveActive(Transform.Position, ActiveSound, IsStart: true, IsKeyOff: false, Parameters: null)
        : new GameViewEventGraveActive(ActiveSound)).Publish();
}
