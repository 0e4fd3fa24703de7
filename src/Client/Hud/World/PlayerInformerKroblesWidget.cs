/*
 * Shows a number with a bounce, a hint when the player can carry no more, and an animated icon
 * while the player leads. Initialize has to run first: it reads the label's usual colour, builds
 * the tweens and subscribes to the leader or flag owner of the game mode that is present. The
 * count setters lead to UpdateText or UpdateFull, while the subscriptions and IsCollectorLead lead
 * to UpdateIsLeader, which plays the icon's tweens forwards or backwards. Dispose ends the
 * subscriptions and tweens, after which leader changes have no effect.
 */
using System.Numerics;
using Core.Client.Vellum;
using Core.Rx;
using Core.Rx.IoC;
using Engine;
using Engine.Graphics;
using Engine.Ui;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using KrobleView._Zaridoro.Facade.DI;
using Screens.Formatting;
using Screens.Widgets.Tweens;

namespace Client.Hud.World;

/// <summary>Shows how many krobles a player has, and whether the player leads.</summary>
public sealed class PlayerInformerKroblesWidget : UITankoBase, IDisposable
{
    private int _currentKrobleCount;
    private int _maxKrobleCount;
    private bool _isCollectorLead;
    /// <summary>
    /// False in matches for the flag, where the displayed number isn't the carried one and so
    /// doesn't take the full colour.
    /// </summary>
    private bool _isCarriedShown;
    private bool _isCurrentPlayer;
    /// <summary>
    /// Read by the setters in LeaderAnimations, so it must be set before the fading tween is
    /// started in either direction.
    /// </summary>
    private bool _isFadingOut;
    private Color _usualColor;
    /// <summary>
    /// The crown or the llama icon. Null in matches for the flag, before Initialize and after
    /// Dispose, and UpdateIsLeader then does nothing.
    /// </summary>
    private RectTransform? _leaderInfoRoot;
    private RectTransform? _pointsInfoRoot;
    private ITween? _leaderFadeInTweenAnimation;
    private ITween? _leaderLoopTweenAnimation;
    private ITween? _pointsTweenAnimation;
    private ICompositeDisposable? _compositeDisposable;
    private byte _netPlayerId = NetPlayerManager.UndefinedNetPlayerId;

    public Label PointsCountText { get; set; } = null!;

    /// <summary>The hint for the current player that they can't carry more krobles.</summary>
    public RectTransform FullRoot { get; set; } = null!;

    public Label FullWord { get; set; } = null!;

    /// <summary>The text of the hint in matches for the flag, which have no collectors.</summary>
    public Label FullForFlagWord { get; set; } = null!;

    /// <summary>The text of the hint in matches where krobles don't count.</summary>
    public Label FullForToysWord { get; set; } = null!;

    /// <summary>The colour of the number if the player can't carry more.</summary>
    public Color FullColor { get; set; }

    public RectTransform? KrobleIconRoot { get; set; }

    /// <summary>The icon that replaces the kroble in matches for the flag.</summary>
    public RectTransform? FlagMedalIconRoot { get; set; }

    public RectTransform? CrownRoot { get; set; }

    /// <summary>The icon of the player whom the llama follows.</summary>
    public RectTransform? LamaRoot { get; set; }

    /// <summary>In seconds.</summary>
    public float FadeInDuration { get; set; } = 1.5f;

    /// <summary>The duration of the way up and down, in seconds.</summary>
    public float LoopDuration { get; set; } = 1.5f;

    /// <summary>How far a leader's icon moves up.</summary>
    public float LoopHeight { get; set; } = 12f;

    /// <summary>In seconds.</summary>
    public float BounceDuration { get; set; } = 1.5f;

    public float BounceScale { get; set; } = 1.5f;

    [Authored(false)]
    public int CurrentKrobleCount
    {
        get => _currentKrobleCount;
        set
        {
            // There is no check for an equal value, so assigning the same count replays the
            // bounce.
            _currentKrobleCount = value;
            UpdateText();
        }
    }

    /// <summary>The number of krobles that the player carries. In matches for the flag, the displayed number is a different one.</summary>
    [Authored(false)]
    public int CarriedKrobleCount
    {
        get;
        set
        {
            field = value;
            // Changes only the colour and the hint, not the displayed number, so nothing bounces.
            UpdateFull();
        }
    }

    [Authored(false)]
    public int MaxKrobleCount
    {
        get => _maxKrobleCount;
        set
        {
            _maxKrobleCount = value;
            UpdateText();
        }
    }

