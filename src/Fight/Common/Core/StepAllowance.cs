namespace Game.Common.Fight.PvpCore;

/// <summary>
/// Holds a client to one step per tick, so that sending more often makes nobody faster. Late messages may catch up on two seconds,
/// but nobody saves up steps while he cannot make any.
/// </summary>
internal sealed class StepAllowance
{
    private static readonly int Most = 2 * Definitions.Models.GlobalConfiguration.Shared.ServerFps;

    // A host that makes up for a stall of its machine finds a second's messages waiting, also for those who never paused.
    private static readonly int MostAtStart = Most / 2;

    private readonly Dictionary<NetPlayer, Account> _accounts = [];

    public bool TryTake(NetPlayer netPlayer)
    {
        if (!_accounts.TryGetValue(netPlayer, out var account))
            _accounts.Add(netPlayer, account = new Account { Left = MostAtStart, WhenStopped = MostAtStart });
        if (account.Left == 0)
            return false;
        account.Left--;
        return true;
    }

    /// <summary>One more step for everyone, once per tick.</summary>
    public void Refill(Predicate<NetPlayer> canMove)
    {
        foreach (var (netPlayer, account) in _accounts)
        {
            var mayMove = canMove(netPlayer);
            account.Left = Math.Min(mayMove ? Most : account.WhenStopped, account.Left + 1);
            if (mayMove)
                account.WhenStopped = account.Left;
        }
    }

    private sealed class Account
    {
        public int Left { get; set; }

        /// <summary>What was left in the last tick in which the player could move.</summary>
        public int WhenStopped { get; set; }
    }
}
