/*
 * Brings together what the title screen shows: the player's data, copied from the title screen
 * context and the profile, and one sub-model per panel. OnInitialize first obtains the context,
 * then subscribes to its values, creates the panels and finally connects the quest counter to the
 * selected character. Subscriptions and panels are added to CompositeDisposable and so end
 * together with this model. Starting a match is passed on to the context.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Quest;
using Lobby.Quests;

namespace Lobby.TitleScreen;

/// <summary>The player and the selected character, and the panels that lead to the other features.</summary>
public sealed partial class TitleScreenModel(
    IRoomController roomController, IUserProfileController profile, ISubModelFactory subModelFactory, ILogger log)
    : ModelWithSubModelBase<TitleScreenModel>(subModelFactory, log)
{
    /// <summary>
    /// Null until OnInitialize has run. GoToBattle does nothing before that.
    /// </summary>
    private ITitleScreenContext? _context;

    [Observable] public partial PlayerDescriptor? PlayerDescriptor { get; private set; }

    [Observable] public partial int LevelValue { get; private set; }

    [Observable] public partial int RankValue { get; private set; }

    [Observable] public partial int GraveId { get; private set; }

    [Observable] public partial int PedestalId { get; private set; }

    [Observable] public partial string PlayerName { get; private set; } = "";

    [Observable] public partial int BattleRating { get; private set; }

    [Observable] public partial int AvatarId { get; private set; }

    [Observable] public partial bool IsOnboardInProgress { get; private set; }

    /// <summary>False until the player has finished the first matches.</summary>
    [Observable] public partial bool IsReferralBonusAvailable { get; private set; }

    [Observable] public partial bool IsVipPassActive { get; private set; }

    [Observable] public partial bool IsQuestAvailable { get; private set; }

    /// <summary>
    /// The panels from here on are null until OnInitialize creates them, so observers have to
    /// accept null.
    /// </summary>
    [Observable] public partial TitleScreenZoviGameModeSubModel? ZoviGameModeSubModel { get; private set; }

    [Observable] public partial TitleScreenOfferSubModel? OfferSubModel { get; private set; }

    [Observable] public partial TitleScreenBattlePassSubModel? BattlePassSubModel { get; private set; }

    [Observable] public partial TitleScreenTrophyRoadSubModel? TrophyRoadSubModel { get; private set; }

    [Observable] public partial TitleScreenArsenalSubModel? ArsenalSubModel { get; private set; }

    [Observable] public partial TitleScreenShopSubModel? ShopSubModel { get; private set; }

    [Observable] public partial TitleScreenQuestsSubModel? QuestsSubModel { get; private set; }

    [Observable] public partial TitleScreenDailyRewardSubModel? DailyRewardSubModel { get; private set; }

    [Observable] public partial TitleScreenReferralBonusSubModel? ReferralBonusSubModel { get; private set; }

    /// <summary>The quests about the selected character.</summary>
    [Observable] public partial QuestCounterSubModel? QuestsCounter { get; private set; }

    [Observable] public partial TitleScreenChampionshipSubModel? ChampionshipSubModel { get; private set; }

    [Observable] public partial TitleScreenCustomizeSubModel? CustomizeSubModel { get; private set; }

    [Observable] public partial TitleScreenGroupByInvitationSubModel? GroupByInvitationSubModel { get; private set; }

    public void GoToBattle() => _context?.StartBattle();

    protected override void OnInitialize()
    {
        // The screen can't work without this context, so its absence is an error. The battle pass
        // and championship panels, in contrast, just keep their defaults when theirs is missing.
        _context = roomController.Room?.RequestContext<ITitleScreenContext>()
            ?? throw new InvalidOperationException("The title screen is not available in this room");
        // TitleScreenContext sets its properties one after another when the character changes. A
        // handler of one value therefore can't assume that the others already belong to the same
        // character.
        Follow(context => context.PlayerDescriptor, value => PlayerDescriptor = value);
        Follow(context => context.PlayerLevel, value => LevelValue = value);
        Follow(context => context.PlayerRank, value => RankValue = value);
        Follow(context => context.CurrentGraveId, value => GraveId = value);
        Follow(context => context.CurrentPedestalId, value => PedestalId = value);
        Follow(context => context.PlayerName, value => PlayerName = value);
        Follow(context => context.BattleRating, value => BattleRating = value);
        // Both flags come from one value and are opposites: while onboarding is in progress, the
        // referral bonus is unavailable.
        CompositeDisposable.Follow(profile, profile => profile.IsOnboardInProgress, value => (IsOnboardInProgress, IsReferralBonusAvailable) = (value, !value));
        CompositeDisposable.Follow(profile, profile => profile.AvatarId, value => AvatarId = value);
        // CreateSubModel hands over a new panel, and AddTo makes this model responsible for
        // disposing it.
        ArsenalSubModel = CreateSubModel<TitleScreenArsenalSubModel>().AddTo(CompositeDisposable);
        ZoviGameModeSubModel = CreateSubModel<TitleScreenZoviGameModeSubModel>().AddTo(CompositeDisposable);
        OfferSubModel = CreateSubModel<TitleScreenOfferSubModel>().AddTo(CompositeDisposable);
        BattlePassSubModel = CreateSubModel<TitleScreenBattlePassSubModel>().AddTo(CompositeDisposable);
        TrophyRoadSubModel = CreateSubModel<TitleScreenTrophyRoadSubModel>().AddTo(CompositeDisposable);
        CustomizeSubModel = CreateSubModel<TitleScreenCustomizeSubModel>().AddTo(CompositeDisposable);
        ShopSubModel = CreateSubModel<TitleScreenShopSubModel>().AddTo(CompositeDisposable);
        QuestsSubModel = CreateSubModel<TitleScreenQuestsSubModel>().AddTo(CompositeDisposable);
        QuestsCounter = CreateSubModel<QuestCounterSubModel>().AddTo(CompositeDisposable);
        ChampionshipSubModel = CreateSubModel<TitleScreenChampionshipSubModel>().AddTo(CompositeDisposable);
        ReferralBonusSubModel = CreateSubModel<TitleScreenReferralBonusSubModel>().AddTo(CompositeDisposable);
        DailyRewardSubModel = CreateSubModel<TitleScreenDailyRewardSubModel>().AddTo(CompositeDisposable);
        GroupByInvitationSubModel = CreateSubModel<TitleScreenGroupByInvitationSubModel>().AddTo(CompositeDisposable);
        // Has to come after QuestsCounter is created, since Follow calls the handler immediately
        // with the current id. Later changes of the character point the same counter at the new
        // id.
        Follow(context => context.PlayerId, id => QuestsCounter.InitFromData(QuestRelation.Character, id, enableTransition: false));
        // The licences are checked again whenever the profile replaces them, so the pass can be
        // gained or lost while the screen is open.
        CompositeDisposable.Follow(profile, profile => profile.Licences, licences => IsVipPassActive = licences.HasLicence(LicenceFlags.RoleVipPass));
        CompositeDisposable.Follow(profile, profile => profile.AvailableFeatures, features => IsQuestAvailable = features.Contains(FeatureCode.Quests));

        // Passes on the current value first and then later changes, so the properties are filled
        // before OnInitialize returns. It reads _context directly and may only be called once that
        // is set.
        void Follow<T>(
            Func<ITitleScreenContext, T> property,
            Action<T> set,
            [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(property))] string accessor = "") =>
            _context.When(property, accessor).StartWith(property(_context)).Subscribe(set).AddTo(CompositeDisposable);
    }

    /// <summary>Removes the figure before everything else.</summary>
    protected override void OnDispose()
    {
        PlayerDescriptor = null;
        // Tells observers to let go of the panel. The panel itself is disposed through
        // CompositeDisposable.
        ZoviGameModeSubModel = null;
    }
}
