using System.Globalization;
using Engine;
using Engine.Graphics;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.Enemies;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.StatsTracker;
using Vector2 = System.Numerics.Vector2;

namespace KrobleView.StatsTracker;

public interface IGameStateViewProcessorSettings
{
    Color PlayerHealthPositive { get; }

    Color PlayerHealthNegative { get; }

    Color EnemyHealthPositive { get; }

    Color EnemyHealthNegative { get; }
}

/// <summary>The colours from <c>content/views/Informers/Colors.view</c>.</summary>
public sealed class GameEntityStatViewProcessorDefaultSettings : Component, IGameStateViewProcessorSettings
{
    public Color PlayerHealthPositive { get; set; }

    public Color PlayerHealthNegative { get; set; }

    public Color EnemyHealthPositive { get; set; }

    public Color EnemyHealthNegative { get; set; }
}

/// <summary>The text, colour and position for one change.</summary>
public sealed class GameEntityStatViewData
{
    public GameEntityStatType Type { get; set; }

    public string Text { get; set; } = "";

    public Color Color { get; set; }

    public Vector2 Position { get; set; }

    public override string ToString() => $"Type: {Type}, Text: {Text}, Position: {Position}, Color: {Color}";
}

public interface IGameStateViewProcessor
{
    /// <summary>Returns the changes that the current player should see. The same object is reused for each: use it before moving on.</summary>
    IEnumerable<GameEntityStatViewData> Process(IReadOnlyList<GameEntityStat> stats);
}

/// <summary>Shows changes of the current player's health, and of enemies' health unless another player has caused them.</summary>
public sealed class GameEntityStatViewProcessorDefault(Domain domain, IGameStateViewProcessorSettings settings) : IGameStateViewProcessor
{
    // More damage than any weapon deals. The tutorial removes enemies this way, without showing a number.
    private const int ScriptedKill = -100_000;

    private readonly GameEntityStatViewData _shown = new();

    public IEnumerable<GameEntityStatViewData> Process(IReadOnlyList<GameEntityStat> stats)
    {
        ArgumentNullException.ThrowIfNull(stats);
        foreach (var stat in stats)
        {
            if (stat.Type != GameEntityStatType.HealthChange || stat.Delta < ScriptedKill
                || Find(stat.OwnerEntityId) is not { } owner || Find(stat.ReasonEntityId) is not { } reason)
            {
                continue;
            }
            var isLoss = stat.Delta < 0;
            switch (owner)
            {
                case Player { Profile.IsCurrent: true, CurrentStateToView: { } state }:
                    _shown.Color = isLoss ? settings.PlayerHealthNegative : settings.PlayerHealthPositive;
                    _shown.Position = state.Position.ToVellum();
                    break;
                case Enemy enemy when reason is not Player { Profile.IsCurrent: false }:
                    _shown.Color = isLoss ? settings.EnemyHealthNegative : settings.EnemyHealthPositive;
                    _shown.Position = enemy.Position.ToVellum();
                    break;
                default:
                    continue;
            }
            _shown.Type = stat.Type;
            _shown.Text = (stat.Delta > 0 ? "+" : "-") + Math.Abs((long)stat.Delta).ToString(CultureInfo.InvariantCulture);
            yield return _shown;
        }
    }

    private IActor? Find(int id) => domain.All<IActor>().Find(actor => actor.Node.Id == id);
}
