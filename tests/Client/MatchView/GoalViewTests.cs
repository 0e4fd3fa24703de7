/*
 * Plays a match of the llama mode and compares its goals, the llama, its informer and the arrow to
 * the goal with the state of their models. Views are created by hand from models that the match
 * already has in its domain. The test of the llama then writes to the client's model directly and
 * runs some ticks, so that the views can follow. Team 1 is the current player's, which decides
 * colours, the extra mark and whether the arrow is shown.
 */
using Client.Hud.World;
using Core.Rx;
using Engine.Graphics;
using Engine.Rendering;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.Fight.MatchView.InteractiveObjects;
using Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Helpers;
using KrobleView;
using KrobleView.Services;
using Screens.Events;

namespace Client.Tests.MatchView;

public sealed class GoalViewTests()
    : MatchViewTests(
        GameModeCode.CoopLama, TestGame.Location,
        new CoopLamaConfig { CollectorsToFinish = 2, KrobleRewards = [[0, 0, 0], [10, 5, 0], [20, 15, 5]] })
{
    /// <summary>Players who lead the llama to the wrong goal give the other team a point.</summary>
    [Fact]
    public void GoalsHaveTheColoursOfTheirTeams()
    {
        var teams = Container.GetSingleton<IPlayerTeamInfoService>();
        var (ownColor, enemyColor) = (teams.GetTeamColorByTeamId(1), teams.GetTeamColorByTeamId(2));
        Assert.NotEqual(ownColor, enemyColor);
        var pictures = new Dictionary<int, int>();
        foreach (var goal in Domain.All<PulledCollectorGoalZone>())
        {
            var view = Container.Create<PulledCollectorGoalZoneView>(view => view.Model = goal);
            // Opacity is levelled and white parts are dropped, so a goal that uses its team colour
            // at several opacities still yields one colour.
            var colors = view.SceneObject.GetComponentsInChildren<SpriteRenderer>()
                .Select(static part => part.Color.WithAlpha(1f))
                .Where(static color => color != Color.White)
                .Distinct();
            Assert.Equal([goal.Info!.TeamId == 1 ? ownColor : enemyColor], colors);
            // The number of pictures is kept by team, to compare the goals after the loop.
            pictures[goal.Info.TeamId] = view.SceneObject.GetComponentsInChildren<SpriteRenderer>().Count();
        }
        // On the minimap, the current player's goal has an additional mark.
        Assert.Equal(pictures[2] + 1, pictures[1]);
    }

    /// <summary>Players see whether the llama follows them, how fast it is, and where to lead it.</summary>
    [Fact]
    public void LlamaShowsItsStateAndTheDirectionOfTheGoal()
    {
        HashSet<object> loops = [];
        using var owner = RxExtensions.CreateCompositeDisposable();
        // The set holds the sources that are looping now: a start adds the source and a stop
        // removes it. Immediate delivery keeps it current for the assertions.
        owner.Subscribe<GameViewEventDynamicInteractiveObjectLoop>(
            loop => _ = loop.IsStart ? loops.Add(loop.SourceId!) : loops.Remove(loop.SourceId!), GameEventQueue.Immediately);
        var llama = Domain.All<PulledCollector>().Single();
        var view = Container.Create<ModelPool<PulledCollectorView>>().GetOrCreate(view => (view.GraphicsName, view.Model) = ("lama", llama));
        var informer = view.Transform.Parent!.SceneObject.GetComponentInChildren<LamaInformerWidget>(includeInactive: true)!;
        var arrow = Domain.All<PulledCollectorDirectionInformerView>().Single();
        // The light's size follows from the activation distance: a distance of 5 gives a scale of
        // 4.
        Assert.Equal(0.8f * llama.Info.ActivationDistance, view.Lights!.Transform.LocalScale.X);
        // A collecting llama asks for help while it stands, shows the go icon at speed 3 but not
        // at 1, and has an arrow if the current player's team owns it.
        foreach (var (isCollecting, speed, team, clip, isAsking, isFast, isOwn) in new[]
        {
            (false, 0, PulledCollector.NoTeam, "idle", false, false, false),
            (true, 0, 1, "idleActive", true, false, true),
            (true, 1, 1, "move1", false, false, true),
            (true, 3, 2, "move2", false, true, false),
        })
        {
            llama.IsCollecting = isCollecting;
            llama.MovementSpeed = speed;
            llama.OwnerTeamId = team;
            Run(6);
            Assert.Equal(
                (clip, isAsking, isFast, isOwn),
                (((Figure)view.SkeletonAnimation!).Playing[0],
                    informer.LamaStopIconRoot.IsActiveSelf, informer.LamaGoIconRoot.IsActiveSelf, arrow.SceneObject.IsActive));
            // One source remains in each state, so a change of state leaves no second loop
            // running.
            Assert.Single(loops);
            // The current player's goal is on the left.
            if (isOwn)
                Assert.Equal((-2.6f, 90f), (MathF.Round(arrow.Transform.Position.X - llama.Position.x, 1), GetAngle(arrow)));
        }

        // Destroying the model must end the loop and hide both the view and the informer, which
        // isn't a child of the view.
        llama.DestroySelf();
        Run(2);
        Assert.Empty(loops);
        Assert.False(view.SceneObject.IsActive || informer.SceneObject.IsActive);
    }

    // For a rotation about Z, the quaternion has Z = sin(a/2) and W = cos(a/2), so twice their
    // arctangent is the angle: equal values give 90 degrees.
    private static float GetAngle(View view) => MathF.Round(float.RadiansToDegrees(2f * MathF.Atan2(view.Transform.Rotation.Z, view.Transform.Rotation.W)));
}
