namespace Game.Common.Fight.PvpCore;

/// <summary>
/// Holds a client to one step per tick, so that sending more often makes nobody faster. Late messages may catch up on two seconds.
/// </summary>
internal sealed class StepAllowance
{
    private static readonly int Most = 2 * Definitions.Models.GlobalConfiguration.Shared.ServerFps;

    // A host that makes up for a stall of its machine finds a second's messages waiting, also for those who never paused.
    private static readonly int MostAtStart = Most / 2;

    private readonly Dictionary<NetPlayer, int> _taken = [];
    private readonly List<NetPlayer> _netPlayers = [];

    public bool TryTake(NetPlayer netPlayer)
    {
        if (!_taken.TryGetValue(netPlayer, out var taken))
        {
            taken = Most - MostAtStart;
            _netPlayers.Add(netPlayer);
        }
        if (taken >= Most)
            return false;
        _taken[netPlayer] = taken + 1;
        return true;
    }

    /// <summary>One more step for everyone, once per tick.</summary>
    public void Refill()
    {
        foreach (var netPlayer in _netPlayers)
        {
            if (_taken.TryGetValue(netPlayer, out var taken) && taken > 0)
                _taken[netPlayer] = taken - 1;
        }
    }
}
