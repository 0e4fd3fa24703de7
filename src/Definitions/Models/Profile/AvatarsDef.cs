using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Profile;

[ProtoRecord]
public partial class AvatarsDef
{
    public int FallbackId;
    public List<AvatarsGroupDef> AvatarsGroupDefs;
}

[ProtoRecord]
public partial class AvatarsGroupDef
{
    public List<int> AvatarId;
    public AvatarsGroupUnlockType UnlockType;
}

public enum AvatarsGroupUnlockType
{
    Free = 0,

    /// <summary>For players who have bought a battle-pass season.</summary>
    BattlePass = 1,
}
