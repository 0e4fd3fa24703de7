/*
 * Keeps one card per player on the board of a flag match and numbers the cards by score. The board
 * controller creates a card controller for each player who exists when the view arrives or is
 * created later, and destroys it with the player. Each card controller binds its player's state to
 * its own view, and a change of score goes back to the board controller, which renumbers the whole
 * board. No card can be built before Initialize of the board has run.
 */
using Client.Hud.Flag;
using Core.Logging;
using Engine;
using Engine.Graphics;
using Game.Client.Fight.Actors;
using Game.Client.Fight.GameModes.Logics;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Entities.Badges;
using Game.Common.Fight.Actors;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Resources;

namespace KrobleView.Interfaces;

/// <summary>Controls a part of the HUD that isn't a screen.</summary>
public interface IHUDController : ISubEntity
{
    void SetVisibility(bool isVisible);
}

/// <summary>Fills the player board of a flag match, sorted by score.</summary>
public sealed partial class FlagCapturePlayerBoardController : Entity, IListener, IManagedLifetime, IHUDController
{
    /// <summary>
    /// Stays in order of creation; the order by score exists only as places handed to the cards.
    /// </summary>
    private readonly List<FlagCapturePlayerBoardInstanceController> _playerInfoControllers = new(4);
    private FlagCapturePlayerBoardView? _boardView;
    /// <summary>
    /// Tells a board that isn't connected yet, where new players are skipped quietly, from one
    /// connected without a view, which is logged as an error.
    /// </summary>
    private bool _isInitialized;

    private static new ILogger Log => field ??= LogManager.GetLogger<FlagCapturePlayerBoardController>();

    public void Initialize(FlagCapturePlayerBoardView boardView)
    {
        (_isInitialized, _boardView) = (true, boardView);
        // Players created before this call were skipped by the rule for new players, so they get
        // their cards here.
        foreach (var player in this.GetAll<Player>())
            CreatePlayerController(player);
        RecalculatePlaces();
    }

    public void SetVisibility(bool isVisible) => _boardView?.SceneObject.SetActive(isVisible);

    public void OnStart()
    {
    }

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For<Player>().When(LifetimeEventType.Created).Do(player =>
        {
            CreatePlayerController(player);
            RecalculatePlaces();
        });
        context.For<Player>().When(LifetimeEventType.OnDestroyed).Do(player =>
        {
            // A player can go without ever having had a card, for instance before Initialize.
            if (_playerInfoControllers.Find(entry => entry.Player == player) is not { } entry)
                return;
            // Has to leave the list before the places are counted again: when the second of three
            // goes, the third moves up to place 2.
            _playerInfoControllers.Remove(entry);
            entry.DestroySelf();
            RecalculatePlaces();
        });
    }

    public void OnFinish()
    {
        // From here on, CreatePlayerController returns at once, so a late player gets no card on a
        // closed board.
        _isInitialized = false;
        foreach (var entry in _playerInfoControllers)
            entry.DestroySelf();
        _playerInfoControllers.Clear();
        _boardView = null;
    }

    /// <summary>Sorts the players by score. Among equals, the one with the higher net id comes first.</summary>
    public void RecalculatePlaces()
    {
        var place = 0;
        // A missing profile or team counts as score 0. With scores 5, 7, 5 for net ids 1, 2, 3 the
        // places are: id 2 first, id 3 second, id 1 third.
        foreach (var entry in _playerInfoControllers
            .OrderByDescending(static entry => entry.Player?.Profile?.Team?.Score ?? 0)
            .ThenByDescending(static entry => entry.Player?.NetPlayerOwnerNetId ?? 0))
        {
            entry.SetPlace(++place);
        }
    }

    private void CreatePlayerController(Player player)
    {
        if (!_isInitialized)
            return;
        if (_boardView is null)
        {
            Log.Error("Can't create sub view for board cause no view was found");
            return;
        }
        // A player may be reported both by Initialize and by the creation rule; a second card
        // would show him twice.
        if (_playerInfoControllers.Exists(entry => entry.Player == player))
        {
            Log.Error($"Player info for this player: {player.PlayerNetId} already exists");
            return;
        }
        var view = _boardView.BuildPlayerBoardInstanceView();
        // The callback hands over view, owner and player, which the card's rules use without
        // checking for null.
        _playerInfoControllers.Add(this.Create<FlagCapturePlayerBoardInstanceController>(entry => entry.Initialize(view, this, player)));
    }
}

/// <summary>Fills the card of one player.</summary>
public sealed partial class FlagCapturePlayerBoardInstanceController : Entity, IListener, IManagedLifetime, IHUDController
{
    private FlagCapturePlayerBoardInstanceView? _playerBoardInstanceView;
    private FlagCapturePlayerBoardController _owner = null!;
    /// <summary>
    /// The index is the debuff level.
    /// </summary>
    private string[] _flagOwnerDebufLabels = [];

    [Tracked] public partial Player? Player { get; set; }

    [Tracked] public partial FlagCaptureGameModeLogic? FlagCaptureLogic { get; set; }

