using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Stuff;

/// <summary>An amount of one kind of stuff.</summary>
[ProtoRecord]
public partial class StuffRewardDescription
{
    /// <summary>What the player gets, such as "@stuff/Krobles", "@stuff/ChestDefs/small" or "@cards/CharacterDefs/nappo".</summary>
    [Range(1, int.MaxValue)] public int StuffId;

    [Range(1, 1000000)] public int Amount = 1;

    /// <summary>No effect in the design. When the server replaces a reward, it stores the original one here.</summary>
    public int InitialStuffId;

    public override string ToString() => $"{{StuffId: {StuffId}, Amount: {Amount}}}";
}
