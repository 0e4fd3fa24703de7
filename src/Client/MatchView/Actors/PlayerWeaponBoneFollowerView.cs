using System.Numerics;
using Engine;
using Game.Common.Entities;

namespace KrobleView.MatchView.Bullets;

/// <summary>
/// The muzzle of a player's weapon, whichever weapon he holds and whichever side is seen. What hangs on it is mirrored with the player.
/// </summary>
public sealed partial class PlayerWeaponBoneFollowerView : View
{
    public const string MuzzleAttachBoneName = "target_gun";

    private static readonly Vector2 Revers = new(1f, -1f);

    private readonly List<BoneFollowerChild> _children = [];
    private Transform? _childHolder;

    [Tracked, Authored(false)] public partial PlayerView? PlayerView { get; set; }

    [Authored(false)]
    public bool IsAlignedToRight { get; set; }

    public int OwnerNetId => PlayerView?.Model?.NetPlayerOwnerNetId ?? NetPlayerManager.UndefinedNetPlayerId;

    public override void OnStart()
    {
        base.OnStart();
        InitIfWasnt();
        PlayerView!.PlayerAnimatorController!.FollowTheBone(SceneObject, MuzzleAttachBoneName);
    }

    public override void OnFinish()
    {
        PlayerView?.PlayerAnimatorController?.UnFollowTheBone(SceneObject, MuzzleAttachBoneName);
        base.OnFinish();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.PlayerView!.DirectionIsRight).BindToValue(isRight =>
        {
            IsAlignedToRight = isRight;
            if (isRight)
                _childHolder!.LocalRotation = Quaternion.Identity;
            RecalculateChildrenOffset();
        });
    }

    /// <param name="newChild">It goes wherever the muzzle goes.</param>
    /// <param name="childOffset">From the muzzle, while the player looks to the right.</param>
    public void AddChild(Transform newChild, Vector2 childOffset)
    {
        ArgumentNullException.ThrowIfNull(newChild);
        InitIfWasnt();
        newChild.SetParent(_childHolder, keepWorld: false);
        var child = new BoneFollowerChild(newChild, childOffset);
        _children.Add(child);
        RecalculateChild(child);
    }

    private void InitIfWasnt()
    {
        if (_childHolder is null)
            Graphics = _childHolder = Transform;
    }

    private void RecalculateChildrenOffset()
    {
        foreach (var child in _children)
            RecalculateChild(child);
    }

    private void RecalculateChild(BoneFollowerChild child) =>
        child.Transform.LocalPosition = new Vector3(IsAlignedToRight ? child.Offset : child.Offset * Revers, 0f);

    private readonly record struct BoneFollowerChild(Transform Transform, Vector2 Offset);
}
