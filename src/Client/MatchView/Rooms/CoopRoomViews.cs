/*
 * Chooses the views for three cooperative match modes: hot spots, llamas and a train. Each room
 * view overrides only CreateBinder, and the binder created there adds the entities of its mode to
 * the rules it inherits. Llamas and trains take their views from a pool that OnStart creates,
 * while hot spots, goal zones and checkpoints each get a new view. The pools have to exist before
 * Rules runs, because Rules passes on their value at that moment.
 */
using Client.App;
using Client.Battle;
using Client.Features;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.Fight.MatchView.InteractiveObjects;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Entities.Room;
using Game.Common.Fight.Helpers;
using KrobleView.MatchView.InteractiveObjects;
using Microsoft.Extensions.Logging;

namespace Game.Client.Vellum.Fight.Room;

/// <summary>Shows matches in which both teams fill the same hot spots.</summary>
[RoomView(RoomTypeCode.Battle, GameModeCode.CoopHotSpot)]
public sealed class BattleCoopHotSpotRoomView(
    BattleRoom room, BattleViewServices services, IRoomController roomController, IQuestManager questManager, ILogger log)
    : BattleNormalRoomView(room, services, roomController, questManager, log)
{
    protected override EntityViewBinderBase CreateBinder(Container container) => container.Create<BattleCoopHotSpotRoomViewBinder>();
}

public sealed class BattleCoopHotSpotRoomViewBinder : BattleMatchRoomViewBinder
{
    /// <summary>
    /// Extends the rules of the base class; without the base call, those would not be registered
    /// for this mode.
    /// </summary>
    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        // An exception while the view is created is caught and logged by Bind, so the match goes
        // on without that view.
        BindEntityView<HotSpotCollector, HotSpotCollectorView>(context);
    }
}

/// <summary>Shows matches in which llamas are led to a goal.</summary>
[RoomView(RoomTypeCode.Battle, GameModeCode.CoopLama)]
public sealed class BattleCoopLamaRoomView(
    BattleRoom room, BattleViewServices services, IRoomController roomController, IQuestManager questManager, ILogger log)
    : BattleNormalRoomView(room, services, roomController, questManager, log)
{
    protected override EntityViewBinderBase CreateBinder(Container container) => container.Create<BattleCoopLamaRoomViewBinder>();
}

public sealed partial class BattleCoopLamaRoomViewBinder : BattleMatchRoomViewBinder
{
    /// <summary>
    /// Null until OnStart has run.
    /// </summary>
    [Tracked] public partial ModelPool<PulledCollectorView>? PulledCollectorViewPool { get; private set; }

    public override void OnStart()
    {
        base.OnStart();
        PulledCollectorViewPool = this.Create<ModelPool<PulledCollectorView>>();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        // A pooled view fits only if both names match. A view with the same GraphicsName but
        // another BlinkGraphicName is passed over, and the llama gets a different one.
        BindPoolableView<PulledCollector, PulledCollectorView>(
            context,
            PulledCollectorViewPool!,
            static (llama, view) => view.GraphicsName == llama.Info.GraphicsName && view.BlinkGraphicName == llama.Info.BlinkName,
            static (llama, view) =>
            {
                // These are the two names that the predicate above compares, so a view set up here
                // can be found again for a later llama with the same pair.
                view.GraphicsName = llama.Info.GraphicsName;
                view.BlinkGraphicName = llama.Info.BlinkName;
                view.Model = llama;
            });
        BindEntityView<PulledCollectorGoalZone, PulledCollectorGoalZoneView>(context);
    }
}

/// <summary>Shows matches in which a train is pushed from checkpoint to checkpoint.</summary>
[RoomView(RoomTypeCode.Battle, GameModeCode.CoopTrain)]
public sealed class BattleCoopTrainRoomView(
    BattleRoom room, BattleViewServices services, IRoomController roomController, IQuestManager questManager, ILogger log)
    : BattleNormalRoomView(room, services, roomController, questManager, log)
{
    protected override EntityViewBinderBase CreateBinder(Container container) => container.Create<BattleCoopTrainRoomViewBinder>();
}

public sealed partial class BattleCoopTrainRoomViewBinder : BattleMatchRoomViewBinder
{
    [Tracked] public partial ModelPool<PushedCollectorView>? PushedCollectorViewPool { get; private set; }

    public override void OnStart()
    {
        base.OnStart();
        // Has to be created here and not on first use, since Rules reads the property once and its
        // binding keeps that value for every later train.
        PushedCollectorViewPool = this.Create<ModelPool<PushedCollectorView>>();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        // GraphicsName alone decides whether a view can be reused, so the initializer has to set
        // it along with the model.
        BindPoolableView<PushedCollector, PushedCollectorView>(
            context,
            PushedCollectorViewPool!,
            static (train, view) => view.GraphicsName == train.Info.GraphicsName,
            static (train, view) => (view.GraphicsName, view.Model) = (train.Info.GraphicsName, train));
        BindEntityView<PushedCollectorCheckpoint, PushedCollectorCheckpointView>(context);
    }
}
