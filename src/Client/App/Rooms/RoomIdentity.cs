/*
 * Keeps the ids, type and game mode of one room in a single mutable object that Set overwrites as
 * a whole and Reset clears, so readers see the values of the last call.
 */
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Game.Common.Helpers;

namespace Client.App;

/// <summary>Identifies the current room. All values are 0 if there is none.</summary>
public interface IRoomIdentity
{
    /// <summary>The location id, with the sublocation in its last two digits.</summary>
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

    /// <summary>
    /// LocationId and SubLocationId are decoded from the id and can't be passed separately, which
    /// keeps the three consistent.
    /// </summary>
    public void Set(int id, RoomTypeCode roomType, GameModeCode gameMode, GameModeIdent gameModeIdent)
    {
        Id = id;
        (LocationId, SubLocationId) = LocationIdHelper.DecodeLocationId(id);
        RoomType = roomType;
        GameMode = gameMode;
        GameModeIdent = gameModeIdent;
    }

    /// <summary>
    /// Goes through Set, so the decoded parts are recalculated from id 0 too.
    /// </summary>
    public void Reset() => Set(0, RoomTypeCode.Null, default, default);

    /// <summary>
    /// RoomView puts this text into its error reports. GameModeIdent is not part of it.
    /// </summary>
    public override string ToString() =>
        $"Id: {Id}, LocationId: {LocationId}, SubLocationId: {SubLocationId}, RoomType: {RoomType}, GameMode: {GameMode}";
}
