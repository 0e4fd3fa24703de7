using Client.Hud.Messages;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Common.Entities;
using KrobleView._Zaridoro.Facade.DI;
using Screens.Events;

namespace Client.Hud.Main;

/// <summary>Tells players who carry krobles when the nearest collector has closed, which happens as soon as it is full.</summary>
internal sealed class FullCollectorNotifier(IRxPlayer player)
{
    private Collector? _nearest;

    public void Check()
    {
        var (before, isOpen) = (_nearest, false);
        var nearest = new Nearest(player.Position);
        _nearest = null;
        foreach (var tube in player.Entity!.GetAll<Collector>())
        {
            if (tube.IsDead)
                continue;
            isOpen |= tube == before;
            if (nearest.Try(tube.Position))
                _nearest = tube;
        }
        if (before is not null && !isOpen && player.Entity is { Krobles: > 0 })
            GameEventMainHUDMessage.TubeIsFull(isAnotherOpen: _nearest is not null).Publish();
    }
}
