namespace Game.Common.Fight.PredictionDependent.State;

/// <summary>The movement of a player in one frame, as one side knows it.</summary>
[ServerSyncedEntity(EntityTypeCode.PlayerState)]
[ClientSyncedEntity(EntityTypeCode.PlayerState)]
public sealed partial class PlayerState : Entity
{
    public const float FloatPrecision = 0.01f;

    private const int Digits = 2;

    /// <summary>The client's frame to which the state belongs.</summary>
    public int FrameIdx { get; set; }

    /// <summary>The position at the start of the frame.</summary>
    [Sync] public partial Vector2 Position { get; set; }

    [Sync] public partial Vector2 Velocity { get; set; }

    /// <summary>The direction in which the player aims or attacks, or zero if they do neither.</summary>
    [Sync] public partial Vector2 Direction { get; set; }

    /// <summary>Whether the player runs forwards or sideways relative to their aim. Also true if they run without aiming.</summary>
    [Sync] public partial bool IsForwardRun { get; set; }

    public bool IsEqual(PlayerState other) => IsSamePosition(Position, other.Position);

    public PlayerState Clone()
    {
        var copy = new PlayerState();
        copy.CopyFrom(this);
        return copy;
    }

    public void CopyFrom(PlayerState other)
    {
        FrameIdx = other.FrameIdx;
        Position = other.Position;
        Velocity = other.Velocity;
        Direction = other.Direction;
        IsForwardRun = other.IsForwardRun;
    }

    /// <summary>Resets everything except the position.</summary>
    public void Reset()
    {
        FrameIdx = 0;
        Velocity = Vector2.zero;
        Direction = Vector2.right;
        IsForwardRun = false;
    }

    internal static Vector2 Rounded(Vector2 value) => value.Round(Digits);

    internal static bool IsSamePosition(Vector2 left, Vector2 right) =>
        Mathf.Abs(left.x - right.x) < FloatPrecision && Mathf.Abs(left.y - right.y) < FloatPrecision;

    partial void OnPositionChanging(ref Vector2 value) => value = Rounded(value);

    partial void OnVelocityChanging(ref Vector2 value) => value = Rounded(value);

    partial void OnDirectionChanging(ref Vector2 value) => value = Rounded(value);
}
