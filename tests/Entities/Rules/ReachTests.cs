using Game.Common.Entities;
using Sample;

namespace Entities.Tests.Rules;

public partial class PlayerView : Entity, IListener
{
    public List<bool> Finished { get; } = [];

    [Tracked] public partial Player? Model { get; set; }

    public void Rules(ListenerContext context) =>
        context.For(this).On(view => view.Model!.Respawn.IsFinished).BindToValue(Finished.Add);
}

public class ReachTests
{
    [Fact]
    public void RuleFollowsTheClockOfItsOwnMatchThroughTwoReferences()
    {
        var (one, other) = (new MatchCore(), new MatchCore());
        var views = new[] { one, other }.Select(core =>
        {
            core.Container.Create<Clock>();
            var player = core.Container.Create<Player>();
            player.Respawn.Start(5);
            return core.Container.Create<PlayerView>(view => view.Model = player);
        }).ToArray();
        Assert.Equal([false], views[0].Finished);

        one.Domain.Get<Clock>()!.Now = 6;

        Assert.Equal([false, true], views[0].Finished);
        Assert.Equal([false], views[1].Finished);
    }
}
