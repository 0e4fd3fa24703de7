using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models;

/// <summary>Settings that are the same for all characters.</summary>
[ProtoRecord]
public partial class PlayerDef
{
    /// <summary>The factor for the speed of characters that walk backwards.</summary>
    [Range(0, 10)] public float BackwardsSpeed;

    /// <summary>The speed at which the run animation plays at its normal rate.</summary>
    public float WalkReferenceSpeed = 1f;

    public Dictionary<PlayerSkeletonSlot, string> SlotNames;
    public int PlayerSpawnDelayMs;
    public float ShowConusAlpha;

    /// <summary>In milliseconds.</summary>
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
