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

/// <summary>A tube that swallows krobles until it is full.</summary>
public sealed partial class CollectorView : StationView<Collector>
{
    public override string SkeltaResourceId => $"skeltas_collectors_{Model!.CollectorInfo.GraphicsName}_idle";

    protected override string LightsResourceId => $"skeltas_collectors_{Model!.CollectorInfo.GraphicsName}_blink";

    protected override string SoundName => "Collector";

    protected override Game.Common.Base.Vector2 ModelPosition => Model!.Position;

    protected override bool IsForced => Model is { ForceDestroy: true };

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        MarkOnMap();
        var informer = ShowOver<CollectorInformerWidget>("CollectorInformer");
        context.For(this).On(view => view.Model!.Progress).BindToValue(room => informer.FillAmount = room);
        context.For(this).On(view => view.Model!.Position).BindToValue(Place);
        context.For(this).On(view => view.Model != null && view.Model.IsCollecting).BindToValue(SetActive);
        context.For(this).On(view => view.Model!.CollectedCount).BindToValue(_ => Get());
        context.For(this).On(view => view.Model != null && view.Model.IsDead).BindToValue(isDead =>
        {
            if (isDead)
                Leave();
        });
    }
}

/// <summary>A place that both teams fill. Its lamps say who has had enough.</summary>
public sealed partial class HotSpotCollectorView : StationView<HotSpotCollector>
{
    private HotSpotCollectorTeamScore? _myTeamScore;
    private HotSpotCollectorTeamScore? _enemyTeamScore;

    [Authored(false)]
    public IPlayerTeamInfoService Teams { get; private set; } = null!;

    public override string SkeltaResourceId => $"skeltas_collectors_{Info.GraphicsName.ToLowerInvariant()}_idle";

    protected override string LightsResourceId => $"skeltas_collectors_{Info.GraphicsName.ToLowerInvariant()}_blink";

    protected override string SoundName => "HotSpotCollector";

    protected override Game.Common.Base.Vector2 ModelPosition => Model!.Position;

    private HotSpotCollectorInfo Info => InteractiveObjectSettings.HotSpotCollectors!.First(info => info.Id == Model!.CollectorInfoId);

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        MarkOnMap();
        var informer = ShowOver<HotSpotCollectorInformerWidget>("HotSpotCollectorInformer");
        context.For<HotSpotCollectorTeamScore>().On(score => score.CurrentScore).BindToValueFrom((score, _) =>
        {
            if (score.CollectorId != Model?.Node.Id)
                return;
            var isMine = Teams.IsCurrentPlayerTeam(score.TeamId);
            if (isMine)
                _myTeamScore = score;
            else
                _enemyTeamScore = score;
            informer.SetProgress(score.IsDone ? 1f : (float)score.CurrentScore / Math.Max(1, score.MaxScore), isMine);
            if (!score.IsDone)
                return;
            (isMine ? GameEventMainHUDMessage.CoopHotSpot_MyTeamScore() : GameEventMainHUDMessage.CoopHotSpot_EnemyTeamScore()).Publish();
            ShowState(Model.IsCollecting);
        });
        context.For(this).On(view => view.Model!.Position).BindToValue(Place);
        context.For(this).On(view => view.Model != null && view.Model.IsCollecting).BindToValue(isCollecting =>
        {
            if (IsLeaving)
                return;
            PublishActive(isCollecting);
            ShowState(isCollecting);
            if (isCollecting)
                Get();
        });
    }

    private void ShowState(bool isCollecting)
    {
        var (main, lamps) = (isCollecting, _myTeamScore is { IsDone: true }, _enemyTeamScore is { IsDone: true }) switch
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

/// <summary>What somebody has left behind.</summary>
public sealed partial class GraveView : StationView<Grave>
{
    // Their definitions are numbered from here.
    private const int FirstId = 5000;

    private GraveInformerWidget _informer = null!;

    [Authored(false)]
    public ITweenManager TweenManager { get; private set; } = null!;

    public override string SkeltaResourceId => "skeltas_graves_graveup";

    protected override string LightsResourceId => "skeltas_graves_gravedown";

    protected override SortingLayer LightsLayer => SortingLayer.Main;

    protected override string SoundName => "Grave";

    protected override Game.Common.Base.Vector2 ModelPosition => Model!.Position;

    protected override bool IsForced => Model is { ForceDestroy: true };

    public override void OnStart()
    {
        base.OnStart();
        var number = Resources.IsInitialPackLocation(RoomIdentity.LocationId) ? 1 : Model!.GraveDefId - FirstId;
        SkeletonAnimation!.SetSkin($"grave_{number}");
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        _informer = ShowOver<GraveInformerWidget>("GraveInformer");
        _informer.Initialize(TweenManager);
        context.For(this).On(view => view.Model!.ResourceAmount).BindToValue(count =>
        {
            _informer.CurrentKrobleCount = count;
            Get();
        });
        context.For(this).On(view => view.Model!.Position).BindToValue(Place);
        context.For(this).On(view => view.Model != null && view.Model.IsTransferring).BindToValue(SetActive);
        context.For(this).On(view => view.Model != null && view.Model.IsDead).BindToValue(isDead =>
        {
            if (isDead)
                Leave();
        });
    }

    protected override void PublishActive(bool isActive) => (isActive
        ? new GameViewEventGraveActive(Transform.Position, ActiveSound, IsStart: true, IsKeyOff: false, Parameters: null)
        : new GameViewEventGraveActive(ActiveSound)).Publish();
}
