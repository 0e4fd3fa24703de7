using System.Numerics;
using Client.Profile;
using Client.Profile.Badges;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Engine.Graphics;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions;
using Game.Common.Fight.Actors;
using KrobleView._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Resources;

namespace Client.Hud.Main;

/// <summary>One player in the list of players.</summary>
public sealed partial class MainHUDPlayerModel(
    IRxZaridoroFacade rxZaridoroFacade, IUserProfileController ownProfile, ISubModelFactory subModelFactory, ILogger log)
    : ModelWithSubModelBase<MainHUDPlayerModel>(subModelFactory, log)
{
    [Observable] public partial byte PlayerId { get; private set; }

    [Observable] public partial bool IsCurrentPlayer { get; private set; }

    [Observable] public partial string Name { get; private set; } = "";

    [Observable] public partial bool IsDisconnected { get; private set; }

    [Observable] public partial UserBadgesSubModel? UserBadges { get; private set; }

    [Observable] public partial string? SkinId { get; private set; }

    [Observable] public partial bool IsDie { get; private set; }

    /// <summary>The net id of the player who leads a battle for krobles, or 255 while nobody does. Always 0 in other modes.</summary>
    [Observable] public partial byte LeaderId { get; private set; }

    /// <summary>Whether the player is on the current player's team. True for the current player, too.</summary>
    [Observable] public partial bool IsOwnTeam { get; private set; }

    /// <summary>The score of the player's team.</summary>
    [Observable] public partial int Score { get; private set; }

    /// <summary>The icon of the score, or null in modes where the whole team has one score.</summary>
    [Observable] public partial string? ScoreIcon { get; private set; }

    [Observable] public partial bool HasInsuranceBooster { get; private set; }

    [Observable] public partial int InsuranceMaxKroble { get; private set; }

    /// <summary>The krobles that the player gets in any case.</summary>
    [Observable] public partial int InsuredKrobles { get; private set; }

    /// <summary>The rank of the player, or 0 until somebody has scored.</summary>
    [Observable] public partial int Place { get; set; }

    /// <summary>Follows a player. Called once, after initialization.</summary>
    public void InitializeFromPlayerId(byte playerId)
    {
        PlayerId = playerId;
        var profile = rxZaridoroFacade.GetProfile(playerId)!;
        CompositeDisposable.Follow(profile, profile => profile.IsCurrent, isCurrent => IsCurrentPlayer = isCurrent);
        CompositeDisposable.Follow(profile, profile => profile.Name, name => Name = name);
        CompositeDisposable.Follow(profile, profile => profile.State, state => IsDisconnected = state != ProfileState.Connected);
        CompositeDisposable.Follow(profile, profile => profile.UserBadges, badges => UserBadges!.Show(badges));
        CompositeDisposable.Follow(profile, profile => profile.PlayerDescriptor, descriptor => SkinId = descriptor?.SkinDef?.Id.ToStringInvariant());
        if (rxZaridoroFacade.GetPlayer(playerId) is { } player)
            CompositeDisposable.Follow(player, player => player.IsDead, isDead => IsDie = isDead);
        if (rxZaridoroFacade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var mode))
            CompositeDisposable.Follow(mode, mode => mode.LeaderId, leaderId => LeaderId = leaderId);
        var teamId = rxZaridoroFacade.GetPlayerTeamId(playerId);
        IsOwnTeam = teamId == rxZaridoroFacade.GetCurrentPlayerTeamId();
        if (rxZaridoroFacade.GetPlayerTeam(teamId) is { } team)
            CompositeDisposable.Follow(team, team => team.Score, score => Score = score);
        ScoreIcon = GetScoreIcon();
        if (rxZaridoroFacade.GetPlayerInsuranceScore(playerId) is { } insurance)
        {
            CompositeDisposable.Follow(insurance, scores => scores.HasInsurance, scores => scores.MaxKrobles, UpdateInsurance);
            CompositeDisposable.Follow(insurance, scores => scores.TransferredKrobles, scores => scores.MaxKrobles, UpdateInsuredKrobles);
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        UserBadges = CreateSubModel<UserBadgesSubModel>();
        CompositeDisposable.Add(UserBadges);
    }

    private string? GetScoreIcon()
    {
        if (rxZaridoroFacade.TryGetGameMode<IRxNewbieKillZombiesGameMode>(out _))
            return "fallen_toy";
        var isCountedByTeam = rxZaridoroFacade.TryGetGameMode<IRxCoopHotSpotGameMode>(out _)
            || rxZaridoroFacade.TryGetGameMode<IRxCoopLamaGameMode>(out _)
            || rxZaridoroFacade.TryGetGameMode<IRxCoopTrainGameMode>(out _);
        return isCountedByTeam ? null : "kroble";
    }

    private void UpdateInsurance(bool hasInsurance, int maxKrobles)
    {
        HasInsuranceBooster = hasInsurance;
        InsuranceMaxKroble = hasInsurance ? maxKrobles : 0;
    }

    private void UpdateInsuredKrobles(int broughtHome, int maxKrobles)
    {
        // The treasury pays no more than it contains, except for the first time that it runs empty. Insured krobles are always paid.
        var payable = ownProfile.Treasury is { WasEmptied: true } treasury ? Math.Min(broughtHome, treasury.Krobles) : broughtHome;
        InsuredKrobles = Math.Max(payable, BaseDataFacade.Instance.BattleBoosterModel.GetInsuredKrobles(maxKrobles));
    }
}

