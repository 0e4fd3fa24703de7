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

    /// <summary>The parts of a character's figure that show ink. Every character needs them.</summary>
    public Dictionary<PlayerSkeletonSlot, string> SlotNames;

    /// <summary>The time from a player's death to the respawn. Enemies far from all players stop after the same time.</summary>
    public int PlayerSpawnDelayMs;

    /// <summary>The opacity of the area that shows where a weapon or perk hits while the player aims in a direction, from 0 to 1.</summary>
    public float ShowConusAlpha;

    /// <summary>In milliseconds.</summary>
    public float ShowConusTime;

    /// <summary>The parts of a character's figure that menus hide, such as ink.</summary>
    public List<string>? ExcludedSkeltaSlotsForUi;

    /// <summary>The animations for frozen players, of which one plays at random.</summary>
    public List<string>? FrozenAnimationNames;
}

/// <summary>The overlay slots of a character's front skeleton.</summary>
public enum PlayerSkeletonSlot
{
    Shit1 = 0,
    Shit2 = 1,
    Shit3 = 2,
}
