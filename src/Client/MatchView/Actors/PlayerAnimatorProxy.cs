/*
 * Makes the front and back skeletons act as one figure with a single visible side. Setting
 * CurrentPose, directly or through SetDirectionSector, swaps the scene objects, the bone followers
 * and the side that CurrentController returns. The gun is aimed on the visible side only, while
 * weapon attachments and followers are kept on both, so that they are right after a swap. Ink is
 * put on the front skeleton alone, which is why DefaultState forces the front while it is active.
 */
using System.Numerics;
using Engine;
using Game.Common.Definitions.Models;
using KrobleView.Animations.Interfaces;
using KrobleView.Effects;
using Screens.Skeletons;

namespace KrobleView.Animations.Implementations;

public enum Pose
{
    Front = 0,
    Back = 1,
}

/// <summary>The front and back skeletons of a player's figure, of which one is visible.</summary>
internal sealed class PlayerAnimatorProxy
{
    private const string GunBoneName = "gun_bone";
    private const string IkGunBoneName = "IK_GUN";
    private const string InkPicture = "ink";

    /// <summary>The weapon slots. Each slot's attachment has the same name.</summary>
    private static readonly string[] Weapons = ["gun", "gun_rage"];

    private readonly IReadOnlyDictionary<PlayerSkeletonSlot, string> _slotNames;
    /// <summary>
    /// Each attached object has a follower on either side, and only the one on the visible side is
    /// enabled.
    /// </summary>
    private readonly List<(SceneObject Follower, ISkeltaSkeletonBoneFollower Front, ISkeltaSkeletonBoneFollower Back)> _followers = [];
    /// <summary>
    /// Agrees with the constructor, which hides the back. Otherwise the first change of pose could
    /// be skipped as no change.
    /// </summary>
    private Pose _currentPose = Pose.Front;

    public PlayerAnimatorProxy(
        ISkeltaSkeletonAnimation front, ISkeltaSkeletonAnimation back, IReadOnlyDictionary<PlayerSkeletonSlot, string> slotNames)
    {
        _slotNames = slotNames;
        (FrontController, BackController) = (new SkeletonAnimationController(front), new SkeletonAnimationController(back));
        PaintingEffectFront = front.SceneObject.GetOrAddComponent<PaintingEffect>();
        PaintingEffectBack = back.SceneObject.GetOrAddComponent<PaintingEffect>();
        back.SceneObject.SetActive(false);
    }

    public SkeletonAnimationController FrontController { get; }

    public SkeletonAnimationController BackController { get; }

    public PaintingEffect PaintingEffectFront { get; }

    public PaintingEffect PaintingEffectBack { get; }

    public SkeletonAnimationController CurrentController => _currentPose == Pose.Front ? FrontController : BackController;

    public Pose CurrentPose
    {
        get => _currentPose;
        set
        {
            // More than a shortcut: the pose is set in each update of the default state, and
            // without this check a running attack would be stopped every time.
            if (_currentPose == value)
                return;
            var isFront = value == Pose.Front;
            FrontController.SceneObject!.SetActive(isFront);
            BackController.SceneObject!.SetActive(!isFront);
            SwitchBoneFollowers(isFront);
            // Has to come before the stops below, because CurrentController goes by this field.
            _currentPose = value;
            // Stop animations that this side was still playing when it was hidden.
            CurrentController.StopAnimationOnTrack(1);
            CurrentController.StopAnimationOnTrack(2);
        }
    }

    public void SetDirectionSector(PlayerDirectionSector sector, bool forceFrontPose)
    {
        // The forced front is tested first and wins over the sector. Otherwise UpSide and Up show
        // the back.
        CurrentPose = sector switch
        {
            _ when forceFrontPose => Pose.Front,
            PlayerDirectionSector.Up or PlayerDirectionSector.UpSide => Pose.Back,
            PlayerDirectionSector.Side or PlayerDirectionSector.DownSide or PlayerDirectionSector.Down => Pose.Front,
            _ => throw new ArgumentOutOfRangeException(nameof(sector), sector, null),
        };
    }

    /// <summary>Points the gun. The sign of X is ignored: the skeletons face right, and the whole player is mirrored to face left.</summary>
    public void SetGunDirection(Vector2 direction, bool isWeaponAimed)
    {
        // Without aim the gun points straight ahead. A zero direction gets the same, as it would
        // put the target onto the gun bone itself and give no direction.
        if (!isWeaponAimed || direction == default)
            direction = Vector2.UnitX;
        // A direction of (-0.6, 0.8) becomes (0.6, 0.8).
        direction.X = Math.Abs(direction.X);
        var skeleton = CurrentController.SkeletonAnimation!;
        // The target is set relative to where the gun bone is now, so it has to be moved again in
        // each update while the animation moves the bone.
        skeleton.SetBonePosition(IkGunBoneName, skeleton.GetBonePosition(GunBoneName) + direction);
    }

    public void ToggleShitEffect(bool isOn)
    {
        // Null empties the slot. The ink goes into each of the configured slots.
        foreach (var slot in _slotNames.Values)
            FrontController.SkeletonAnimation!.SetAttachment(slot, isOn ? InkPicture : null);
    }

    public void ToggleWeapon(bool isOn)
    {
        foreach (var weapon in Weapons)
        {
            // Both sides are changed, since a later change of pose doesn't repeat this.
            FrontController.SkeletonAnimation!.SetAttachment(weapon, isOn ? weapon : null);
            BackController.SkeletonAnimation!.SetAttachment(weapon, isOn ? weapon : null);
        }
    }

    public void FollowTheBone(SceneObject sceneObject, string boneName)
    {
        var (front, back) = (Follow(FrontController), Follow(BackController));
        // Kept together, so that a change of pose can switch both and UnFollowTheBone can dispose
        // both.
        _followers.Add((sceneObject, front, back));
        (front.IsEnabled, back.IsEnabled) = (_currentPose == Pose.Front, _currentPose == Pose.Back);

        ISkeltaSkeletonBoneFollower Follow(SkeletonAnimationController side)
        {
            var follower = side.SkeletonAnimation!.FollowBone(sceneObject, boneName);
            follower.FollowSkeletonFlip = false;
            return follower;
        }
    }

    public void UnFollowTheBone(SceneObject sceneObject, string boneName)
    {
        // Runs backwards, so that removing an entry doesn't shift those still to be checked. An
        // object attached twice to the same bone is released twice.
        for (var i = _followers.Count - 1; i >= 0; i--)
        {
            var (follower, front, back) = _followers[i];
            // The front's bone name is enough, because both followers were made with the same
            // name.
            if (follower != sceneObject || front.BoneName != boneName)
                continue;
            _followers.RemoveAt(i);
            front.Dispose();
            back.Dispose();
        }
    }

    /// <summary>
    /// Takes the new side as an argument, because CurrentPose calls it before the field is changed.
    /// </summary>
    private void SwitchBoneFollowers(bool isFront)
    {
        foreach (var (_, front, back) in _followers)
            (front.IsEnabled, back.IsEnabled) = (isFront, !isFront);
    }
}
