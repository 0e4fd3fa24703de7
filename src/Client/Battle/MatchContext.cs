/*
 * Keeps what the screens after a match show. OnInitialize copies the definitions, and EndMatch,
 * which BattleRoom calls when the server's results have come, fills in the rest. Screens use
 * IMatchContext, which can only be read, while the room reaches EndMatch through
 * IMatchContextInternal. OnDispose empties the result list.
 */
using Client.App;
using Client.Server;
using Core.Collections;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Treasury;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Treasury;
using Microsoft.Extensions.Logging;

namespace Client.Battle;

/// <summary>The results of a match, for the screens after it. Until the match has ended, only the definitions are available.</summary>
public interface IMatchContext : IReactiveObject<IMatchContext>
{
    /// <summary>
    /// Null until EndMatch. It is the very list that the context clears when it is disposed, so
    /// copy the entries if they are needed for longer.
    /// </summary>
    IReadOnlyCollection<PlayerMatchResult>? Results { get; }

    PlayerMatchRewardDto? MatchReward { get; }

    /// <summary>The bonus for the player's league, in percent.</summary>
    int LeagueBonusPercent { get; }

    /// <summary>
    /// The player's treasury as the result message gives it, or an empty entry from BattleRoom if
    /// the message has none. TreasuryDef, by contrast, is the definition and is there from the
    /// start.
    /// </summary>
    TreasuryEntry? Treasury { get; }

    TreasuryDef? TreasuryDef { get; }

    IReadOnlyList<CharacterRankDef>? CharacterRankDefs { get; }

    IReadOnlyDictionary<BattleBoosterType, int>? BattleBoosterValues { get; }

    /// <summary>
    /// Taken from GameModeIdent, so the two agree once EndMatch has finished. Before that it has
    /// the default value of the enum, which says nothing about the match.
    /// </summary>
    GameModeCode GameMode { get; }

    GameModeIdent GameModeIdent { get; }

    bool IsMatchByInvitation { get; }

    /// <summary>
    /// Remains 0 until EndMatch, and after it if there was no room to ask.
    /// </summary>
    int LocationId { get; }
}

/// <summary>The part of the context that only the match's room uses.</summary>
public interface IMatchContextInternal
{
    /// <summary>Sets the results. The context takes over the list and clears it when it is disposed.</summary>
    void EndMatch(List<PlayerMatchResult> results, PlayerMatchRewardDto reward, TreasuryEntry treasury, GameModeIdent mode, bool isMatchByInvitation);
}

public sealed partial class MatchContext(IGameServerApi gameServerApi, IRoomController roomController, ILogger log)
    : ContextBase<IMatchContext>(gameServerApi, roomController, log), IMatchContext, IMatchContextInternal
{
    /// <summary>
    /// The same object as Results, kept under its own type because a read-only collection can't be
    /// cleared.
    /// </summary>
    private List<PlayerMatchResult>? _results;

    [Observable] public partial IReadOnlyCollection<PlayerMatchResult>? Results { get; private set; }

    [Observable] public partial PlayerMatchRewardDto? MatchReward { get; private set; }

    [Observable] public partial int LeagueBonusPercent { get; private set; }

    [Observable] public partial TreasuryEntry? Treasury { get; private set; }

    [Observable] public partial TreasuryDef? TreasuryDef { get; private set; }

    [Observable] public partial IReadOnlyList<CharacterRankDef>? CharacterRankDefs { get; private set; }

    [Observable] public partial IReadOnlyDictionary<BattleBoosterType, int>? BattleBoosterValues { get; private set; }

    [Observable] public partial GameModeCode GameMode { get; private set; }

    [Observable] public partial GameModeIdent GameModeIdent { get; private set; }

    [Observable] public partial bool IsMatchByInvitation { get; private set; }

    /// <summary>
    /// Has no Observable attribute, unlike the properties above. EndMatch sets it before Results,
    /// so code that reacts to new results finds it up to date.
    /// </summary>
    public int LocationId { get; private set; }

    public void EndMatch(
        List<PlayerMatchResult> results, PlayerMatchRewardDto reward, TreasuryEntry treasury, GameModeIdent mode, bool isMatchByInvitation)
    {
        // Checked before the first assignment, so a null reward leaves the context as it was.
        ArgumentNullException.ThrowIfNull(reward);
        IsMatchByInvitation = isMatchByInvitation;
        LocationId = Room?.LocationId ?? 0;
        // No copy is made, so the caller must not change the list afterwards.
        Results = _results = results;
        MatchReward = reward;
        Treasury = treasury;
        GameMode = mode.Mode;
        GameModeIdent = mode;
        // The percentage isn't part of the reward: it is looked up in the definitions by the
        // league that the reward names.
        LeagueBonusPercent = BaseDataFacade.Instance.BattleRewardsDef.BonusPercentByLeague.GetClampedOrDefault(reward.League);
    }

    protected override void OnInitialize()
    {
        var definitions = BaseDataFacade.Instance;
        TreasuryDef = definitions.TreasuryDef;
        CharacterRankDefs = definitions.CharacterRankDefs;
        BattleBoosterValues = definitions.BattleBoosterModel.BonusValues;
    }

    /// <summary>
    /// Without an ended match there is no list, and nothing happens.
    /// </summary>
    protected override void OnDispose() => _results?.Clear();
}
