/*
 * Moves a pooled view to its receiver in hops and hands it back to the pool on arrival.
 * OnReturningToGame arms the jump and clears IsDead. From then on, each Update moves the view over
 * the ground toward Target and separately lifts Graphics along a falling arc. The view leaves
 * through ReturnToPool once it has landed near the receiver or the receiver is gone.
 */
using System.Numerics;
using Engine;
using Game.Common.Entities;
using Game.Common.Fight.Helpers;

namespace KrobleView.MatchView.Effects;

/// <summary>Shows a pickup or kroble that hops to its receiver.</summary>
public sealed partial class PickupEffectView : SkeltaView, IPoolable<PickupEffectView>
{
    private const float Gravity = -100f;
    private const float HopHeight = 1f;
    private const float FirstHeight = 0.1f;
    private const float CarryHeight = 0.4f;
    private const float ArrivalDistance = 0.5f;
    private const float FollowRate = 5f;

    private float _jumpSpeed;
    private float _height;

    /// <summary>
    /// True from the start, so Update does nothing until the pool has called OnReturningToGame.
    /// </summary>
    [Authored(false)]
    public bool IsDead { get; private set; } = true;

    /// <summary>The receiver.</summary>
    [Authored(false)]
    public Transform? Target { get; set; }

    [Authored(false)]
    public string ResourceId { get; set; } = "";

    [Tracked, Authored(false)] public partial ModelPool<PickupEffectView>? Pool { get; set; }

    public override string SkeltaResourceId => ResourceId;

    public override SortingLayer SortingLayer => SortingLayer.VfxAlphaBlend;

    public override void OnStart()
    {
        base.OnStart();
        AnimationController.SwitchTo("idle");
    }

    /// <summary>
    /// The start speed is what it takes to rise by HopHeight: sqrt(2 * 100 * 1) is about 14.1. The
    /// height starts at 0.1, so it peaks near 1.1, and CarryHeight lifts the drawn graphics to
    /// about 1.5.
    /// </summary>
    public void OnReturningToGame()
    {
        IsDead = false;
        SceneObject.SetActive(true);
        (_jumpSpeed, _height) = (MathF.Sqrt(-2f * Gravity * HopHeight), FirstHeight);
        Graphics!.LocalPosition = Vector3.Zero;
    }

    public void OnReturningToPool()
    {
        IsDead = true;
        SceneObject.SetActive(false);
        (_jumpSpeed, _height) = (0f, 0f);
        Graphics!.LocalPosition = Vector3.Zero;
    }

    /// <summary>
    /// Without a pool this does nothing, and the view stays in the game.
    /// </summary>
    public void ReturnToPool() => Pool?.Return(this);

    protected override void Update()
    {
        if (IsDead)
            return;
        SkeletonAnimation!.IsEnabled = Renderer!.IsVisible;
        if (Target is null || !Target.SceneObject.IsAlive())
        {
            ReturnToPool();
            return;
        }
        var (position, target) = (Transform.Position2d(), Target.Position2d());
        // The height drops below zero only after the hop, so a pickup that starts right beside its
        // receiver still completes the jump.
        if (_height < 0f && Vector2.Distance(position, target) < ArrivalDistance)
        {
            ReturnToPool();
            return;
        }
        // Covers a share of the remaining distance: a frame of 0.02 s gives 10 %. The clamp
        // matters for frames over 0.2 s, where the share would exceed 1.
        Transform.Position = new Vector3(Vector2.Lerp(position, target, Math.Clamp(Time.DeltaTime * FollowRate, 0f, 1f)), 0f);
        _jumpSpeed += Gravity * Time.DeltaTime;
        _height += _jumpSpeed * Time.DeltaTime;
        Graphics!.LocalPosition = new Vector3(0f, _height + CarryHeight, 0f);
    }
}
