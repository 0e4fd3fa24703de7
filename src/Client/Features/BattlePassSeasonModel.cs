using Client.Server;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.BattlePass;

namespace Client.Features;

/// <summary>The season that runs now.</summary>
public interface IBattlePassSeasonModel : IReactiveObject<IBattlePassSeasonModel>
{
    /// <summary>None between seasons.</summary>
    BattlePassSeasonDef? CurrentSeason { get; }

    /// <summary>As soon as the server has said which one it is.</summary>
    void Initialize();
}

public sealed partial class BattlePassSeasonModel(IGameServerState serverState) : ReactiveObject<IBattlePassSeasonModel>, IBattlePassSeasonModel
{
    [Observable] public partial BattlePassSeasonDef? CurrentSeason { get; private set; }

    public void Initialize() =>
        CurrentSeason = BaseDataFacade.Instance.BattlePassDef?.Seasons.Find(season => season.Id == serverState.CurrentBattlePassSeasonId);
}
