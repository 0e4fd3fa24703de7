/*
 * Plays the camera move that opens the tutorial, as a coroutine started by the step's signal.
 * Intro takes the player view away from the camera and the model away from the player view, so
 * that it can move both itself, and gives them back at the end. The camera travels for the whole
 * time, with a soft start and stop, while the player walks only in the last part.
 */
using System.Numerics;
using Engine;
using Game.Client.Fight.Tutorial.Client.ScenarioSteps.Animations;
using Game.Client.Vellum.GameViewEvents.Snapshots;
using Game.Common.Definitions;
using Game.Common.Entities;
using KrobleView;
using KrobleView.MatchView;
using Screens.Events;

namespace Game.Client.Vellum.Fight.Tutorial.MatchScenarios.TutorialAnimations;

/// <summary>The intro: the camera moves from elsewhere to the player, who walks backwards to the start position.</summary>
public sealed partial class TutorialIntroScenarioStepView : View<TutorialIntroScenarioStep>
{
    /// <summary>
    /// Used twice: the first 20% of the time speeds up, the last 20% slows down, and the 60%
    /// between run at top speed.
    /// </summary>
    private const float AccelerationShare = 0.2f;
    private const float CameraDistance = 20f;

    private bool _isAnimationInProgress;

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.StartSignal).Called(() =>
        {
            if (!_isAnimationInProgress)
                StartRoutine(Intro());
        });
    }

    /// <summary>
    /// Returns the top speed and the acceleration for the same distance and duration, if speeding up and slowing down each take the given share of
    /// the time.
    /// </summary>
    internal static (float Peak, float Acceleration) ConvertConstSpeedToAccelerated(float averageSpeed, float totalDuration, float share)
    {
        if (share is < 0f or > 1f)
            throw new ArgumentException("Duration in percent mast be between 0 and 1");
        // Without ramps the speed is constant, and the division below would be by zero.
        if (share == 0f)
            return (averageSpeed, 0f);
        // The two ramps together cover as much ground as one share of the time at full speed, so
        // distance = peak * duration * (1 - share). An average of 10 over 5 s with a share of 0.2
        // gives a peak of 12.5 and an acceleration of 12.5, and the distance is still 50.
        var peak = averageSpeed / (1f - share);
        return (peak, peak / (totalDuration * share));
    }

    private IEnumerator<Wait> Intro()
    {
        _isAnimationInProgress = true;
        var settings = BaseDataFacade.Instance.TutorialDef;
        var started = Time.Now;
        var camera = this.GetAll<GameCamera>()[0];
        var start = new Vector2(settings.CameraStartXPosition, 0f);
        PlaceCamera(camera, start);
        // The camera may not have its player view yet, so it is held at the start point until it
        // does.
        while (camera.PlayerView is null)
        {
            yield return Wait.Frame;
            PlaceCamera(camera, start);
        }
        var player = camera.PlayerView;
        camera.PlayerView = null;
        PlaceCamera(camera, start);
        while (!player.IsEnabled)
            yield return Wait.Frame;

        // The real position is the target of both moves, so it is read before the view is put at
        // the start of the walk.
        var playerPosition = player.Transform.Position2d();
        var model = player.Model;
        player.Model = null;
        TurnRound(player, isTurned: true);
        new GameViewEventCurrentPlayerDeadSnapshot(false).Publish();
        var walkStart = settings.BacksAwayPosition.ToVellum();
        var playerSpeed = Vector2.Distance(playerPosition, walkStart) / settings.PlayerBacksAwayDuration;
        player.Transform.Position = new Vector3(walkStart, 0f);

        var total = settings.CameraTransitDuration + settings.PlayerBacksAwayDuration;
        var (peak, acceleration) = ConvertConstSpeedToAccelerated(Vector2.Distance(playerPosition, start) / total, total, AccelerationShare);
        // Counted from the start of the coroutine, so the time spent waiting for the player is
        // included.
        while (Time.Now - started < settings.FirstHintDuration)
            yield return Wait.Frame;
        for (var passed = 0f; passed <= total;)
        {
            yield return Wait.Frame;
            passed += Time.DeltaTime;
            var speed = passed <= AccelerationShare * total ? Math.Min(passed * acceleration, peak)
                : passed >= (1f - AccelerationShare) * total ? peak - ((passed - ((1f - AccelerationShare) * total)) * acceleration)
                : peak;
            // The last frame can overshoot the total, which makes the speed negative. With a total
            // of 5 s and 12.5 for both peak and acceleration, 5.1 s gives -1.25, and the camera
            // would move away from its target.
            if (speed >= 0f)
                PlaceCamera(camera, MoveTowards(camera.Transform.Position2d(), playerPosition, speed * Time.DeltaTime));
            if (passed <= settings.CameraTransitDuration)
                continue;
            player.Transform.Position = new Vector3(MoveTowards(player.Transform.Position2d(), playerPosition, playerSpeed * Time.DeltaTime), 0f);
            player.WalkBackwards(playerSpeed);
        }
        TurnRound(player, isTurned: false);
        player.Model = model;
        camera.PlayerView = player;
        _isAnimationInProgress = false;
    }

    private static void PlaceCamera(GameCamera camera, Vector2 position)
    {
        camera.Position = position;
        camera.Transform.Position = new Vector3(position, -CameraDistance);
    }

    private static void TurnRound(PlayerView player, bool isTurned)
    {
        var scale = player.Transform.LocalScale;
        player.Transform.LocalScale = scale with { X = isTurned ? -Math.Abs(scale.X) : Math.Abs(scale.X) };
    }

    /// <summary>
    /// The comparison also catches equal points, whose difference can't be normalized.
    /// </summary>
    private static Vector2 MoveTowards(Vector2 from, Vector2 to, float maxDistance) =>
        Vector2.Distance(from, to) <= maxDistance ? to : from + (Vector2.Normalize(to - from) * maxDistance);
}
