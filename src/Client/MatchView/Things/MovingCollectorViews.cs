/*
 * Shows the collectors that move through the arena, a llama and a train, together with the places
 * they have to reach. Both follow their model's position through a rule and Update: the llama by a
 * velocity and a movement helper, the train by closing part of the gap each time. The llama's view
 * also owns the arrow that points to the goal, and picks its animation, sound and informer at
 * short intervals. Goal zones and checkpoints stand still, so they set up everything in OnStart.
 * The collector views are reused, so OnReturningToGame must reset what the last use left behind.
 */
using System.Numerics;
using Client.Hud.Messages;
using Client.Hud.World;
using Core.Logging;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Skeletons;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects;
using Game.Common.Entities;
using KrobleView;
using KrobleView.Animations.Implementations;
using KrobleView.MatchView;
using KrobleView.MatchView.Helpers;
using KrobleView.MatchView.InteractiveObjects;
using KrobleView.Services;
using Screens.Events;
using Screens.Widgets.Tweens;

namespace Game.Client.Vellum.Fight.MatchView.InteractiveObjects;

/// <summary>The view of a llama, which follows the player who leads it.</summary>
public sealed partial class PulledCollectorView : StationView<PulledCollectorView, PulledCollector>, ICollectorView
{
    // The size of the ring on the floor, relative to the distance within which players can lead the llama.
    private const float RingShare = 0.8f;

    // In seconds. With shorter intervals, the llama would flicker when players cross the edge of the ring.
    private const float DecisionDelay = 0.4f;

    private LamaInformerWidget _informer = null!;
    private PulledCollectorDirectionInformerView _arrow = null!;
    private FlipDirectionWithHysteresis _flip = new();
    /// <summary>
    /// Exists only between OnReturningToGame and OnReturningToPool, so Update checks IsInGame
    /// before using it.
    /// </summary>
    private ViewForwardMoveHelper? _movement;
    /// <summary>
    /// Written by the position rule and read by the movement helper's callback.
    /// </summary>
    private Vector2 _velocity;
    /// <summary>
    /// Counts down in Update. Zero makes the next Update decide at once.
    /// </summary>
    private float _untilDecision;
    /// <summary>
    /// The name of the animation shown last. Null makes the next Show apply its choice in any case.
    /// </summary>
    private string? _shown;

    /// <summary>The name of the ring's graphics, or null if it is the same as the llama's.</summary>
    [Authored(false)]
    public string? BlinkGraphicName { get; set; }

    public override int InLayerOrder => 2;

    protected override string BlinkSkeltaResourceId => $"skeltas_collectors_{BlinkGraphicName ?? GraphicsName}_blink";

    protected override string SoundName => "Lama";

    protected override Game.Common.Base.Vector2 ModelPosition => Model!.Position;

    protected override bool IsActive => Model is { IsCollecting: true };

    protected override bool IsForced => Model is { ForceDestroy: true };

    public override void OnStart()
    {
        base.OnStart();
        MarkOnMap("mode_lama");
        _informer = ShowOver<LamaInformerWidget>("LamaInformer");
        // The arrow is a view of its own, so OnFinish has to destroy it.
        _arrow = this.Create<PulledCollectorDirectionInformerView>();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        // Sets the velocity from the view's position towards the model's new one, so the view
        // steers back to the model even if it has drifted.
        context.For(this).On(view => view.Model!.Position).BindToValue(position =>
        {
            if (Model is not { } llama)
                return;
            var (offset, speeds) = (position.ToVellum() - Transform.Position2d(), llama.Info.Speed);
            // Speed levels count from 1, the table from 0. With speeds 2 and 3.5, level 1 gives 2,
            // level 2 gives 3.5, level 5 is clamped to 3.5 and level 0 to 2. An empty table gives
            // 0.
            var speed = speeds.Length == 0 ? 0f : speeds[Math.Clamp(llama.MovementSpeed - 1, 0, speeds.Length - 1)];
            // Normalizing a zero vector would give NaN, so no offset means no velocity.
            _velocity = offset == default ? default : Vector2.Normalize(offset) * speed;
        });
    }

    public override void OnFinish()
    {
        // The arrow may already have been destroyed by the time the llama's view finishes.
        if (_arrow.IsAlive())
            _arrow.DestroySelf();
        base.OnFinish();
    }

