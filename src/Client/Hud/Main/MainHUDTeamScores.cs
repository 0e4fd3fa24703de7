/*
 * Provides the scores of the player's own team and of the other team, once for a general display
 * with progress towards the target and once for llama matches with a list of players per team.
 * Both sub-models read the target from the game mode on initialization and then subscribe to the
 * score of each team. The llama variant also publishes a message for each change and fills its
 * lists once. The view models only derive shares and texts from these values, and bind the lists.
 */
using Client.App;
using Client.Hud.Messages;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Logging;
using Core.Rx;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions.Models.GameModes;
using KrobleView._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Formatting;

namespace Client.Hud.Main;

/// <summary>The scores of both teams, and the score that wins.</summary>
public sealed partial class MainHUDCoopTeamScoreSubModel(IRxZaridoroFacade rxZaridoroFacade, ILogger log)
    : SubModelBase<MainHUDCoopTeamScoreSubModel>(log)
{
    [Observable] public partial int MyTeamScore { get; private set; }

    [Observable] public partial int EnemyTeamScore { get; private set; }

    [Observable] public partial int TargetScore { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Without a mode, the scores and the target stay 0, and the progress with them.
        if (!rxZaridoroFacade.TryGetGameMode<IRxGameMode>(out var mode))
        {
            Log.Error("No GameMode found.");
            return;
        }
        TargetScore = mode.TargetScore;
        var ownTeamId = rxZaridoroFacade.GetCurrentPlayerTeamId();
        // Every team but the player's own writes to EnemyTeamScore, so this relies on there being
        // two teams.
        foreach (var id in rxZaridoroFacade.GetAllPlayerTeamIds())
        {
            if (rxZaridoroFacade.GetPlayerTeam(id) is not { } team)
                continue;
            // Starts with the current scores, since players can reconnect to a running match.
            CompositeDisposable.Follow(team, team => team.Score, id == ownTeamId ? score => MyTeamScore = score : score => EnemyTeamScore = score);
        }
    }
}

public sealed partial class MainHUDCoopTeamScoreSubViewModel(MainHUDCoopTeamScoreSubModel model, ILogger log)
    : SubViewModelBase<MainHUDCoopTeamScoreSubModel, MainHUDCoopTeamScoreSubViewModel>(model, log)
{
    /// <summary>
    /// A share from 0 to 1, despite the name. It has to be exceeded: with a target of 20, 15 points
    /// are not close to winning yet, but 16 are.
    /// </summary>
    private const float CloseToWinPercent = 0.75f;

    public float MyTeamProgress => GetProgress(Model.MyTeamScore, Model.TargetScore);

    public float EnemyTeamProgress => GetProgress(Model.EnemyTeamScore, Model.TargetScore);

    public string MyTeamValue => $"{Model.MyTeamScore}/{Model.TargetScore}";

    public string EnemyTeamValue => $"{Model.EnemyTeamScore}/{Model.TargetScore}";

    public bool IsMyTeamCloseToWin => MyTeamProgress > CloseToWinPercent;

    public bool IsEnemyTeamCloseToWin => EnemyTeamProgress > CloseToWinPercent;

    /// <summary>
    /// The cast prevents an integer division, which would give 0 for any score below the target.
    /// The target is 0 until the mode has been read, hence the check.
    /// </summary>
    private static float GetProgress(int score, int target) => target == 0 ? 0f : (float)score / target;
}

