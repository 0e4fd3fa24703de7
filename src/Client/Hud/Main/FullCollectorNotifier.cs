/*
 * Check remembers the nearest living collector from one call to the next. If the remembered one is
 * dead or gone at the next call and the player carries krobles, it publishes a HUD message; the
 * first call only remembers.
 */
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
        var (previousNearest, isOpen) = (_nearest, false);
        var nearest = new Nearest(player.Position);
        _nearest = null;
        foreach (var collector in player.Entity!.GetAll<Collector>())
        {
            if (collector.IsDead)
                continue;
            // Stays true when another collector has merely become nearer, so walking around
            // triggers no message.
            isOpen |= collector == previousNearest;
            if (nearest.Try(collector.Position))
                _nearest = collector;
        }
        if (previousNearest is not null && !isOpen && player.Entity is { Krobles: > 0 })
            GameEventMainHUDMessage.TubeIsFull(isAnotherOpen: _nearest is not null).Publish();
    }
}