    public override void OnReturningToGame()
    {
        _velocity = default;
        _flip = new FlipDirectionWithHysteresis();
        _shown = null;
        _untilDecision = 0f;
        // Fits the ring to this model: an activation distance of 5 gives a scale of 4.
        Lights!.Transform.LocalScale = new Vector3(new Vector2(Model!.Info.ActivationDistance * RingShare), 1f);
        _informer.SceneObject.SetActive(true);
        // The callback hands the helper the model's position and the latest velocity. The helper
        // is built anew for each use because it takes the current model.
        _movement = new ViewForwardMoveHelper(
            helper => (helper.ViewPosition, helper.ViewVelocity) = (Model!.Position.ToVellum(), _velocity), Transform, Model, smoothMovement: true);
        // Starts at the model's position, not where the previous use ended.
        _movement.SetStart(Model.Position.ToVellum());
        base.OnReturningToGame();
        GameEventMainHUDMessage.CoopLama_Appear().Publish();
    }

    public override void OnReturningToPool()
    {
        base.OnReturningToPool();
        // The helper belongs to the model of the use that has just ended.
        _movement = null;
    }

    protected override void AppearWithAnimation()
    {
        new GameViewEventInteractiveObjectSingle("Lama/Appear", Transform.Position).Publish();
        BlinkController.PlayOnce("appear", 2);
    }

    /// <summary>
    /// Empty because Update already shows the state, through Show and at intervals of
    /// DecisionDelay.
    /// </summary>
    protected override void UpdateActive()
    {
    }

    /// <summary>
    /// Returns how many seconds the farewell takes: 1.2 for "happy" and 0.8 for "disappear" give 2.
    /// A forced removal skips animations and sounds and returns 0. An animation without an entry
    /// counts as 0.
    /// </summary>
    protected override float Disappear()
    {
        _arrow.Hide();
        _informer.SceneObject.SetActive(false);
        Lights!.Transform.SceneObject.SetActive(false);
        if (IsForced)
            return 0f;
        new GameViewEventInteractiveObjectSingle("Lama/Happy", Transform.Position).Publish();
        var happyDuration = AnimationController.PlayOnce("happy", 0, returnToSetupPose: false)?.Duration ?? 0f;
        // The sound is tied to the start of the queued animation, so it comes after "happy" has
        // ended.
        var last = AnimationController.QueueAnimation(
            "disappear", 0, onStart: _ => new GameViewEventInteractiveObjectSingle("Lama/Disappear", Transform.Position).Publish());
        return happyDuration + (last?.Duration ?? 0f);
    }

    /// <summary>
    /// Ends the loop that Show started under ActiveSound.
    /// </summary>
    protected override void EndSounds() => new GameViewEventDynamicInteractiveObjectLoop(ActiveSound).Publish();

    protected override void Update()
    {
        base.Update();
        if (!IsInGame || Model is not { } llama)
            return;
        // Movement runs in every Update to stay smooth. Only the choice of arrow, animation and
        // direction waits for the delay.
        _movement!.Update();
        _untilDecision -= Time.DeltaTime;
        if (_untilDecision <= 0f)
        {
            _untilDecision = DecisionDelay;
            _arrow.UpdateState(llama.OwnerTeamId);
            Show(llama);
            // The figure is flipped when it faces left. The hysteresis object keeps its state
            // between calls, so it must not be recreated here.
            AnimationController.SetFlip(!_flip.UpdateIsRight(_velocity, isAimed: false));
        }
        // Runs outside the delay, because the arrow has to keep up with the moving llama.
        _arrow.UpdatePointer(Transform.Position2d());
    }

    private void Show(PulledCollector llama)
    {
        // A llama that isn't collecting is idle whatever its speed. Otherwise level 0 waits, level
        // 1 walks, and level 2 or more runs.
        var (name, sound) = (llama.IsCollecting, llama.MovementSpeed) switch
        {
            (false, _) => ("idle", "Lama/Idle"),
            (_, < 1) => ("idleActive", "Lama/IdleActive"),
            (_, 1) => ("move1", "Lama/Move1"),
            _ => ("move2", "Lama/Move2"),
        };
        // Without this, the animation and its sound loop would start again at every decision.
        if (name == _shown)
            return;
        _shown = name;
        if (name == "idleActive")
            _informer.SwitchToQuestion();
        else if (name == "move2")
            _informer.SwitchToFast();
        else
            _informer.SwitchToNormal();
        AnimationController.SwitchTo(name);
        BlinkController.SwitchTo(llama.IsCollecting ? "active" : "passive");
        // The old loop must end before the next starts, since both use ActiveSound.
        EndSounds();
        new GameViewEventDynamicInteractiveObjectLoop(sound, Transform, ActiveSound).Publish();
    }
}

