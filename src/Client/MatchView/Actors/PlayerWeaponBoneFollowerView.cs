using System.Numerics;
using Engine;
using Game.Common.Entities;

namespace KrobleView.MatchView.Bullets;

/// <summary>Follows the muzzle of a player's weapon on the visible side of the figure.</summary>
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
        // Weapon views may outlive the figure.
        foreach (var child in _children)
        {
            if (child.ChildTransform.SceneObject.IsAlive())
                child.ChildTransform.SetParent(ViewManager.GameRoot);
        }
        _children.Clear();
        base.OnFinish();
    }

    /// <param name="newChild">The transform to attach to the muzzle.</param>
    /// <param name="childOffset">The offset from the muzzle, in units: X along the barrel, and Y upwards, whichever side the player faces.</param>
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
