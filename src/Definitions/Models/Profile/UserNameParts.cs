using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Profile;

/// <summary>Random player names consist of one word from each list. Those with more than 12 characters are left out.</summary>
[ProtoRecord]
public partial class UserNameParts
{
    public List<string> FirstNames;
    public List<string> LastNames;
}
