using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Licence;

/// <summary>A timed entitlement.</summary>
[ProtoRecord]
public partial class LicenceDef
{
    public int Id;
    public List<LicenceFlags> Flags;
    public TimeSpan Duration;
}
