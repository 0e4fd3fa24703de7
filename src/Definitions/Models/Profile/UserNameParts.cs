using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Profile;

/// <summary>A random player name is one word of each list.</summary>
[ProtoRecord]
public partial class UserNameParts
{
    public List<string> FirstNames;
    public List<string> LastNames;
}
