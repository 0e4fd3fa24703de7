/*
 * Checks that views of activatable objects show what their activators on the server are waiting
 * for: a test picks an object by its configured id, creates its view, then acts on the server and
 * runs the match before it reads the view again.
 */
using Engine.Ui;
using Game.Client.Fight.Actors.Activatables;
using Game.Client.Vellum.Fight.Activatables;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Fight;
using Game.Server.Fight.Actors.Activatables.Activator;

namespace Client.Tests.MatchView;

/// <summary>Tests that players see what an activatable object is waiting for.</summary>
public sealed class ActivatableViewTests() : MatchViewTests(location: TestGame.Yard)
{
    [Fact]
    public void BoxesShowTheirHealthAndThenTheRemainingTime()
    {
        var view = Show(YardObject.FirstBox);
        var bar = view.SceneObject.GetComponentInChildren<ActivatableObjectSubViewHealthProgressBarComponent>()!;
        Assert.Equal(1f, bar.Fill.FillAmount);

        // The activator lives in the server's domain and the view's model in the client's, so the
        // two are matched by their position.
        var health = Match.Match.Core.Domain.All<ActivatorHealth>().Single(activator => activator.Owner!.Position == view.Model!.Position);
        Shoot(15);
        Run(2);
        Assert.Equal(0.5f, bar.Fill.FillAmount);

        // The first 15 damage left half of the bar, so 15 more use up the health and the time
        // takes the bar's place.
        Shoot(15);
        Run(3);
        Assert.False(bar.SceneObject.IsActive);
        Assert.StartsWith("Time: ", view.SceneObject.GetComponentInChildren<ActivatableObjectSubViewTimeComponent>()!.TimeText.Text, StringComparison.Ordinal);

        void Shoot(int damage) => health.Impact(new DamageImpactData(ActorType.Player, damage, null, Match.Players[0].PlayerNetId, 0f));
    }

    [Fact]
    public void PlatesShowATimeOnlyWhileAPlayerStandsOnThem()
    {
        var view = Show(YardObject.Plate);
        Assert.Null(view.SceneObject.GetComponentInChildren<Label>());
        Match.Players[0].ApplyTeleport(view.Model!.Position);
        Run(5);
        Assert.InRange(view.SceneObject.GetComponentInChildren<ActivatableObjectSubViewPlayerInZoneComponent>()!.CurrentTimeInSeconds, 0.1f, 0.9f);
    }

    private ActivatableObjectView Show(YardObject type)
    {
        // Single throws unless exactly one object has this id, so the location must hold one of
        // each type that is shown.
        var model = Domain.All<ActivatableObject>().Single(activatable => activatable.ConfigId == (int)type);
        var view = Container.Create<ActivatableObjectView>(view => view.SetModel(model));
        Run(1);
        return view;
    }
}
