/*
 * Animates the reputation bar and the rank number from the values before the match to those after
 * it. OnInitialize sorts the rank definitions and shows the starting values; BuildTween then
 * chains the appearance, the gain and the counting, with pauses between them. UpdateProgressBar
 * and UpdateRank do the counting and are called for each step of the tween, so they derive
 * everything from the reputation passed in. Both rely on _orderedRanks being sorted by ascending
 * reputation.
 */
using System.Numerics;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Engine.Graphics;
using Game.Common.Definitions.Models.Inventory;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Widgets.Tweens;

namespace Client.Results;

/// <summary>The progress to the next rank. The panel appears, shows what was gained, and then counts it.</summary>
public sealed partial class RankSubViewModel(ILocalizer localizer, ITweenManager tweenManager, RankSubModel model, ILogger log)
    : SubViewModelBase<RankSubModel, RankSubViewModel>(model, log)
{
    private const float APPEAR_ANIMATION_DURATION = 0.5f;
    private const float START_ALPHA = 0f;
    private const float GAINS_ANIMATION_DURATION = 0.24f;
    private const float GAINS_COLOR_ANIMATION_DURATION = 0.24f;
    private const float GAIN_START_SCALE = 3f;
    private const float ANIMATION_PAUSE = 0.3f;
    /// <summary>
    /// Reputation points per second, used to get the duration of the counting.
    /// </summary>
    private const float RANK_ANIMATION_SPEED = 10f;
    private const float COUNTING_ANIMATION_MAX_TIME = 2f;

    private static readonly Vector2 StartAnchoredPosition = new(-200f, 0f);

    private CharacterRankDef[] _orderedRanks = [];

    public string PlaceLabel => $"{localizer.Localize("PLACE_LABEL")} #{Model.Place.ToStringInvariant()}";

    /// <summary>
    /// The format has a section each for gains, losses and zero: 15 becomes "+15", -3 stays "-3",
    /// and 0 gets a space instead of a sign.
    /// </summary>
    public string RankPointsReceivedLabel =>
        $"<size=150%><sprite=\"CommonFontIcons\" name=\"Icons-Reputation\"></size>{Model.ReputationDiff.ToStringInvariant("+#;-#; 0")}";

    [Observable] public partial string RankLabel { get; private set; } = "";

    public string RankCaption => localizer.Localize("RANK_LABEL");

    [Observable] public partial string RankProgressBarLabel { get; private set; } = "";

    [Observable] public partial float ProgressBarRankFillValue { get; private set; }

    /// <summary>The part of the bar that was filled before the match; 0 after reaching a new rank.</summary>
    [Observable] public partial float FillBefore { get; private set; }

    [Observable] public partial Vector2 AnchoredPosition { get; private set; }

    [Observable] public partial float PanelAlpha { get; private set; }

    [Observable] public partial Vector3 GainsScale { get; private set; }

    [Observable] public partial Color GainsColor { get; private set; }

    /// <summary>
    /// The reputation before the match, derived by taking the change back: 25 after a gain of 3
    /// gives 22.
    /// </summary>
    private int StartReputation => Model.CurrentReputation - Model.ReputationDiff;

    public ITween BuildTween() => tweenManager.BuildTweenChain()
        .Other(BuildAppearTween())
        .Wait(ANIMATION_PAUSE)
        .Other(BuildShowGainsTween())
        .Wait(ANIMATION_PAUSE)
        .Other(BuildCountingTween())
        .Sequence();

    protected override void OnInitialize()
    {
        // Sorted once here, because GetNextRank takes the first match and GetFloor the last, which
        // is only right in ascending order.
        _orderedRanks = [.. Model.RankDefs.OrderBy(static rank => rank.Reputation)];
        UpdateProgressBar(StartReputation);
        UpdateRank(StartReputation);
    }

    private ITweenChain BuildAppearTween() => tweenManager.BuildTweenChain()
        .PlaySound("Rank")
        .Vector2(StartAnchoredPosition, default, APPEAR_ANIMATION_DURATION, position => AnchoredPosition = position, Ease.EaseOutBounce)
        .Float(START_ALPHA, 1f, APPEAR_ANIMATION_DURATION, alpha => PanelAlpha = alpha)
        .Parallel();

    private ITweenChain BuildShowGainsTween() => tweenManager.BuildTweenChain()
        .PlaySound("SpawnRankMark")
        .Vector3(new Vector3(GAIN_START_SCALE), Vector3.One, GAINS_ANIMATION_DURATION, scale => GainsScale = scale, Ease.EaseOutBounce)
        .Color(Color.White.WithAlpha(0f), Color.White, GAINS_COLOR_ANIMATION_DURATION, color => GainsColor = color)
        .Parallel();

    private ITweenChain BuildCountingTween()
    {
        // With ranks at 10, 20 and 40, a drop from 22 to 15 is counted only down to 20, the floor
        // of the starting rank. The bar empties, but the rank number stays.
        var (start, target) = (StartReputation, Model.CurrentReputation);
        // The player never loses a rank that was reached.
        if (target < start)
            target = Math.Max(target, GetFloor(start));
        // Nothing to count and no sound either; OnInitialize has already set the final values.
        if (Model.ReputationDiff == 0)
            return tweenManager.BuildTweenChain().EmptyTween().Sequence();
        // 8 points take 0.8 seconds, and from 20 points on the limit of 2 seconds applies. The
        // absolute value is needed because the target may be below the start.
        var duration = Math.Min(COUNTING_ANIMATION_MAX_TIME, Math.Abs(target - start) / RANK_ANIMATION_SPEED);
        return tweenManager.BuildTweenChain()
            .PlaySound("Krobles")
            .Float(start, target, duration, UpdateProgressBar, Ease.EaseOutQuad)
            .Int(start, target, duration, UpdateRank, Ease.EaseOutQuad)
            .Parallel();
    }

    /// <summary>Returns the next rank, or null if the last one has been reached.</summary>
    private CharacterRankDef? GetNextRank(float reputation) => Array.Find(_orderedRanks, rank => rank.Reputation > reputation);

    /// <summary>
    /// The reputation at which the current rank began, or 0 below the first rank.
    /// </summary>
    private int GetFloor(float reputation) => Array.FindLast(_orderedRanks, rank => rank.Reputation <= reputation)?.Reputation ?? 0;

    private void UpdateProgressBar(float reputation)
    {
        var floor = GetFloor(reputation);
        // At the last rank there is no next threshold to measure against, so the bar is simply
        // full. The same happens when there are no rank definitions.
        if (GetNextRank(reputation) is not { } next)
        {
            (ProgressBarRankFillValue, FillBefore) = (1f, 0f);
            return;
        }
        // With ranks at 20 and 40, a reputation of 25 fills (25 - 20) / 20 = 0.25 of the bar.
        ProgressBarRankFillValue = Math.Clamp((reputation - floor) / (next.Reputation - floor), 0f, 1f);
        // A start of 22 gives 0.1, while a start of 15 lies below the floor and is clamped to 0.
        // The upper limit keeps this part within the bar when reputation is lost. Both operands
        // are integers, hence the cast.
        FillBefore = Math.Clamp((float)(StartReputation - floor) / (next.Reputation - floor), 0f, ProgressBarRankFillValue);
    }

    private void UpdateRank(int reputation)
    {
        RankProgressBarLabel = GetNextRank(reputation) is { } next
            ? $"<voffset=-.2em><size=200%><sprite=\"CommonFontIcons\" name=\"Icons-Reputation\"></size></voffset> "
                + $"{reputation.ToStringInvariant()}/{next.Reputation.ToStringInvariant()}"
            : localizer.Localize("MAXIMUM_LABEL");
        // Counts the ranks reached and adds 1, so a player below the first threshold has rank 1.
        // With ranks at 10, 20 and 40, a reputation of 25 gives 3.
        RankLabel = (1 + _orderedRanks.Count(rank => rank.Reputation <= reputation)).ToStringInvariant();
    }
}
