using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models;

/// <summary>What is the same for every player, whatever the character.</summary>
[ProtoRecord]
public partial class PlayerDef
{
    /// <summary>Factor on the speed of a character that walks away from where it looks.</summary>
    [Range(0, 10)] public float BackwardsSpeed;

    /// <summary>The speed at which the run animation plays at its normal rate.</summary>
    public float WalkReferenceSpeed = 1f;

    public Dictionary<PlayerSkeletonSlot, string> SlotNames;
    public int PlayerSpawnDelayMs;
    public float ShowConusAlpha;

    /// <summary>Milliseconds.</summary>
    public float ShowConusTime;

    public List<string>? ExcludedSkeltaSlotsForUi;
    public List<string>? FrozenAnimationNames;
}

/// <summary>The overlay slots of a character's front skeleton.</summary>
public enum PlayerSkeletonSlot
{
    Shit1 = 0,
    Shit2 = 1,
    Shit3 = 2,
}
