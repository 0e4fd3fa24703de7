using Game.Common.Definitions.Models.GameModes;
using Game.Common.Fight.Actors;
using Game.Server.Fight.GameModes.PlaceCalculator;

namespace Game.Server.Fight.GameModes;

/// <summary>A match without a goal for developers, who can send commands to its console.</summary>
[GameMode(GameModeCode.DevMode)]
[ServerSyncedEntity(EntityTypeCode.DevModeGameMode)]
public sealed partial class DevModeGameMode : GameModeBase<DefaultGameModeLogic, TotalKroblesPlaceCalculator>
{
    /// <summary>The player whom a command has made the leader.</summary>
    [Sync] public partial IPlayer? Leader { get; set; }

    public override void OnStart()
    {
        base.OnStart();
        var console = this.Create<DevModeGameToolConsole>(console => console.DevMode = this);
        Node.Container.AddResolver<IDevModeGameToolConsole>(_ => console);
    }
}
