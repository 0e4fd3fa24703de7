namespace Game.Common.Fight.PvpCore;

/// <summary>
/// Holds a client to one step per tick, so that sending more often makes nobody faster. Late messages may catch up on two seconds.
/// </summary>
internal sealed class StepAllowance
{
    private static readonly int Most = 2 * Definitions.Models.GlobalConfiguration.Shared.ServerFps;

    // A host that makes up for a stall of its machine finds a second's messages waiting, also for those who never paused.
    private static readonly int MostAtStart = Most / 2;

    private readonly Dictionary<NetPlayer, int> _left = [];
    private readonly List<NetPlayer> _netPlayers = [];

    public bool TryTake(NetPlayer netPlayer)
    {
        if (!_left.TryGetValue(netPlayer, out var left))
        {
            left = MostAtStart;
            _netPlayers.Add(netPlayer);
        }
        _left[netPlayer] = Math.Max(0, left - 1);
        return left > 0;
    }

    /// <summary>One more step for everyone, once per tick.</summary>
    public void Refill()
    {
        foreach (var netPlayer in _netPlayers)
            _left[netPlayer] = Math.Min(Most, _left[netPlayer] + 1);
    }
}
