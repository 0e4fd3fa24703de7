namespace Game.Common.Fight.PredictionDependent.State;

/// <summary>How one player moves in one frame, as one side sees it.</summary>
[ServerSyncedEntity(EntityTypeCode.PlayerState)]
[ClientSyncedEntity(EntityTypeCode.PlayerState)]
public sealed partial class PlayerState : Entity
{
    public const float FloatPrecision = 0.01f;

    private const int Digits = 2;

    /// <summary>The client's frame that the state belongs to.</summary>
    public int FrameIdx { get; set; }

    /// <summary>Where the frame began.</summary>
    [Sync] public partial Vector2 Position { get; set; }

    [Sync] public partial Vector2 Velocity { get; set; }

    /// <summary>Where the player looks: the aim of its weapon.</summary>
    [Sync] public partial Vector2 Direction { get; set; }

    /// <summary>The player does not walk away from where it looks.</summary>
    [Sync] public partial bool IsForwardRun { get; set; }

    public bool IsEqual(PlayerState other) => IsSamePlace(Position, other.Position);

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

    /// <summary>Everything but the position.</summary>
    public void Reset()
    {
        FrameIdx = 0;
        Velocity = Vector2.zero;
        Direction = Vector2.right;
        IsForwardRun = false;
    }

    internal static Vector2 Rounded(Vector2 value) => value.Round(Digits);

    internal static bool IsSamePlace(Vector2 left, Vector2 right) =>
        Mathf.Abs(left.x - right.x) < FloatPrecision && Mathf.Abs(left.y - right.y) < FloatPrecision;

    partial void OnPositionChanging(ref Vector2 value) => value = Rounded(value);

    partial void OnVelocityChanging(ref Vector2 value) => value = Rounded(value);

    partial void OnDirectionChanging(ref Vector2 value) => value = Rounded(value);
}
