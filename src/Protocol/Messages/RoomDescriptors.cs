using System.Globalization;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;

namespace Game.Common.Entities.Room;

public enum RoomTypeCode
{
    Null = 0,
    Meta = 4,
    MatchMaking = 5,
    Battle = 6,
    Tutorial = 7,
    MetaBattle = 8,
    BattleReplay = 200,
}

/// <summary>Identifies a room.</summary>
[ProtoRecord]
public sealed partial class RoomDescriptor
{
    public RoomTypeCode RoomType;
    public GameModeIdent GameModeIdent;
    public int LocationId;
    public string? RoomInstanceId;

    public RoomDescriptor()
    {
    }

    public RoomDescriptor(Guid uuid, RoomTypeCode roomType, GameModeIdent gameModeIdent, int locationId)
        : this(uuid.ToString("N"), roomType, gameModeIdent, locationId)
    {
    }

    public RoomDescriptor(string? name, RoomTypeCode roomType, GameModeIdent gameModeIdent, int locationId)
    {
        RoomType = roomType;
        GameModeIdent = gameModeIdent;
        LocationId = locationId;
        RoomInstanceId = name;
    }

    /// <summary>Parses the text form. The instance id must not contain underscores.</summary>
    public static RoomDescriptor FromDescriptor(string text)
    {
        var fields = text.Split('_');
        return new RoomDescriptor(fields[3], (RoomTypeCode)ParseNumber(0), new GameModeIdent(ParseNumber(1)), ParseNumber(2));

        int ParseNumber(int index) => int.Parse(fields[index], CultureInfo.InvariantCulture);
    }

    public string ToDescriptor() => $"{(int)RoomType}_{GameModeIdent.Encoded}_{LocationId}_{RoomInstanceId}";

    public override string ToString() => ToDescriptor();
}

/// <summary>Describes a room, with additional data for each type.</summary>
[ProtoFamily(40, typeof(Type))]
public abstract partial class RoomExtendDescriptor
{
    public RoomDescriptor? Descriptor;

    public enum Type
    {
        Null = 0,
        Authenticate = 1,
        Registration = 2,
        Wait = 3,
        Meta = 4,
        MatchMaking = 5,
        PVP = 6,
        Tutorial = 7,
    }

    [ProtoSubtype(Type.Registration)]
    public sealed partial class Registration : RoomExtendDescriptor;

    [ProtoSubtype(Type.Wait)]
    public sealed partial class Wait : RoomExtendDescriptor;

    [ProtoSubtype(Type.Meta)]
    public sealed partial class Meta : RoomExtendDescriptor;

    [ProtoSubtype(Type.MatchMaking)]
    public sealed partial class MatchMaking : RoomExtendDescriptor
    {
        /// <summary>The countdown to the match once all its players are found, in seconds; 0 or less for none.</summary>
        public int MatchmakingDelay;
    }

    [ProtoSubtype(Type.PVP)]
    public sealed partial class PVP : RoomExtendDescriptor
    {
        public UserProfileBattleEntry?[]? Players;

        /// <summary>The token of the player's team, if there is one.</summary>
        public string? TeamToken;

        /// <summary>Whether the client only watches the match, without controlling a player.</summary>
        public bool IsReplay;

        public GameModeConfigBase? Config;

        [NotSent(SubtypeOf = nameof(Config))] public GameModeConfigType GameModeConfigTypeCode;
    }

    [ProtoSubtype(Type.Tutorial)]
    public sealed partial class Tutorial : RoomExtendDescriptor
    {
        public UserProfileProtectedEntry? Player;
    }
}
