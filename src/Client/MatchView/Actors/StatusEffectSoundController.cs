/*
 * Keeps the ids of the looping sounds started for each active status effect, so that the same
 * loops can be stopped later. EnableState and DisableState are called as effects come and go, and
 * Dispose silences whatever is left without playing end sounds.
 */
using Engine;
using Game.Client.Vellum.GameViewEvents.Match.Player;
using Game.Common.Definitions.Models;
using Screens.Events;

namespace KrobleView.MatchView.Sounds;

/// <summary>Plays looping sounds for the status effects of a player, and additional ones for the current player.</summary>
public sealed class StatusEffectSoundController(Transform playerTransform, bool isCurrentPlayer) : IDisposable
{
    private readonly Dictionary<StatusEffectType, List<Guid>> _loopEvents = [];

    public void EnableState(StatusEffectType state)
    {
        // Starting again would overwrite the stored ids, and the earlier loops could no longer be
        // stopped.
        if (_loopEvents.ContainsKey(state))
            return;
        var loops = _loopEvents[state] = [Start(state + "/CommonLoop")];
        if (isCurrentPlayer)
            loops.Add(Start(state + "/CurrentPlayerLoop"));
    }

    public void DisableState(StatusEffectType state)
    {
        // Removing the entry first makes a repeated call, or one for an effect that was never
        // enabled, do nothing.
        if (!_loopEvents.Remove(state, out var loops))
            return;
        foreach (var loop in loops)
        {
            new GameViewEventPlayerStatusEffectLoop(loop).Publish();
            new GameViewEventPlayerStatusEffectEnd(state + "/CommonEnd", playerTransform.Position).Publish();
        }
    }

    public void Dispose()
    {
        foreach (var loop in _loopEvents.Values.SelectMany(static loops => loops))
            new GameViewEventPlayerStatusEffectLoop(loop).Publish();
        _loopEvents.Clear();
    }

    private Guid Start(string postfix)
    {
        var id = Guid.NewGuid();
        new GameViewEventPlayerStatusEffectLoop(postfix, playerTransform, id, IsStart: true, IsKeyOff: true, Parameters: null).Publish();
        return id;
    }
}
