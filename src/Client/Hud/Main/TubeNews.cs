using Client.Hud.Messages;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Common.Entities;
using KrobleView._Zaridoro.Facade.DI;
using Screens.Events;

namespace Client.Hud.Main;

/// <summary>A full tube closes, whoever has filled it: the player on his way there is told why it has gone.</summary>
internal sealed class TubeNews(IRxPlayer player)
{
    private Collector? _nearest;

    public void Look()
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
