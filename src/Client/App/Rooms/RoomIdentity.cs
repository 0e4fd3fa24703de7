using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Game.Common.Helpers;

namespace Client.App;

/// <summary>Which room the client is in; the lobby of nowhere when it is in none.</summary>
public interface IRoomIdentity
{
    /// <summary>The location with its part.</summary>
    int Id { get; }

    int LocationId { get; }

    int SubLocationId { get; }

    RoomTypeCode RoomType { get; }

    GameModeCode GameMode { get; }

    GameModeIdent GameModeIdent { get; }

    void Set(int id, RoomTypeCode roomType, GameModeCode gameMode, GameModeIdent gameModeIdent);

    void Reset();
}

public sealed class RoomIdentity : IRoomIdentity
{
    public int Id { get; private set; }

    public int LocationId { get; private set; }

    public int SubLocationId { get; private set; }

    public RoomTypeCode RoomType { get; private set; }

    public GameModeCode GameMode { get; private set; }

    public GameModeIdent GameModeIdent { get; private set; }

    public void Set(int id, RoomTypeCode roomType, GameModeCode gameMode, GameModeIdent gameModeIdent)
    {
        Id = id;
        (LocationId, SubLocationId) = LocationIdHelper.DecodeLocationId(id);
        (RoomType, GameMode, GameModeIdent) = (roomType, gameMode, gameModeIdent);
    }

    public void Reset() => Set(0, RoomTypeCode.Null, default, default);

    public override string ToString() =>
        $"Id: {Id}, LocationId: {LocationId}, SubLocationId: {SubLocationId}, RoomType: {RoomType}, GameMode: {GameMode}";
}
