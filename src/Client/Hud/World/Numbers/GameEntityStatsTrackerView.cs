/*
 * Connects the health changes of a match to the numbers on screen. OnStart builds a world canvas
 * and a pool of views on it, and Rules routes the tracker's signal to Handler. Handler lets
 * ViewProcessor choose and format the changes, and activates one pooled view for each. OnFinish
 * takes the pool and the canvas down again.
 */
using System.Numerics;
using Client.Hud.World;
using Core.Logging;
using Engine;
using Engine.Views;
using Game.Client.Fight.StatsTracker;
using Game.Common.Entities;
using Game.Common.Fight.StatsTracker;
using Microsoft.Extensions.Logging;

namespace KrobleView.StatsTracker;

/// <summary>Shows rising numbers beside actors whose health changes.</summary>
public sealed partial class GameEntityStatsTrackerView : Entity, ISingleton, IListener, IManagedLifetime
{
    private const int ReadyViews = 20;

    // Larger than any arena, so that the canvas is always visible.
    private static readonly Vector2 CanvasSize = new(100_000f);

    private SceneObject _holder = null!;
    private GameEntityStatViewPool _pool = null!;

    public ViewLibrary Views { get; private set; } = null!;

    public IGameStateViewProcessor ViewProcessor { get; private set; } = null!;

    public void OnStart()
    {
        _holder = WorldViews.AddCanvas("GameEntityStatsHolder", null, SortingLayer.PvPText, CanvasSize);
        _pool = new GameEntityStatViewPool(Views, _holder.Transform);
        // Creates views in advance, so that the first hits don't have to wait for templates to be
        // instantiated.
        _pool.Increase(ReadyViews);
    }

    public void OnFinish()
    {
        // The views are children of the holder, so the pool is disposed while they still exist.
        _pool.Dispose();
        if (_holder.IsAlive())
            _holder.Destroy();
    }

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For<GameEntityStatsTracker>().On(tracker => tracker.StatsSignal).Called(Handler);
    }

    private void Handler(List<GameEntityStat> stats)
    {
        // In most ticks, nothing has changed.
        if (stats.Count == 0)
            return;
        foreach (var shown in ViewProcessor.Process(stats))
        {
            if (Log.IsEnabled(LogLevel.Trace))
                Log.Trace(shown.ToString());
            // Process reuses one object for all results, so its values are passed on before the
            // loop continues. If the pool has no view to give, this number is skipped.
            _pool.GetObject()?.Activate(shown.Position, shown.Text, shown.Color);
        }
    }
}
