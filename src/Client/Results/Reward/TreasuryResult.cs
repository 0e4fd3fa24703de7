/*
 * Reconstructs, from the match context of the room, how full the treasury was before the match and
 * which resources the match used up. Everything is computed once in the constructor and only read
 * afterwards. The progress bars take their capacity and starting amount from here, and
 * TreasuryPanel uses the flags to decide where its animation stops.
 */
using Client.App;
using Client.Battle;
using Client.Features;
using Core.Client.UI;
using Game.Common.Entities.Treasury;
using Microsoft.Extensions.Logging;

namespace Client.Results;

/// <summary>The effect of a match on the treasury. Later changes of the treasury aren't included.</summary>
public sealed class TreasuryResult : ModelBase<TreasuryResult>
{
    public TreasuryResult(IVipPassInfo vipPassInfo, IRoomController roomController, ILogger log)
        : base(log)
    {
        ArgumentNullException.ThrowIfNull(vipPassInfo);
        ArgumentNullException.ThrowIfNull(roomController);
        var context = roomController.Room?.RequestContext<IMatchContext>();
        var treasury = context?.Treasury ?? new TreasuryEntry();
        var received = context?.MatchReward?.DetailedReceived;
        // The bars divide by these values, so a missing definition must give 1 and not 0. The same
        // minimum is applied to the sums below.
        Capacities = new Dictionary<Resource, int> { [Resource.Bp] = 1, [Resource.Kroble] = 1 };
        if (context?.TreasuryDef is { Levels.Count: > 0 } def)
        {
            var sums = def.GetSums(treasury, vipPassInfo.IsVipPassActive);
            Capacities = new Dictionary<Resource, int> { [Resource.Bp] = Math.Max(1, sums.BpCapacity), [Resource.Kroble] = Math.Max(1, sums.KroblesCapacity) };
        }
        // The entry is taken as what remains after the payout, so adding the payout gives the
        // earlier amount: 20 left and 80 paid make 100. Get accepts a missing reward.
        PreMatchValues = new Dictionary<Resource, int>
        {
            [Resource.Bp] = treasury.Bp + received.Get(Resource.Bp).ToBeSubtractedFromTreasury,
            [Resource.Kroble] = treasury.Krobles + received.Get(Resource.Kroble).ToBeSubtractedFromTreasury,
        };
        // Going from 80 to 0 counts as emptied, but staying at 0 doesn't.
        WasResourceEmptied = new Dictionary<Resource, bool>
        {
            [Resource.Bp] = PreMatchValues[Resource.Bp] >= 1 && treasury.Bp < 1,
            [Resource.Kroble] = PreMatchValues[Resource.Kroble] >= 1 && treasury.Krobles < 1,
        };
        WasEmptied = WasResourceEmptied.Values.Contains(true);
        IsFirstEmptied = context?.MatchReward?.IsFirstEmptied ?? false;
    }

    public IReadOnlyDictionary<Resource, int> Capacities { get; }

    public IReadOnlyDictionary<Resource, int> PreMatchValues { get; }

    public IReadOnlyDictionary<Resource, bool> WasResourceEmptied { get; }

    public bool WasEmptied { get; }

    /// <summary>Whether the treasury has become empty for the first time, according to the server.</summary>
    public bool IsFirstEmptied { get; }
}
