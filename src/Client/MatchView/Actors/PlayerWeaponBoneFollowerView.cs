using System.Numerics;
using Engine;
using Game.Common.Entities;

namespace KrobleView.MatchView.Bullets;

/// <summary>The muzzle of a player's weapon, whichever weapon he holds and whichever side of him is seen.</summary>
public sealed partial class PlayerWeaponBoneFollowerView : View
{
    public const string MuzzleAttachBoneName = "target_gun";

    private readonly List<BoneFollowerChild> _children = [];

    [Tracked, Authored(false)] public partial PlayerView? PlayerView { get; set; }

    [Authored(false)]
    public bool IsAlignedToRight { get; set; } = true;

    public int OwnerNetId => PlayerView!.Model!.NetPlayerOwnerNetId;

    public override void OnStart()
    {
        base.OnStart();
        Graphics = Transform;
        PlayerView!.PlayerAnimatorController!.FollowTheBone(SceneObject, MuzzleAttachBoneName);
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.PlayerView!.DirectionIsRight).BindToValue(isRight =>
        {
            IsAlignedToRight = isRight;
            RecalculateChildrenOffset();
        });
    }

    public override void OnFinish()
    {
        PlayerView?.PlayerAnimatorController?.UnFollowTheBone(SceneObject, MuzzleAttachBoneName);
        // The weapon may outlive the figure that holds it.
        foreach (var child in _children)
        {
            if (child.ChildTransform.SceneObject.IsAlive())
                child.ChildTransform.SetParent(ViewManager.GameRoot);
        }
        _children.Clear();
        base.OnFinish();
    }

    /// <param name="newChild">Goes with the muzzle from now on.</param>
    /// <param name="childOffset">Along the barrel, and up while the player looks to the right.</param>
    public void AddChild(Transform newChild, Vector2 childOffset)
    {
        ArgumentNullException.ThrowIfNull(newChild);
        newChild.SetParent(Transform, keepWorld: false);
        var child = new BoneFollowerChild(newChild, childOffset);
        _children.Add(child);
        RecalculateChild(child);
    }

    public void RecalculateChildrenOffset() => _children.ForEach(RecalculateChild);

    private void RecalculateChild(BoneFollowerChild child)
    {
        if (child.ChildTransform.SceneObject.IsAlive())
            child.ChildTransform.LocalPosition = new Vector3(child.ChildOffset.X, IsAlignedToRight ? child.ChildOffset.Y : -child.ChildOffset.Y, 0f);
    }

    private sealed record BoneFollowerChild(Transform ChildTransform, Vector2 ChildOffset);
}
