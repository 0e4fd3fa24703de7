using Core.Time;
using Game.Common.Protocol;

namespace Client.Server;

/// <summary>What the server has said of itself at the start, its clock among it.</summary>
public interface IGameServerState : IReactiveObject<IGameServerState>
{
    DateTime ServerDatetime { get; }

    /// <summary>The client's clock at that moment.</summary>
    DateTime ClientDatetime { get; }

    DateTime TrophyRoadSeasonEnding { get; }

    int CurrentBattlePassSeasonId { get; }

    /// <summary>What is played now.</summary>
    IReadOnlyList<ZoviGameModeDto> ZoviGameModes { get; }

    int PrivacyPolicyVersion { get; }

    void Init(
        DateTime serverDatetime, DateTime trophyRoadSeasonEnding, int battlePassSeasonId, IReadOnlyList<ZoviGameModeDto> zoviGameModes, int privacyPolicyVersion);
}

public sealed partial class GameServerState : ReactiveObject<IGameServerState>, IGameServerState
{
    [Observable] public partial DateTime ServerDatetime { get; private set; }

    [Observable] public partial DateTime ClientDatetime { get; private set; }

    [Observable] public partial DateTime TrophyRoadSeasonEnding { get; private set; }

    [Observable] public partial int CurrentBattlePassSeasonId { get; private set; }

    [Observable] public partial IReadOnlyList<ZoviGameModeDto> ZoviGameModes { get; private set; } = [];

    [Observable] public partial int PrivacyPolicyVersion { get; private set; }

    public void Init(
        DateTime serverDatetime, DateTime trophyRoadSeasonEnding, int battlePassSeasonId, IReadOnlyList<ZoviGameModeDto> zoviGameModes, int privacyPolicyVersion)
    {
        (ServerDatetime, ClientDatetime) = (serverDatetime, PreciseDateTime.Now);
        PrivacyPolicyVersion = privacyPolicyVersion;
        TrophyRoadSeasonEnding = trophyRoadSeasonEnding;
        CurrentBattlePassSeasonId = battlePassSeasonId;
        ZoviGameModes = zoviGameModes;
    }
}

public static class ServerTimeExtension
{
    /// <summary>The server's clock, however wrong the one of this machine is.</summary>
    public static DateTime GetServerNow(this IGameServerState gameServerState) =>
        gameServerState.ServerDatetime + (PreciseDateTime.Now - gameServerState.ClientDatetime);

    /// <summary>Whether a moment has come for the server.</summary>
    public static bool CheckServerExpire(this IGameServerState gameServerState, DateTime time) =>
        PreciseDateTime.Now - gameServerState.ClientDatetime >= time - gameServerState.ServerDatetime;
}