/// <summary>The scores and players of both teams in a llama match. Each new point is announced.</summary>
public sealed partial class MainHUDLamaTeamScoreSubModel(
    IRxZaridoroFacade rxZaridoroFacade,
    ModelCollection<MainHUDPlayerModel> playersTeam,
    ModelCollection<MainHUDPlayerModel> enemiesTeam,
    IRoomIdentity roomIdentity,
    ILogger log)
    : SubModelBase<MainHUDLamaTeamScoreSubModel>(log)
{
    [Observable] public partial int MyTeamScore { get; private set; }

    [Observable] public partial int EnemyTeamScore { get; private set; }

    [Observable] public partial int TargetScore { get; private set; }

    public ModelCollection<MainHUDPlayerModel> PlayersTeam { get; } = playersTeam;

    public ModelCollection<MainHUDPlayerModel> EnemiesTeam { get; } = enemiesTeam;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // MainHUDModel creates this sub-model in all modes. Elsewhere it must neither announce
        // scores nor fill its lists.
        if (roomIdentity.GameMode != GameModeCode.CoopLama)
            return;
        if (!rxZaridoroFacade.TryGetGameMode<IRxGameMode>(out var mode))
        {
            Log.Error("No GameMode found.");
            return;
        }
        TargetScore = mode.TargetScore;
        var ownTeamId = rxZaridoroFacade.GetCurrentPlayerTeamId();
        foreach (var id in rxZaridoroFacade.GetAllPlayerTeamIds())
        {
            if (rxZaridoroFacade.GetPlayerTeam(id) is not { } team)
                continue;
            // Earlier points are shown, but not announced.
            if (id == ownTeamId)
            {
                // Set directly and not through UpdateMyTeamScore, which would publish a message.
                MyTeamScore = team.Score;
                team.When(team => team.Score).Subscribe(UpdateMyTeamScore).AddTo(CompositeDisposable);
            }
            else
            {
                EnemyTeamScore = team.Score;
                team.When(team => team.Score).Subscribe(UpdateEnemyTeamScore).AddTo(CompositeDisposable);
            }
        }
        // The lists are filled once. Later changes reach the entries through their own
        // subscriptions.
        UpdatePlayers();
    }

    protected override void OnDispose()
    {
        PlayersTeam.Clear();
        EnemiesTeam.Clear();
        base.OnDispose();
    }

    /// <summary>
    /// Sets the score before the message goes out, so that receivers find the new value in the
    /// model.
    /// </summary>
    private void UpdateMyTeamScore(int score)
    {
        MyTeamScore = score;
        GameEventMainHUDMessage.CoopLama_MyTeamScore().Publish();
    }

    private void UpdateEnemyTeamScore(int score)
    {
        EnemyTeamScore = score;
        GameEventMainHUDMessage.CoopLama_EnemyTeamScore().Publish();
    }

    /// <summary>
    /// Divides the players by team; the current player is in PlayersTeam, too. Clearing first
    /// prevents duplicates if this runs again.
    /// </summary>
    private void UpdatePlayers()
    {
        var ownTeamId = rxZaridoroFacade.GetCurrentPlayerTeamId();
        PlayersTeam.Clear();
        EnemiesTeam.Clear();
        foreach (var id in rxZaridoroFacade.GetAllPlayersIds())
            (rxZaridoroFacade.GetPlayerTeamId(id) == ownTeamId ? PlayersTeam : EnemiesTeam).AddNew(id, InitializePlayerModel);
    }

    /// <summary>
    /// The order matters: Initialize creates the UserBadges sub-model, and InitializeFromPlayerId
    /// passes badges to it without a null check.
    /// </summary>
    private static void InitializePlayerModel(byte playerId, MainHUDPlayerModel model)
    {
        model.Initialize();
        model.InitializeFromPlayerId(playerId);
    }
}

public sealed partial class MainHUDLamaTeamScoreSubViewModel(
    MainHUDLamaTeamScoreSubModel model,
    ViewModelCollection<MainHUDPlayerViewModel, MainHUDPlayerModel> playersTeam,
    ViewModelCollection<MainHUDPlayerViewModel, MainHUDPlayerModel> enemiesTeam,
    ILogger log)
    : SubViewModelBase<MainHUDLamaTeamScoreSubModel, MainHUDLamaTeamScoreSubViewModel>(model, log)
{
    public string MyTeamProgress => Model.MyTeamScore.ToStringInvariant();

    public string EnemyTeamProgress => Model.EnemyTeamScore.ToStringInvariant();

    public ViewModelCollection<MainHUDPlayerViewModel, MainHUDPlayerModel> PlayersTeam { get; } = playersTeam;

    public ViewModelCollection<MainHUDPlayerViewModel, MainHUDPlayerModel> EnemiesTeam { get; } = enemiesTeam;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // The collections follow those of the model from here on, so players that are added or
        // removed there need no code here. Each Bind has its Unbind in OnDispose.
        PlayersTeam.Bind(Model.PlayersTeam);
        EnemiesTeam.Bind(Model.EnemiesTeam);
    }

    protected override void OnDispose()
    {
        // Detaches the lists before the base class disposes of its own state.
        PlayersTeam.Unbind();
        EnemiesTeam.Unbind();
        base.OnDispose();
    }
}