    /// <summary>
    /// Returns the last value set here, not what the game mode reports. Setter and subscriptions
    /// drive the same icon, so the latest of them decides whether it shows.
    /// </summary>
    [Authored(false)]
    public bool IsCollectorLead
    {
        get => _isCollectorLead;
        set
        {
            _isCollectorLead = value;
            UpdateIsLeader(value);
        }
    }

    /// <summary>
    /// Requires a profile with an entity, whose id is compared with the reported leader's.
    /// </summary>
    public void Initialize(ITweenManager tweenManager, IRxProfile profile, IRxZaridoroFacade zaridoroFacade, GameModeCode roomIdentityGameMode)
    {
        ArgumentNullException.ThrowIfNull(tweenManager);
        ArgumentNullException.ThrowIfNull(profile);
        ArgumentNullException.ThrowIfNull(zaridoroFacade);
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        _netPlayerId = profile.Entity!.NetId;
        _isCarriedShown = roomIdentityGameMode != GameModeCode.FlagCapture;
        var fullWord = roomIdentityGameMode switch
        {
            GameModeCode.FlagCapture => FullForFlagWord,
            GameModeCode.BattleNewbieLocation0 => FullForToysWord,
            _ => FullWord,
        };
        // Picks the one text that suits the game mode. Whether the hint as a whole is visible is
        // decided by UpdateFull.
        foreach (var word in new[] { FullWord, FullForFlagWord, FullForToysWord })
            word.SceneObject.SetActive(word == fullWord);
        (_isCurrentPlayer, _usualColor) = (profile.IsCurrent, PointsCountText.Color);
        // Both methods have to run before the first UpdateIsLeader, which needs the roots and
        // tweens that they create.
        PointsAnimations(tweenManager, roomIdentityGameMode);
        LeaderAnimations(tweenManager, roomIdentityGameMode);
        // Both parts run at once: by default the number shrinks from 1.5 times its size to 1 while
        // the kroble icon stretches from two thirds of its height to 1.
        _pointsTweenAnimation = tweenManager.BuildTweenChain()
            .Float(BounceScale, 1f, BounceDuration, scale => PointsCountText.Transform.LocalScale = new Vector3(scale), Ease.EaseOutBounce)
            .Float(1f / BounceScale, 1f, BounceDuration, height => SetHeight(KrobleIconRoot, height), Ease.EaseOutBounce)
            .Parallel();
        // Starts without a leader. The icon is hidden already, so no fade-out plays, and the
        // subscriptions below may then report the real leader.
        UpdateIsLeader(NetPlayerManager.UndefinedNetPlayerId);
        if (zaridoroFacade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var battle))
            _compositeDisposable.Follow(battle, mode => mode.LeaderId, UpdateIsLeader);
        if (zaridoroFacade.TryGetGameMode<IRxFlagCaptureGameMode>(out var flagCapture))
            _compositeDisposable.Follow(flagCapture, mode => mode.FlagOwnerId, UpdateIsLeader);
        if (zaridoroFacade.TryGetGameMode<IRxDevModeGameMode>(out var development))
            _compositeDisposable.Follow(development, mode => mode.LeaderId, UpdateIsLeader);
    }

    /// <summary>
    /// Everything is set to null, so a second call, such as that from OnDestroy after an explicit
    /// Dispose, does nothing.
    /// </summary>
    public void Dispose()
    {
        _compositeDisposable?.Dispose();
        _pointsTweenAnimation?.Dispose();
        _leaderFadeInTweenAnimation?.Dispose();
        _leaderLoopTweenAnimation?.Dispose();
        _pointsTweenAnimation = null;
        _leaderFadeInTweenAnimation = null;
        _leaderLoopTweenAnimation = null;
        _compositeDisposable = null;
        _leaderInfoRoot = null;
        _pointsInfoRoot = null;
    }

    /// <summary>Updates the number with an animation.</summary>
    public void UpdateText()
    {
        PointsCountText.Text = _currentKrobleCount.ToStringInvariant();
        UpdateFull();
        _pointsTweenAnimation?.Replay();
    }

    /// <summary>Ends the animations. Nothing else does when the player leaves a match and its scene is destroyed.</summary>
    protected override void OnDestroy() => Dispose();

    private void UpdateFull()
    {
        // A maximum of 0 or less means that there is no limit to reach. With a maximum of 10,
        // carrying 10 is full and 9 isn't.
        var isFull = _maxKrobleCount > 0 && CarriedKrobleCount >= _maxKrobleCount;
        // The hint depends on the current player and the colour on the game mode, so another
        // player's number can turn to the full colour without a hint, and in matches for the flag
        // the hint can show beside a number in its usual colour.
        PointsCountText.Color = isFull && _isCarriedShown ? FullColor : _usualColor;
        Show(FullRoot, isFull && _isCurrentPlayer);
    }

    private static void Show(RectTransform? root, bool isShown) => root?.SceneObject.SetActive(isShown);

    private static void SetHeight(RectTransform? root, float height)
    {
        if (root is not null)
            root.Transform.LocalScale = new Vector3(1f, height, 1f);
    }

    private void PointsAnimations(ITweenManager tweenManager, GameModeCode mode)
    {
        // Without both icons, neither is switched and there is no loop tween, which UpdateIsLeader
        // allows for.
        if (KrobleIconRoot is null || FlagMedalIconRoot is null)
            return;
        Show(KrobleIconRoot, mode != GameModeCode.FlagCapture);
        Show(FlagMedalIconRoot, mode == GameModeCode.FlagCapture);
        var root = _pointsInfoRoot = mode == GameModeCode.FlagCapture ? FlagMedalIconRoot : KrobleIconRoot;
        // Moves the icon beside the number, not the crown or llama. With the defaults it rises 12
        // in one half of the loop and sinks back in the other.
        _leaderLoopTweenAnimation = tweenManager.BuildTween()
            .Float(0f, LoopHeight, LoopDuration, height => root.Displacement = new Vector2(0f, height), Ease.EaseInOutSine, isPingPong: true);
    }

    private void LeaderAnimations(ITweenManager tweenManager, GameModeCode mode)
    {
        if (CrownRoot is null || LamaRoot is null)
            return;
        Show(CrownRoot, false);
        Show(LamaRoot, false);
        // Leaves both icons hidden and the fade tween null, so a reported flag owner changes
        // nothing in this widget.
        if (mode == GameModeCode.FlagCapture)
            return;
        var root = _leaderInfoRoot = mode == GameModeCode.CoopLama ? LamaRoot : CrownRoot;
        var group = root.SceneObject.GetOrAddComponent<CanvasGroup>();
        // Opacity and size grow from 0 to 1 together, and only then does the height bounce from
        // two thirds to 1. With the defaults that takes 1.5 + 1.5 = 3 seconds, and a reverse run
        // goes through it backwards.
        var appearance = tweenManager.BuildTweenChain()
            .Float(0f, 1f, FadeInDuration, WithoutBlink(0f, opacity => group.Opacity = opacity), Ease.EaseInSine)
            .Float(0f, 1f, FadeInDuration, WithoutBlink(0f, scale => root.Transform.LocalScale = new Vector3(scale)), Ease.EaseInSine)
            .Parallel();
        _leaderFadeInTweenAnimation = tweenManager.BuildTweenChain()
            .Other(appearance)
            .Float(1f / BounceScale, 1f, BounceDuration, WithoutBlink(1f / BounceScale, height => SetHeight(root, height)), Ease.EaseOutBounce)
            .Sequence();

        // Even in reverse, a tween sets its begin value when it starts. That would hide the icon for a frame before it fades out.
        Action<float> WithoutBlink(float begin, Action<float> set) => value =>
        {
            // The comparison is exact, so the begin value given here must be the same expression
            // as the one given to the tween. When fading in, the begin value does go through, as
            // the icon has to start out invisible.
            if (!_isFadingOut || value != begin)
                set(value);
        };
    }

    private void UpdateIsLeader(byte leaderId) => UpdateIsLeader(leaderId == _netPlayerId);

    private void UpdateIsLeader(bool isLeader)
    {
        if (_leaderInfoRoot is not { } root || _leaderFadeInTweenAnimation is not { } fading)
            return;
        // Read before anything changes: a player who wasn't shown as leader needs no fade-out.
        var wasShown = root.SceneObject.IsActiveSelf;
        // Both tweens are stopped first, so that a change of leader in the middle of an animation
        // doesn't leave two of them moving the icons.
        fading.Stop();
        _leaderLoopTweenAnimation?.Stop();
        _isFadingOut = !isLeader;
        if (isLeader)
        {
            Show(root, true);
            // The loop begins once the icon has fully appeared. The field is read only then, so a
            // Dispose in the meantime leaves nothing to play.
            fading.Play(() => _leaderLoopTweenAnimation?.Replay(isLoop: true));
        }
        else if (wasShown)
        {
            // The icon has to stay active until the reverse run ends, or the fade-out couldn't be
            // seen.
            fading.PlayReverse(() => Show(root, false));
        }
    }
}