/// <summary>An arrow beside the llama that points to the goal, while the current player's team leads it.</summary>
public sealed partial class PulledCollectorDirectionInformerView : View
{
    private const float ArrowOffset = 2.6f;
    private const float Size = 0.6f;

    // The arena is seen at an angle, so vertical distances look shorter.
    private const float IsometricCoefficient = 0.77f;

    /// <summary>
    /// The goal's position, kept once it has been found.
    /// </summary>
    private Vector2? _goal;

    [Authored(false)]
    public IPlayerTeamInfoService PlayerTeamInfoService { get; private set; } = null!;

    public override void OnStart()
    {
        base.OnStart();
        var arrow = SceneObject.AddComponent<SpriteRenderer>();
        arrow.Sprite = SpriteLibrary.Find("minimap_arrow");
        // Scales by the longer side, so the proportions stay: a sprite of 1.2 by 0.8 is scaled by
        // 0.5 and drawn at 0.6 by 0.4.
        Transform.LocalScale = new Vector3(Size / Math.Max(arrow.Sprite.Size.X, arrow.Sprite.Size.Y));
        SceneObject.SetLayer(SortingLayer.Traps, 0);
        SceneObject.SetActive(false);
    }

    /// <summary>Shows or hides the arrow, depending on the team that leads the llama.</summary>
    public void UpdateState(int currentCollectorTeamId)
    {
        if (!this.GetAll<PlayerView>().Exists(static view => view.IsCurrent))
            Log.Error("Current client wasn't found");
        // NoTeam is ruled out first, so it is never cast to a byte and looked up as a team.
        var isActive = currentCollectorTeamId != PulledCollector.NoTeam && PlayerTeamInfoService.IsCurrentPlayerTeam((byte)currentCollectorTeamId);
        // Searches the zones only until one is found. While none is, the goal stays null, the
        // arrow stays hidden, and the next call searches again.
        if (isActive)
            _goal ??= this.GetAll<PulledCollectorGoalZone>().Find(zone => zone.Info?.TeamId == currentCollectorTeamId)?.Info?.Position.ToVellum();
        if (isActive && _goal is null)
            Log.Error("There no closest to play team zone found");
        SceneObject.SetActive(isActive && _goal is not null);
    }

    public void Hide() => SceneObject.SetActive(false);

    public void UpdatePointer(Vector2 collector)
    {
        // If the llama stands exactly on the goal there is no direction, and normalizing would
        // give NaN. The arrow then keeps its last place.
        if (!SceneObject.IsActiveSelf || _goal is not { } goal || goal == collector)
            return;
        var direction = Vector2.Normalize(goal - collector);
        // Moves the arrow on an ellipse around the llama: 2.6 units away for a goal to the side,
        // but about 2 for one straight above.
        Transform.Position = new Vector3(collector + direction * ArrowOffset * new Vector2(1f, IsometricCoefficient), 0f);
        // The picture points up.
        Transform.Rotation = new Vector2(direction.Y, -direction.X).DirectionToRotation();
    }
}

/// <summary>The view of the place where a team has to bring the llama.</summary>
public sealed partial class PulledCollectorGoalZoneView : SkeltaView<PulledCollectorGoalZone>
{
    private const float DrawnRadius = 2f;
    private const float MarkSize = 3f;

    public override string SkeltaResourceId => "skeltas_collectors_goal_ring";

    public override SortingLayer SortingLayer => SortingLayer.Collectors;

    [Authored(false)]
    public IPlayerTeamInfoService PlayerTeamInfoService { get; private set; } = null!;

    public override void OnStart()
    {
        base.OnStart();
        var info = Model!.Info!;
        Transform.Position = new Vector3(info.Position.ToVellum(), 0f);
        // The picture has a radius of 2 at scale 1, so a zone with radius 3 is scaled by 1.5.
        Transform.LocalScale = new Vector3(new Vector2(info.Radius / DrawnRadius), 1f);
        var color = PlayerTeamInfoService.GetTeamColorByTeamId((byte)info.TeamId);
        MapMarks.AddPicture(SceneObject, SpriteLibrary.Find("minimap_circle"), MarkSize, 100).Color = color;
        // Only the current player's own goal gets the home mark.
        if (PlayerTeamInfoService.IsCurrentPlayerTeam((byte)info.TeamId))
            MapMarks.AddPicture(SceneObject, SpriteLibrary.Find("minimap_home"), MarkSize * 0.8f, 101);
        var rim = new SceneObject("Rim").AddComponent<SpriteRenderer>();
        // Without keepWorld the rim takes on the zone's scale. Its width of 4 becomes 6 for a
        // radius of 3, which matches the zone's diameter.
        rim.Transform.SetParent(Transform, keepWorld: false);
        MapMarks.Show(rim, SpriteLibrary.Find("minimap_circle"), DrawnRadius * 2f);
        rim.Color = color.WithAlpha(0.25f);
        rim.SortingOrder = -1;
        AnimationController.SwitchTo(PlayerTeamInfoService.IsCurrentPlayerTeam((byte)info.TeamId) ? "active" : "passive");
    }
}

