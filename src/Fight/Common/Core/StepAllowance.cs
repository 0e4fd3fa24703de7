namespace Game.Common.Fight.PvpCore;

/// <summary>
/// Limits clients to one step per tick, so that nobody gets faster by sending more. Delayed messages may catch up on two seconds, but steps can't be
/// saved up while the player can't move.
/// </summary>
internal sealed class StepAllowance
{
    private static readonly int MaxSteps = 2 * Definitions.Models.GlobalConfiguration.Shared.ServerFps;

    // A new account starts with one second of steps: a server that catches up after a stall finds that many messages waiting from every client.
    private static readonly int InitialSteps = MaxSteps / 2;

    private readonly Dictionary<NetPlayer, Account> _accounts = [];

    public bool TryTake(NetPlayer netPlayer)
    {
        if (!_accounts.TryGetValue(netPlayer, out var account))
            _accounts.Add(netPlayer, account = new Account { Left = InitialSteps, WhenStopped = InitialSteps });
        if (account.Left == 0)
            return false;
        account.Left--;
        return true;
    }

    /// <summary>Adds one step for every client. Call once per tick.</summary>
    public void Refill(Predicate<NetPlayer> canMove)
    {
        foreach (var (netPlayer, account) in _accounts)
        {
            var mayMove = canMove(netPlayer);
            account.Left = Math.Min(mayMove ? MaxSteps : account.WhenStopped, account.Left + 1);
            if (mayMove)
                account.WhenStopped = account.Left;
        }
    }

    private sealed class Account
    {
        public int Left { get; set; }

        /// <summary>The steps that were left in the last tick in which the player could move.</summary>
        public int WhenStopped { get; set; }
    }
}
