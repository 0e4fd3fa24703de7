/*
 * Follows the current player with an orthographic camera and answers where things appear in the
 * window. Awake builds two objects: the camera as a child of this view, and a sound listener that
 * stands alone. Each LateUpdate fits the visible size to the window, moves the listener, and then,
 * once CheckCamera has placed the view, glides towards the player and applies the shakes.
 * Following moves this view's own transform while shakes move only the child, so a shake never
 * shifts the point from which following continues. Queries about window parts convert them to
 * arena units through VisibleArea.
 */
using System.Numerics;
using Client.Hud.Sticks;
using Engine;
using Engine.Graphics;
using Engine.Input;
using Engine.Rendering;
using Engine.Sound;
using Engine.Ui;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Fight.GameModes;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Screens.Widgets.Tweens;

namespace KrobleView.MatchView;

public interface ICameraShakeManager
{
    void Shake(WeaponSkinDef.CameraShakeType shakeType, Vector2 position);
}

/// <summary>The camera that follows the current player and shakes with nearby events.</summary>
public sealed partial class GameCamera : View, ISingleton, ICameraShakeManager, IMatchCursor
{
    /// <summary>Half of the visible height, in units. Characters with a <c>CameraZoomOutSize</c> see more.</summary>
    internal const float CameraSize = 3.3f;

    // Wide windows show more at the sides, but only the area around the player in which enemies are active.
    private const float MaxWidth = 14f;

    // The minimum in very wide windows. With less, the clock would cover names, and enemies would attack from outside of the view.
    private const float MinSize = 2.9f;

    private const float CameraDistance = 20f;

    /// <summary>
    /// The share of the remaining distance covered per second: about 0.083 of it in a frame of 1/60
    /// s, and all of it in a frame of 0.2 s or longer.
    /// </summary>
    private const float FollowRate = 5f;
    private const float ZoomSeconds = 1f;
    private const int MinimapLayer = 8;

    // The areas that players, enemies and collectors cover including their names, from their feet upwards.
    private static readonly Vector2 BodySize = new(0.9f, 1.5f);
    private static readonly Vector2 CollectorSize = new(1.6f, 1.2f);

    // The area of the current player's informer, relative to the player's feet.
    private static readonly Rect NameArea = new(-0.7f, 1.35f, 1.6f, 0.5f);

    private readonly List<ShakeState> _shakes = [];
    private Transform _listener = null!;
    private ITween? _zoom;
    /// <summary>
    /// The wanted half height before FitSize limits it. The zoom tween writes it too.
    /// </summary>
    private float _size = 5f;

    [Tracked, Authored(false)] public partial PlayerView? PlayerView { get; set; }

    [Authored(false)]
    public ITweenManager TweenManager { get; private set; } = null!;

    [Authored(false)]
    public Camera Camera { get; private set; } = null!;

    /// <summary>The position of the camera while it follows the player.</summary>
    [Authored(false)]
    public Vector2 Position { get; set; }

    /// <summary>Whether the camera has been placed for the first time.</summary>
    [Authored(false)]
    public bool IsCameraReady { get; private set; }

    /// <summary>
    /// The lower left corner and full size of the view in arena units. It is read from the child
    /// camera, so it includes the current shake offset.
    /// </summary>
    private (Vector2 Corner, Vector2 Size) VisibleArea
    {
        get
        {
            var half = new Vector2(Camera.OrthographicSize * Camera.Aspect, Camera.OrthographicSize);
            return (Camera.Transform.Position2d() - half, half * 2f);
        }
    }

    Vector2 IMatchCursor.Offset =>
        PlayerView.IsAlive() ? Camera.ScreenToWorld(GameInput.MousePosition) - PlayerView!.Transform.Position2d() : default;

    /// <summary>
    /// Only queues the shake. Its time starts to run when LateUpdate reaches ProcessShakes, so it
    /// keeps its full duration until the camera follows a player.
    /// </summary>
    public void Shake(WeaponSkinDef.CameraShakeType shakeType, Vector2 position)
    {
        switch (shakeType)
        {
            case WeaponSkinDef.CameraShakeType.Hard:
                _shakes.Add(ShakeState.MakeHard(position));
                break;
            case WeaponSkinDef.CameraShakeType.Medium:
                _shakes.Add(ShakeState.MakeMedium(position));
                break;
            case WeaponSkinDef.CameraShakeType.Soft:
                _shakes.Add(ShakeState.MakeSoft(position));
                break;
        }
    }

    /// <summary>
    /// The part is given in shares of the window, from (0, 0) at the lower left to (1, 1) at the
    /// upper right.
    /// </summary>
    public bool IsOwnNameIn(Rect part)
    {
        if (!PlayerView.IsAlive())
            return false;
        var feet = PlayerView!.Transform.Position2d();
        return ToArena(part).Overlaps(new Rect(NameArea.X + feet.X, NameArea.Y + feet.Y, NameArea.Width, NameArea.Height));
    }

    public bool IsAnybodyIn(Rect part)
    {
        var area = ToArena(part);
        foreach (var player in this.GetAll<Player>())
        {
            if (!player.IsDead && IsIn(player.Position, BodySize))
                return true;
        }
        foreach (var toy in this.GetAll<Enemy>())
        {
            if (!toy.IsDead && IsIn(toy.Position, BodySize))
                return true;
        }
        foreach (var llama in this.GetAll<PulledCollector>())
        {
            if (!llama.IsDead && IsIn(llama.Position, CollectorSize))
                return true;
        }
        // Unlike the groups above, these count without a check for being dead.
        foreach (var train in this.GetAll<PushedCollector>())
        {
            if (IsIn(train.Position, CollectorSize))
                return true;
        }
        return false;

        // The feet are the middle of the lower edge: feet at (2, 1) with BodySize cover x from
        // 1.55 to 2.45 and y from 1 to 2.5.
        bool IsIn(Game.Common.Base.Vector2 feet, Vector2 size) => area.Overlaps(new Rect(feet.x - size.X * 0.5f, feet.y, size.X, size.Y));
    }

