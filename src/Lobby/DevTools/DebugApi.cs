using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;

namespace Lobby.DevTools;

/// <summary>Configures the next matches of a developer.</summary>
public interface IDebugApiTool
{
    void ChangeGameMode(GameModeCode gameMode);

    /// <param name="locationIndex">The index of the location, or a negative number for the mode's own choice.</param>
    void ChangeLocationIndex(int locationIndex);

    /// <param name="league">The league, counted from 0, or a negative number for the player's own.</param>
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

/// <summary>Sends commands to a match in developer mode.</summary>
public interface IDevModeToolApi
{
    void DevModeCommand(DevModeGameToolCommandCode command);
}

public sealed class DevModeToolApi(IGameServerApi gameServerApi) : IDevModeToolApi
{
    public void DevModeCommand(DevModeGameToolCommandCode command) =>
        gameServerApi.Message(new PlayerMessage.CheatDevModeCommandC2S { Command = command });
}
