using Client.Server;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.BattlePass;

namespace Client.Features;

/// <summary>The season of the battle pass that was running when the game started. It isn't updated later.</summary>
public interface IBattlePassSeasonModel : IReactiveObject<IBattlePassSeasonModel>
{
    /// <summary>Null between seasons.</summary>
    BattlePassSeasonDef? CurrentSeason { get; }

    /// <summary>Called when the server has reported which season is running.</summary>
    void Initialize();
}

public sealed partial class BattlePassSeasonModel(IGameServerState serverState) : ReactiveObject<IBattlePassSeasonModel>, IBattlePassSeasonModel
{
    [Observable] public partial BattlePassSeasonDef? CurrentSeason { get; private set; }

    public void Initialize() =>
        CurrentSeason = BaseDataFacade.Instance.BattlePassDef?.Seasons.Find(season => season.Id == serverState.CurrentBattlePassSeasonId);
}