    /// <summary>
    /// The inverse of ToArena. Places out of view give values below 0 or above 1.
    /// </summary>
    public Vector2 ToWindow(Vector2 place)
    {
        var (corner, size) = VisibleArea;
        return (place - corner) / size;
    }

    /// <summary>Returns the camera size for an aspect ratio; wide windows get a smaller one.</summary>
    internal static float FitSize(float size, float aspect) => Math.Min(size, Math.Max(MinSize, MaxWidth / 2f / aspect));

    /// <summary>Mutes the arena for good.</summary>
    public void StopListening() => _listener.SceneObject.SetActive(false);

    public void SetPosition(Vector2 position) => Transform.Position = new Vector3(position, -CameraDistance);

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For<GameModeBase>().When(LifetimeEventType.Created).Do(_ => _size = CameraSize);
    }

    public override void OnFinish()
    {
        _zoom?.Kill();
        // The listener is not a child of this view, so it has to be destroyed separately, unless
        // that has already happened.
        if (_listener.SceneObject.IsAlive())
            _listener.SceneObject.Destroy();
        base.OnFinish();
    }

    /// <summary>Places the camera as soon as the player has appeared. Returns whether that has happened.</summary>
    public bool CheckCamera()
    {
        if (IsCameraReady)
            return true;
        if (PlayerView?.Model is not { } player)
            return false;
        var isTutorial = RoomIdentity.GameMode is GameModeCode.Tutorial or GameModeCode.TutorialBattle;
        // Tutorials wait for the server state, other modes for a player who isn't dead.
        if (isTutorial ? player.ServerState is null : player.IsDead)
            return false;
        // Jumps instead of gliding. If there is a camera spawn, the view starts there and then
        // glides to the player.
        SetPosition((InteractiveObjectSettings.CameraSpawn?.Position ?? player.Position).ToVellum());
        ZoomOut(player.Profile!.CharacterDef.CameraZoomOutSize);
        return IsCameraReady = true;
    }

    protected override void Awake()
    {
        var cameraObject = new SceneObject("BattleCamera");
        cameraObject.Transform.SetParent(Transform, keepWorld: false);
        Camera = cameraObject.AddComponent<Camera>();
        (Camera.Clear, Camera.BackgroundColor) = (CameraClear.Color, new Color(0.45f, 0.68f, 0.3f));
        Camera.CullingMask = Canvas.WorldLayers & ~(1 << MinimapLayer);
        _listener = new SceneObject("SoundListener").Transform;
        _listener.SceneObject.AddComponent<SoundListener>();
    }

    protected override void LateUpdate()
    {
        // At a size of 3.3, an aspect of 16:9 keeps 3.3, 2.4 gives 7 / 2.4 = 2.92, and 3 gives the
        // minimum of 2.9.
        Camera.OrthographicSize = FitSize(_size, Camera.Aspect);
        // Adding the distance cancels the camera's depth, which puts the listener on the arena
        // plane at z = 0.
        _listener.Position = Transform.Position + new Vector3(0f, 0f, CameraDistance);
        if (PlayerView is not { } followed || !followed.IsAlive() || !CheckCamera())
            return;
        Position = Vector2.Lerp(Transform.Position2d(), followed.Transform.Position2d(), Math.Clamp(Time.DeltaTime * FollowRate, 0f, 1f));
        SetPosition(Position);
        ProcessShakes();
    }

    private Rect ToArena(Rect windowArea)
    {
        var (corner, size) = VisibleArea;
        return Rect.FromMinMax(corner + windowArea.Min * size, corner + windowArea.Max * size);
    }

    /// <summary>
    /// The size is added to CameraSize: 1.2 leads to 4.5, which FitSize still caps at about 3.94
    /// for 16:9. Zero or less changes nothing.
    /// </summary>
    private void ZoomOut(float size)
    {
        if (size <= 0f)
            return;
        _zoom = TweenManager.BuildTween().Float(_size, size + CameraSize, ZoomSeconds, value => _size = value, Ease.EaseOutQuad);
        _zoom.Play();
    }

    private void ProcessShakes()
    {
        if (_shakes.Count == 0)
            return;
        var force = 0f;
        for (var i = 0; i < _shakes.Count; i++)
        {
            var shake = _shakes[i];
            force += shake.Advance(Time.DeltaTime, Position);
            // ShakeState is a struct, so the advanced copy must be written back or its time would
            // never run down.
            _shakes[i] = shake;
        }
        _shakes.RemoveAll(static shake => shake.CurrentTime <= 0f);
        // The offset is reset with the last shake, because the early return above would otherwise
        // leave the camera displaced. The lower limit of 0 matters when a shake overshoots its end
        // and adds a negative force.
        Camera.Transform.LocalPosition = _shakes.Count == 0
            ? Vector3.Zero
            : new Vector3(RandomPoint.InUnitCircle() * Math.Clamp(force, 0f, ShakeState.MaxShakeForce), 0f);
    }
}
