using System.Numerics;
using Engine;
using Game.Common.Entities;

namespace KrobleView.MatchView.Bullets;

/// <summary>The muzzle of a player's weapon, whichever weapon he holds and whichever side of him is seen.</summary>
public sealed partial class PlayerWeaponBoneFollowerView : View
{
    public const string MuzzleAttachBoneName = "target_gun";

    [Tracked, Authored(false)] public partial PlayerView? PlayerView { get; set; }

    public override void OnStart()
    {
        base.OnStart();
        Graphics = Transform;
        PlayerView!.PlayerAnimatorController!.FollowTheBone(SceneObject, MuzzleAttachBoneName);
    }

    public override void OnFinish()
    {
        PlayerView?.PlayerAnimatorController?.UnFollowTheBone(SceneObject, MuzzleAttachBoneName);
        base.OnFinish();
    }

    /// <param name="offset">Along the barrel, and up while the player looks to the right.</param>
    /// <returns>A place in the arena.</returns>
    public Vector2 GetPlace(Vector2 offset)
    {
        if (PlayerView is { DirectionIsRight: false })
            offset.Y = -offset.Y;
        var place = Transform.TransformPoint(new Vector3(offset, 0f));
        return new Vector2(place.X, place.Y);
    }
}
