/*
 * Holds the room type, mode, location and configuration of a match, and turns LocationId into
 * level data. The three lookups ask BaseDataFacade again on each call, so LocationId must be set
 * before they are used.
 */
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Level;
using Game.Common.Entities.Room;

namespace Game.Common.Fight.Actors;

/// <summary>Parameters that stay the same for a whole match. They aren't replicated; clients only set the location and the configuration.</summary>
public sealed partial class MatchStaticParameters : Entity, ISingleton
{
    public RoomTypeCode RoomType { get; set; }

    public GameModeCode GameMode { get; set; }

    [Tracked] public partial int LocationId { get; set; }

    public GameModeConfigBase? Config { get; set; }

    /// <summary>
    /// The cast is direct: a null Config gives null, but a configuration of another type throws
    /// InvalidCastException.
    /// </summary>
    public T? GetConfig<T>()
        where T : GameModeConfigBase => (T?)Config;

    public EnemySettingsDerived GetEnemySettings() => BaseDataFacade.Instance.Location.GetEnemySettings(LocationId);

    public InteractiveObjectSettings GetInteractiveObjectSettings() =>
        BaseDataFacade.Instance.Location.GetInteractiveObjectSettings(LocationId);

    public LevelDef GetLevelDef() => BaseDataFacade.Instance.Location.GetLevelDef(LocationId);
}
