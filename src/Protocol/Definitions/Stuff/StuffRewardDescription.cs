using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Stuff;

/// <summary>An amount of one kind of stuff.</summary>
[ProtoRecord]
public partial class StuffRewardDescription
{
    [Range(1, int.MaxValue)] public int StuffId;
    [Range(1, 1000000)] public int Amount = 1;
    public int InitialStuffId;

    public override string ToString() => $"{{StuffId: {StuffId}, Amount: {Amount}}}";
}
