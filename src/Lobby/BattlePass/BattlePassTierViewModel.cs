using System.Numerics;
using Client.Rewards;
using Client.Skeletons;
using Engine;
using Game.Client.DevTools;
using Game.Common.Definitions.Enums;
using Screens.Formatting;
using Screens.Skeletons;

namespace Lobby.BattlePass;

/// <summary>A level of the season with its two rewards. If the main reward is a character or skin, it is shown as a figure.</summary>
public sealed partial class BattlePassTierViewModel(
    ISkeltaSkeletonManager skeletons,
    IStuffTemplateProcessor templates,
    ILocalizer localizer,
    IDevToolSettings devSettings,
    BattlePassTierModel model,
    ILogger log)
    : ViewModelBase<BattlePassTierModel, BattlePassTierViewModel>(model, log)
{
    // In interface units.
    internal static readonly Vector2 Small = new(278f, 0f);

    private static readonly Vector2 Large = new(448f, 0f);

    // A reward moves up by this if it can be taken, to make room for its button.
    internal static readonly Vector2 Lifted = new(0f, 67f);

    private PlayerFigure? _figure;

    public Vector2 Room => Model.IsMain ? Large : Small;

    public bool IsMain => Model.IsMain;

    public string LevelLabel => Model.Level.ToStringInvariant();

    /// <summary>Only shown to developers.</summary>
    public string TierId => Model.Id.ToStringInvariant();

    public bool ShowTierId { get; } = devSettings.MetaSettings.ShowDebugInfo;

    public bool IsReached => Model.IsReached;

    /// <summary>The filled part of this level's section of the track, from 0 to 1. The level is in the middle of its section.</summary>
    [Observable] public partial float Way { get; set; }

    public bool IsNext => Model.Progress.Required > 0;

    public string ProgressLabel => $"{Math.Min(Model.Progress.Points, Model.Progress.Required)}/{Model.Progress.Required}";

    public float Progress => Model.Progress.Required == 0 ? 0f : Math.Clamp((float)Model.Progress.Points / Model.Progress.Required, 0f, 1f);

    /// <summary>Whether the level has ever been visible. The pictures of its rewards aren't created before.</summary>
    [Observable] public partial bool WasInView { get; private set; }

    [Observable] public partial SceneObject? FreeTemplate { get; private set; }

    [Observable] public partial SceneObject? PaidTemplate { get; private set; }

    /// <summary>Replaces <see cref="PaidTemplate"/> on levels with a main reward, which have more room.</summary>
    [Observable] public partial SceneObject? GreatTemplate { get; private set; }

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    public string FreeBackground => Model.FreeReward.GetBackground();

    public string PaidBackground => Model.PaidReward.GetBackground();

    public string? FreeAmountLabel => Model.FreeReward.GetAmountLabel();

    public string? PaidAmountLabel => IsMain && Model.PaidReward is { Amount: 1 } great
        ? localizer.Localize(great.LabelLocalizationKey)
        : Model.PaidReward.GetAmountLabel();

    public bool CanTakeFree => Model.CanTakeFree;

    public bool CanTakePaid => Model.CanTakePaid;

    public bool IsPaidButtonShown => CanTakePaid && !IsMain;

    public bool IsGreatButtonShown => CanTakePaid && IsMain;

    public Vector2 FreeOffset => CanTakeFree ? Lifted : default;

    public Vector2 PaidOffset => CanTakePaid && !IsMain ? Lifted : default;

    public bool IsFreeReceived => Model.IsFreeReceived;

    public bool IsPaidReceived => Model.IsPaidReceived;

    public void ComeIntoView()
    {
        if (WasInView)
            return;
        WasInView = true;
        FreeTemplate = templates.Replace(FreeTemplate, StuffContextType.Common, Model.FreeReward);
        if (!IsMain)
        {
            PaidTemplate = templates.Replace(PaidTemplate, StuffContextType.Common, Model.PaidReward);
            return;
        }
        if (Model.PaidReward.GetFigure() is not { } figure)
        {
            GreatTemplate = templates.Replace(GreatTemplate, StuffContextType.Common, Model.PaidReward);
            return;
        }
        _figure = new PlayerFigure(skeletons, Log, result => PlayerSkeltaSkeletonBuilderResult = result);
        _figure.Show(figure);
    }

    public void TakeFreeClickHandler() => Model.Take(BattlePassRewardType.FreeReward);

    public void TakePaidClickHandler() => Model.Take(BattlePassRewardType.PaidReward);

    protected override void OnDispose()
    {
        _figure?.Show(null);
        FreeTemplate = templates.Replace(FreeTemplate, StuffContextType.Common, null);
        PaidTemplate = templates.Replace(PaidTemplate, StuffContextType.Common, null);
        GreatTemplate = templates.Replace(GreatTemplate, StuffContextType.Common, null);
    }
}