public sealed partial class MainHUDPlayerViewModel(
    IResourcesLocator resources,
    IAtlasProvider atlasProvider,
    ILocalizer localizer,
    MainHUDPlayerModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log)
    : ViewModelWithSubViewModelBase<MainHUDPlayerModel, MainHUDPlayerViewModel>(model, subViewModelFactory, log)
{
    private static readonly Vector2 PlayerGroup = new(116f, 205f);
    private static readonly Vector2 PlayerGroupScale = new(1.33f, 1.22f);

    [Observable] public partial UserBadgesSubViewModel? UserBadges { get; private set; }

    public bool IsCurrentPlayer => Model.IsCurrentPlayer;

    public bool IsDie => Model.IsDie;

    public bool IsDisconnected => Model.IsDisconnected;

    /// <summary>Whether the player leads the match, which is independent of the position in the list.</summary>
    public bool IsFirsPlace => Model.LeaderId == Model.PlayerId;

    public int SiblingIndex => Model.Place - 1;

    public string PlaceValue => Model.Place.ToStringInvariant();

    /// <summary>Whether the rank is shown. There is none in modes where the whole team has one score.</summary>
    public bool HasPlace => HasScore && Model.Place > 0;

    public string NameValue => Model.Name;

    public string? ScoreIcon => Model.ScoreIcon;

    public bool HasScore => Model.ScoreIcon is not null;

    /// <summary>Whether to mark the player as a team mate by a colour, in modes where the whole team has one score.</summary>
    public bool IsOnOwnSide => !HasScore && Model.IsOwnTeam;

    public bool IsOnOtherSide => !HasScore && !Model.IsOwnTeam;

    public string ScoresValue => Model.Score.ToStringInvariant();

    public string PlaceTextState => Model.IsDie ? "Die" : IsFirsPlace ? "FirstPlace" : "Normal";

    public string NameAndScoreTextState => Model.IsDie ? "Die" : Model.IsCurrentPlayer ? "Current" : "Normal";

    public string FrameState => Model.IsDie ? "Die" : IsFirsPlace ? "FirstPlace" : Model.IsCurrentPlayer ? "CurrentPlayer" : "Enemy";

    public Sprite? PlayerIcon => string.IsNullOrEmpty(Model.SkinId) ? null : resources.GetSprite(atlasProvider.AvatarsAtlas, Model.SkinId);

    public string AvatarsAtlas => atlasProvider.AvatarsAtlas;

    public string AvatarState => Model.IsDie ? "Die" : "Normal";

    public bool IsInsuranceBoosterActive => Model.IsCurrentPlayer && Model.HasInsuranceBooster;

    public string InsuranceMaxKrobleLabel => Model.InsuranceMaxKroble.ToStringInvariant();

    public string InsuredKroblesLabel => localizer.LocalizeAndFormat("MAIN_HUD_INSURED_KROBLES".ToLocalizedFormatString(Model.InsuredKrobles));

    /// <summary>The size of the card, which is larger for the leader.</summary>
    [Observable] public partial Vector2 LeaderScale { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        BindSubViewModel(model => model.UserBadges, viewModel => viewModel.UserBadges);
        Model.CompositeDisposable.Follow(Model, player => player.LeaderId, player => player.PlayerId, UpdateLeaderScale);
    }

    private void UpdateLeaderScale(byte leaderId, byte playerId) =>
        LeaderScale = leaderId == playerId ? PlayerGroup * PlayerGroupScale : PlayerGroup;
}
