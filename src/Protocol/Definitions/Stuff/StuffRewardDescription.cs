using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Stuff;

/// <summary>So many of one thing.</summary>
[ProtoRecord]
public partial class StuffRewardDescription
{
    public int StuffId;
    public int Amount = 1;
    public int InitialStuffId;

    public override string ToString() => $"{{StuffId: {StuffId}, Amount: {Amount}}}";
}
