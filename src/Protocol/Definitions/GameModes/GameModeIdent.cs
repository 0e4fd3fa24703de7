/*
 * Packs a mode into the low 16 bits of an int and its slot into the high 16. All comparisons use
 * that number, so equality and hash code agree.
 */
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.GameModes;

/// <summary>A game mode with one of its configurations, encoded as the number that is sent.</summary>
public readonly struct GameModeIdent(int encoded) : IEquatable<GameModeIdent>, IProtoCustomContract<int>
{
    /// <summary>
    /// The cast to ushort keeps the sign bits of a negative mode out of the slot's half.
    /// CoopHotSpot (101) with C2 gives 101 + 2 * 65536 = 131173.
    /// </summary>
    public GameModeIdent(GameModeCode mode, GameModeConfigSlot slot)
        : this((ushort)mode | ((int)slot << 16))
    {
    }

    public int Encoded { get; } = encoded;

    /// <summary>
    /// The cast to short keeps the low half: 131173 gives 101 again.
    /// </summary>
    public GameModeCode Mode => (GameModeCode)(short)Encoded;

    /// <summary>
    /// The shift drops the mode: 131173 &gt;&gt; 16 is 2, or C2.
    /// </summary>
    public GameModeConfigSlot Slot => (GameModeConfigSlot)(short)(Encoded >> 16);

    public static bool operator ==(GameModeIdent left, GameModeIdent right) => left.Encoded == right.Encoded;

    public static bool operator !=(GameModeIdent left, GameModeIdent right) => left.Encoded != right.Encoded;

    public static GameModeIdent DefaultFor(GameModeCode mode) => new(mode, GameModeConfigSlot.Default);

    public void Deconstruct(out GameModeCode mode, out GameModeConfigSlot slot) => (mode, slot) = (Mode, Slot);

    public int Serialize() => Encoded;

    public bool Equals(GameModeIdent other) => Encoded == other.Encoded;

    public override bool Equals(object? obj) => obj is GameModeIdent other && Equals(other);

    public override int GetHashCode() => Encoded;

    public override string ToString() => $"{Mode}:{Slot}";
}