    [Tracked] public partial MatchStaticParameters? MatchStaticParameters { get; set; }

    public IResourcesLocator Resources { get; private set; } = null!;

    public IAtlasProvider AtlasProvider { get; private set; } = null!;

    /// <summary>
    /// Needs MatchStaticParameters to be set and the flag config to name at least one owner buff,
    /// of which the first supplies the percentages.
    /// </summary>
    public void Initialize(FlagCapturePlayerBoardInstanceView view, FlagCapturePlayerBoardController owner, Player player)
    {
        _playerBoardInstanceView = view;
        _owner = owner;
        Player = player;
        var config = MatchStaticParameters!.GetConfig<FlagCaptureConfig>()!;
        var levels = BaseDataFacade.Instance.AttributeModifiers[config.FlagOwnerBuffs[0]].LevelValues;
        // Makes one label per entry of BuffsLevelTickTiming, and the last level value serves for
        // entries beyond the end. Values 1, 0.9, 0.75 with four timings give -0%, -10%, -25%,
        // -25%. Rounding before the cast keeps float errors from costing a percent.
        _flagOwnerDebufLabels =
        [
            .. config.BuffsLevelTickTiming.Select((_, level) =>
                $"-{((int)MathF.Round((1f - levels[Math.Clamp(level, 0, levels.Length - 1)]) * 100f)).ToStringInvariant()}%"),
        ];
    }

    public void SetPlace(int place) => _playerBoardInstanceView?.SetPlace(place);

    public void SetVisibility(bool isVisible) => _playerBoardInstanceView?.SceneObject.SetActive(isVisible);

    /// <summary>
    /// The sprite name is put together from both parts: "vip" and 3 give "Badge-icon_badge_vip_3".
    /// </summary>
    public Sprite? GetBadgeSprite(string postfix, int level) =>
        Resources.GetSprite(AtlasProvider.NewCommonAtlas, $"Badge-icon_badge_{postfix}_{level.ToStringInvariant()}");

    public void OnStart()
    {
    }

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // Captured once for the bindings below, so Initialize must have set the view before the
        // rules are built.
        var view = _playerBoardInstanceView!;
        context.For(this).On(entry => entry.Player!.IsDead).BindToValue(view.SetIsDeadState);
        context.For(this).On(entry => entry.Player!.Profile!.Info!.Name).BindToValue(name => view.SetName(name ?? ""));
        context.For(this).On(entry => entry.Player!.Profile!.IsCurrent).BindToValue(view.SetIsCurrentPlayerState);
        context.For(this).On(entry => entry.Player!.Profile!.Info!.UserBadges).BindToValue(ShowBadge);
        context.For(this).On(entry => entry.Player!.Profile!.Info!.SkinId).BindToValue(
            skinId => view.SetPlayerAvatars(Resources.GetSprite(AtlasProvider.AvatarsAtlas, skinId.ToStringInvariant())));
        // A missing logic and a missing owner both become the undefined id. The handler rules that
        // id out explicitly, or a player whose own id is still undefined would seem to hold the
        // flag.
        context.For(this)
            .On(entry => entry.FlagCaptureLogic == null || entry.FlagCaptureLogic.FlagOwner == null
                ? NetPlayerManager.UndefinedNetPlayerId
                : entry.FlagCaptureLogic.FlagOwner.NetPlayerOwnerNetId)
            .BindToValue(ownerId => view.SetIsFlagOwner(ownerId != NetPlayerManager.UndefinedNetPlayerId && ownerId == Player?.NetPlayerOwnerNetId));
        // Uses the level directly as an index, so it has to stay below the number of labels made
        // in Initialize.
        context.For(this).On(entry => entry.FlagCaptureLogic!.OwnerDebuffLevel).BindToValue(
            level => view.SetDebufValue(level, _flagOwnerDebufLabels[level]));
        // One new score can shift the places of other players too, so the owner renumbers the
        // whole board instead of this card alone.
        context.For(this).On(entry => entry.Player!.Profile!.Team!.Score).BindToValue(score =>
        {
            view.SetScore(score.ToStringInvariant());
            _owner.RecalculatePlaces();
        });
    }

    public void OnFinish()
    {
        // The scene object may already be gone when the controller ends, so it's destroyed only
        // while alive. Clearing the field turns later calls of SetPlace and SetVisibility into
        // no-ops.
        if (_playerBoardInstanceView is { } view && view.IsAlive())
            view.SceneObject.Destroy();
        _playerBoardInstanceView = null;
    }

    private void ShowBadge(UserBadgesEntry? badges)
    {
        // Leaves the badge as it was; a new card starts without one.
        if (badges is null)
            return;
        var isActive = badges.Flags.HasFlag(UserBadgesFlags.VipPass);
        // Players with the pass have at least level 1, even before the first month has been counted.
        var level = Math.Max(1, BaseDataFacade.Instance.BadgesModel.GetVipPassLevel(badges.VipMonthsCount));
        _playerBoardInstanceView?.SetBadgeState(isActive ? new UserBadgesState(true, GetBadgeSprite("vip", level)) : UserBadgesState.None);
    }
}
