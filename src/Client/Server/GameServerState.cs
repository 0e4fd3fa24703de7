using Core.Time;
using Game.Common.Protocol;

namespace Client.Server;

/// <summary>The state that the server has reported at the start, including its clock.</summary>
public interface IGameServerState : IReactiveObject<IGameServerState>
{
    DateTime ServerDatetime { get; }

    /// <summary>The client's time when it received <see cref="ServerDatetime"/>.</summary>
    DateTime ClientDatetime { get; }

    DateTime TrophyRoadSeasonEnding { get; }

    int CurrentBattlePassSeasonId { get; }

    /// <summary>All modes that the server offers, including those that can't be played today.</summary>
    IReadOnlyList<ZoviGameModeDto> ZoviGameModes { get; }

    int PrivacyPolicyVersion { get; }

    void Init(
        DateTime serverDatetime,
        DateTime trophyRoadSeasonEnding,
        int battlePassSeasonId,
        IReadOnlyList<ZoviGameModeDto> zoviGameModes,
        int privacyPolicyVersion);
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
        DateTime serverDatetime,
        DateTime trophyRoadSeasonEnding,
        int battlePassSeasonId,
        IReadOnlyList<ZoviGameModeDto> zoviGameModes,
        int privacyPolicyVersion)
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
    /// <summary>Returns the server's current time, even if the clock of this machine is wrong.</summary>
    public static DateTime GetServerNow(this IGameServerState gameServerState) =>
        gameServerState.ServerDatetime + (PreciseDateTime.Now - gameServerState.ClientDatetime);

    /// <summary>Whether a point in time has been reached by the server's clock.</summary>
    public static bool CheckServerExpire(this IGameServerState gameServerState, DateTime time) =>
        PreciseDateTime.Now - gameServerState.ClientDatetime >= time - gameServerState.ServerDatetime;
}
