/*
 * Copies the player's own match result into the sub models for the rank panel and the character on
 * the pedestal. Each model looks it up once in OnInitialize, as the first result of the match
 * context that is marked as current. If there is no room, context or such result, the error is
 * logged and the defaults remain, so the readers have to cope with zeros and empty values.
 */
using Client.App;
using Client.Battle;
using Client.Profile;
using Core.Client.UI;
using Core.Logging;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Badges;
using Microsoft.Extensions.Logging;

namespace Client.Results;

/// <summary>The effect of the match on the character's reputation.</summary>
public sealed class RankSubModel(IRoomController roomController, ILogger log) : SubModelBase<RankSubModel>(log)
{
    public int Place { get; private set; }

    public IReadOnlyList<CharacterRankDef> RankDefs { get; private set; } = [];

    public int Rank { get; private set; }

    /// <summary>The change in this match.</summary>
    public int ReputationDiff { get; private set; }

    /// <summary>The reputation after the match.</summary>
    public int CurrentReputation { get; private set; }

    protected override void OnInitialize()
    {
        var context = roomController.Room?.RequestContext<IMatchContext>();
        // Set before the lookup, so the rank definitions are available even if the player's result
        // is missing.
        RankDefs = context?.CharacterRankDefs ?? [];
        if (context?.Results?.FirstOrDefault(static result => result.IsCurrent) is not { } ownResult)
        {
            // ReputationDiff stays 0 after this return, and RankSubViewModel then skips its
            // counting.
            Log.Error("Couldn't find current player result.");
            return;
        }
        Place = ownResult.Place;
        Rank = ownResult.Rank;
        ReputationDiff = ownResult.ReputationDiff;
        CurrentReputation = ownResult.Reputation;
    }
}

/// <summary>The player's own character on its pedestal.</summary>
public sealed class CharacterSubModel(IRoomController roomController, ILogger log) : SubModelBase<CharacterSubModel>(log)
{
    public int Place { get; private set; }

    public int KillAssists { get; private set; }

    /// <summary>
    /// Stays null if the player's result wasn't found.
    /// </summary>
    public PlayerDescriptor? PlayerDescriptor { get; private set; }

    public int PedestalId { get; private set; }

    public string Name { get; private set; } = "";

    public int Level { get; private set; }

    public UserBadgesFlags Badges { get; private set; }

    protected override void OnInitialize()
    {
        if (roomController.Room?.RequestContext<IMatchContext>()?.Results?.FirstOrDefault(static result => result.IsCurrent) is not { } ownResult)
        {
            Log.Error("Couldn't find current player result.");
            return;
        }
        Place = ownResult.Place;
        KillAssists = ownResult.KillAssists;
        Name = ownResult.Name ?? "";
        Level = ownResult.Level;
        PlayerDescriptor = ownResult.PlayerDescriptor;
        PedestalId = ownResult.PedestalId;
        // A result without badge data is treated like one without badges.
        Badges = ownResult.UserBadges?.Flags ?? UserBadgesFlags.None;
    }
}
