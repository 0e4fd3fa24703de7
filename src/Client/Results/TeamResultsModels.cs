/*
 * Sorts the results of a finished match into the player's own team and the enemy team, and derives
 * the scores and the outcome from them. The base class does the shared work in OnInitialize and
 * then calls SetOutcome, where each derived class sets its own observable result. The player
 * models belong to the two collections, which are emptied before they are filled and again on
 * disposal.
 */
using Client.App;
using Client.Battle;
using Core.Client.UI;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Microsoft.Extensions.Logging;

namespace Client.Results;

/// <summary>The base class for the results of matches with one or two teams. Derived classes determine the outcome.</summary>
public abstract partial class TeamResultsModel<TSelf, TPlayer>(
    ModelCollection<TPlayer> myTeam, ModelCollection<TPlayer> enemyTeam, IRoomController roomController, IRoomIdentity roomIdentity, ILogger log)
    : ModelBase<TSelf>(log)
    where TSelf : class, IModel<TSelf>
    where TPlayer : BaseMatchResultsPlayerModel<TPlayer>
{
    /// <summary>
    /// Not observable, unlike the properties below, so read it after initialization.
    /// </summary>
    public int LocationId { get; private set; }

    [Observable] public partial GameModeCode GameMode { get; private set; }

    [Observable] public partial RoomTypeCode RoomType { get; private set; }

    [Observable] public partial int MyTeamScore { get; private set; }

    [Observable] public partial int EnemyTeamScore { get; private set; }

    [Observable] public partial bool IsShareAvailable { get; private set; }

    public ModelCollection<TPlayer> MyTeam => myTeam;

    public ModelCollection<TPlayer> EnemyTeam => enemyTeam;

    /// <summary>Called when the scores have been set.</summary>
    protected abstract void SetOutcome(bool isFirst);

    protected override void OnInitialize()
    {
        (GameMode, RoomType) = (roomIdentity.GameMode, roomIdentity.RoomType);
        var context = roomController.Room?.RequestContext<IMatchContext>()
            ?? throw new InvalidOperationException("There is no match to show the results of");
        LocationId = context.LocationId;
        // Removes the players of an earlier initialization, which would otherwise be listed twice.
        myTeam.Clear();
        enemyTeam.Clear();
        var results = context.Results ?? [];
        // Exactly one result must be marked as current. Single throws if there is none, which
        // includes an empty list, or more than one.
        var ownResult = results.Single(static result => result.IsCurrent);
        foreach (var result in results)
        {
            // Every result with another team id goes to the enemy team. If the current player has
            // team 2, results of team 2 are his own and those of team 1 are the enemy's.
            var isOwnTeam = result.TeamId == ownResult.TeamId;
            (isOwnTeam ? myTeam : enemyTeam).AddNew(result, (result, player) =>
            {
                player.Initialize();
                player.InitMatchResult(result);
                // The context holds only the current player's reward, so the other players don't
                // get one.
                if (result.IsCurrent)
                    player.InitMatchReward(context.MatchReward);
            });
            // Each result carries a score that is taken for its whole team, so nothing is added up
            // and the last result of a team decides. Without enemies, EnemyTeamScore isn't set
            // here.
            if (isOwnTeam)
                MyTeamScore = result.Score;
            else
                EnemyTeamScore = result.Score;
        }
        // Has to come after the loop, because an override may compare the two scores.
        SetOutcome(ownResult.Place == 1);
        // Tied to the context's game mode rather than read once, with the subscription held by
        // CompositeDisposable. Tutorial and onboarding modes can't be shared.
        CompositeDisposable.Follow(context, context => context.GameModeIdent, mode => IsShareAvailable = !mode.IsTutorialOrOnboardMode());
    }

    protected override void OnDispose()
    {
        myTeam.Clear();
        enemyTeam.Clear();
    }
}

/// <summary>The results of a match for hot spots or with the train.</summary>
public sealed partial class CoopMatchResultsModel(
    ModelCollection<CoopMatchResultsPlayerModel> myTeam,
    ModelCollection<CoopMatchResultsPlayerModel> enemyTeam,
    IRoomController roomController,
    IRoomIdentity roomIdentity,
    ILogger log)
    : TeamResultsModel<CoopMatchResultsModel, CoopMatchResultsPlayerModel>(myTeam, enemyTeam, roomController, roomIdentity, log)
{
    [Observable] public partial bool IsMyTeamWinner { get; private set; }

    /// <summary>
    /// The place alone decides here. The scores aren't compared, so there is no draw.
    /// </summary>
    protected override void SetOutcome(bool isFirst) => IsMyTeamWinner = isFirst;
}

public enum LamaMatchStates
{
    Victory = 0,
    Defeat = 1,
    Draw = 2,
}

/// <summary>The results of a match whose teams lead a llama.</summary>
public sealed partial class LamaMatchResultsModel(
    ModelCollection<LamaMatchResultsPlayerModel> myTeam,
    ModelCollection<LamaMatchResultsPlayerModel> enemyTeam,
    IRoomController roomController,
    IRoomIdentity roomIdentity,
    ILogger log)
    : TeamResultsModel<LamaMatchResultsModel, LamaMatchResultsPlayerModel>(myTeam, enemyTeam, roomController, roomIdentity, log)
{
    [Observable] public partial LamaMatchStates LamaMatchState { get; private set; }

    /// <summary>
    /// Equal scores take precedence over the place: 3 to 3 is a draw even if the player's result
    /// has place 1. At 3 to 2 the place decides between victory and defeat.
    /// </summary>
    protected override void SetOutcome(bool isFirst) =>
        LamaMatchState = MyTeamScore == EnemyTeamScore ? LamaMatchStates.Draw : isFirst ? LamaMatchStates.Victory : LamaMatchStates.Defeat;
}
