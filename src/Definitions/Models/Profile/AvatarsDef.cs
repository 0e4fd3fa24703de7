using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Profile;

[ProtoRecord]
public partial class AvatarsDef
{
    /// <summary>The picture of new players. It also replaces missing pictures.</summary>
    public int FallbackId;

    public List<AvatarsGroupDef> AvatarsGroupDefs;
}

[ProtoRecord]
public partial class AvatarsGroupDef
{
    /// <summary>The ids of the pictures. For example, 1 is icon_avatar_1 in pictures/interface/names.txt.</summary>
    public List<int> AvatarId;

    /// <summary>With BattlePass, players need to have had the pass of any season.</summary>
    public AvatarsGroupUnlockType UnlockType;
}

public enum AvatarsGroupUnlockType
{
    Free = 0,

    /// <summary>For players who have bought a battle-pass season.</summary>
    BattlePass = 1,
}