/// <summary>The view of a train, which drives on when players bring krobles to it.</summary>
public sealed partial class PushedCollectorView : StationView<PushedCollectorView, PushedCollector>, ICollectorView
{
    // The share of the remaining distance that the view moves in each frame.
    private const float MovementShare = 0.5f;

    private GraveInformerWidget _informer = null!;
    /// <summary>
    /// Where the train is heading. The position rule sets it and Update closes the gap.
    /// </summary>
    private Vector2 _targetPosition;

    [Authored(false)]
    public ITweenManager TweenManager { get; private set; } = null!;

    protected override string SoundName => "Collector";

    protected override Game.Common.Base.Vector2 ModelPosition => Model!.Position;

    protected override bool IsActive => Model is { IsCollecting: true };

    protected override bool IsForced => Model is { ForceDestroy: true };

    public override void OnStart()
    {
        base.OnStart();
        MarkOnMap("mode_train");
        _informer = ShowOver<GraveInformerWidget>("TrainInformer");
        _informer.Initialize(TweenManager);
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.Position).BindToValue(position =>
        {
            // A dead train keeps its last target, so later position changes don't move the view.
            if (Model is { IsDead: false })
                _targetPosition = position.ToVellum();
        });
        context.For(this).On(view => view.Model!.CollectedCount).BindToValue(count =>
        {
            _informer.CurrentKrobleCount = count;
            PlayTransfer();
        });
        context.For(this).On(view => view.Model != null && view.Model.IsCollecting).BindToValue(_ => UpdateActive());
    }

    public override void OnReturningToGame()
    {
        // Set before the base call, so that the view isn't drawn towards the target of its
        // previous use.
        _targetPosition = ModelPosition.ToVellum();
        base.OnReturningToGame();
    }

    protected override void Update()
    {
        base.Update();
        // Halves the gap each time: from 4 units away it goes to 2, then 1, then 0.5. The steps
        // shrink, so the train slows down softly as it arrives.
        if (IsInGame)
            Transform.Position = new Vector3(Vector2.Lerp(Transform.Position2d(), _targetPosition, MovementShare), 0f);
    }
}

/// <summary>The view of a checkpoint, which adds time and disappears when the train reaches it. The final one stays: it marks the finish.</summary>
public sealed partial class PushedCollectorCheckpointView : SkeltaView<PushedCollectorCheckpoint>
{
    private const float Size = 0.75f;

    // Relative to the view, which is scaled down.
    private const float MarkSize = 1.6f / Size;

    private static readonly Color ColorFinal = new(0f, 0f, 1f);
    private static readonly Color ColorRegular = new(0.98828125f, 0.26171875f, 0.78125f);

    public override string SkeltaResourceId => "skeltas_collectors_tube_blink";

    public override SortingLayer SortingLayer => SortingLayer.Collectors;

    public override void OnStart()
    {
        base.OnStart();
        Transform.Position = new Vector3(Model!.Position.ToVellum(), 0f);
        Transform.LocalScale = new Vector3(Size, Size, 1f);
        // A checkpoint without info counts as a regular one.
        var isFinal = Model.Info is { IsFinal: true };
        // Only a skeleton can be tinted here. White leaves a regular checkpoint in its own
        // colours, while its map mark below gets ColorRegular.
        if (Renderer is SkeletonAnimation figure)
            figure.Color = isFinal ? ColorFinal : Color.White;
        AnimationController.SwitchTo("active");
        // The view's scale of 0.75 cancels the division in MarkSize, so the mark ends up 1.6 units
        // wide.
        MapMarks.AddPicture(SceneObject, SpriteLibrary.Find("minimap_circle"), MarkSize, 100).Color = isFinal ? ColorFinal : ColorRegular;
        if (isFinal)
            MapMarks.AddPicture(SceneObject, SpriteLibrary.Find("minimap_home"), MarkSize * 1.5f, 101);
    }
}
