using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;

namespace Lobby.DevTools;

/// <summary>What the next matches of a developer are like.</summary>
public interface IDebugApiTool
{
    void ChangeGameMode(GameModeCode gameMode);

    /// <param name="locationIndex">Negative for that of the mode.</param>
    void ChangeLocationIndex(int locationIndex);

    /// <param name="league">From 0; negative for the own one.</param>
    void ChangeLeague(int league);
}

public sealed class DebugApiTool(IGameServerApi gameServerApi) : IDebugApiTool
{
    public void ChangeGameMode(GameModeCode gameMode) => gameServerApi.Message(new PlayerMessage.ChangeGameModeC2S { GameMode = gameMode });

    public void ChangeLocationIndex(int locationIndex) => Send(CheatMetaGameCommandCode.ChangeBattleLocation, locationIndex);

    public void ChangeLeague(int league) => Send(CheatMetaGameCommandCode.ChangeBattleLeague, league);

    private void Send(CheatMetaGameCommandCode command, int value) =>
        gameServerApi.Message(new PlayerMessage.CheatMetaGameC2S { Command = command, Value = value });
}

/// <summary>What can be done to a match in the mode for developers.</summary>
public interface IDevModeToolApi
{
    void DevModeCommand(DevModeGameToolCommandCode command);
}

public sealed class DevModeToolApi(IGameServerApi gameServerApi) : IDevModeToolApi
{
    public void DevModeCommand(DevModeGameToolCommandCode command) =>
        gameServerApi.Message(new PlayerMessage.CheatDevModeCommandC2S { Command = command });
}
