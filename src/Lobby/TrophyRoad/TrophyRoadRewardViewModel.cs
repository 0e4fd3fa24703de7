using System.Globalization;
using System.Numerics;
using Client.Events.Analytics;
using Client.Rewards;
using Client.Skeletons;
using Core.Client.Vellum.UI.Extensions;
using Engine;
using Game.Client.DevTools;
using Game.Common.Definitions;
using Screens.Formatting;
using Screens.Skeletons;
using Screens.Widgets.Tweens;

namespace Lobby.TrophyRoad;

/// <summary>A goal on its pedestal with its reward. A character is shown as a figure, which is dark until the player has reached the goal.</summary>
public sealed partial class TrophyRoadRewardViewModel(
    IUIManager uiManager,
    ILocalizer localizer,
    ISkeltaSkeletonManager skeletons,
    IStuffTemplateProcessor templates,
    ITweenManager tweens,
    IDevToolSettings devSettings,
    TrophyRoadRewardModel model,
    ILogger log) : ViewModelBase<TrophyRoadRewardModel, TrophyRoadRewardViewModel>(model, log)
{
    private const float LightTime = 0.4f;

    // In interface units.
    private static readonly Vector2 Small = new(236f, 0f);
    private static readonly Vector2 Double = new(310f, 0f);
    private static readonly Vector2 Large = new(436f, 0f);

    private static readonly string[] Cheering = ["start_menu_jump", "start_menu_idle"];
    private static readonly string[] Standing = ["start_menu_idle"];

    private PlayerFigure? _figure;
    private ITween? _lightTween;

    /// <summary>The space for the player's figure in front of the goal.</summary>
    [Observable] public partial Vector2 RoomBefore { get; set; }

    public Vector2 Room => IsCharacter ? Large : Model.BonusReward is null ? Small : Double;

    [Observable] public partial Vector2 RoomAfter { get; set; }

    /// <summary>Whether the player's figure has passed the goal.</summary>
    [Observable] public partial bool IsPassed { get; private set; }

    /// <summary>Whether the main button of the screen takes this reward.</summary>
    [Observable] public partial bool IsGreatest { get; set; }

    /// <summary>Whether the goal has ever been visible. The pictures of its rewards aren't created before.</summary>
    [Observable] public partial bool WasInView { get; private set; }

    public bool IsCharacter => Model.Reward?.Type == ClientStuffType.Character;

    public string PedestalSprite => IsPassed ? "pedestal_4" : "pedestal_1";

    public string ReputationLabel => (Model.Data?.Reputation ?? 0).ToStringInvariant();

    /// <summary>Only shown to developers.</summary>
    public string RewardId => (Model.Data?.Id ?? 0).ToStringInvariant();

    public bool ShowRewardId { get; } = devSettings.MetaSettings.ShowDebugInfo;

    public string NameLabel => string.Join(", ", new[] { Model.Reward, Model.BonusReward }.OfType<StuffData>().Select(reward => reward.GetLine(localizer)));

    public string TakeLabel => IsCharacter
        ? string.Format(CultureInfo.InvariantCulture, localizer.Localize("TROPHY_ROAD_TAKE_CHARACTER"), NameLabel)
        : localizer.Localize("TROPHY_ROAD_TAKE");

    public bool IsReceived => Model.Data?.IsReceived == true;

    public bool CanTake => Model.IsReached && !IsReceived;

    public bool IsWaiting => IsPassed && CanTake;

    public bool IsTaking => Model.IsTaking;

    public bool HasTakeButton => IsWaiting && !IsGreatest;

    [Observable] public partial SceneObject? RewardTemplate { get; private set; }

    [Observable] public partial SceneObject? BonusTemplate { get; private set; }

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    /// <summary>How dark the character is: 1 until the player has passed the goal, then 0.</summary>
    [Observable] public partial float Shade { get; private set; } = 1f;

    /// <summary>Dark characters have no animations.</summary>
    [Observable] public partial IReadOnlyList<string> PlayerAnimationNames { get; private set; } = [];

    /// <param name="isSeen">Whether the player's figure is passing right now, so that the character cheers.</param>
    public void Pass(bool isSeen)
    {
        if (IsPassed)
            return;
        IsPassed = true;
        PlayerAnimationNames = isSeen ? Cheering : Standing;
        if (!isSeen)
        {
            Shade = 0f;
            return;
        }
        _lightTween = tweens.BuildTween().Float(1f, 0f, LightTime, shade => Shade = shade);
        _lightTween.Play();
    }

    public void ComeIntoView()
    {
        if (WasInView)
            return;
        WasInView = true;
        BonusTemplate = templates.Replace(BonusTemplate, StuffContextType.Common, Model.BonusReward);
        if (!IsCharacter)
        {
            RewardTemplate = templates.Replace(RewardTemplate, StuffContextType.Common, Model.Reward);
            return;
        }
        _figure = new PlayerFigure(skeletons, Log, figure => PlayerSkeltaSkeletonBuilderResult = figure);
        var character = BaseDataFacade.Instance.CharacterDefs[BaseDataFacade.Instance.StuffDefs[Model.Data!.Reward.StuffId].EntityId];
        _figure.Show(PlayerDescriptor.FromSkinId(character.DefaultItems.Skin));
    }

    /// <summary>Takes the reward, and reveals it even if the player has closed the screen before the reply.</summary>
    public void TakeClickHandler() => Model.Take()?.Subscribe(
        answer =>
        {
            if (answer.Status != StatusCode.Ok)
            {
                uiManager.NonCriticalErrorNotification();
                return;
            }
            var data = Model.Data!;
            new GameViewEventTrophyRoadLevelRedeemed(data.Index, data.Id, data.Reward.StuffId, data.Reward.Amount).Publish();
            uiManager.RevealRewards(answer.Rewards);
        },
        error =>
        {
            Log.Error("Unable to take a reward of the road", error);
            uiManager.NonCriticalErrorNotification();
        });

    protected override void OnDispose()
    {
        _lightTween?.Dispose();
        _figure?.Show(null);
        RewardTemplate = templates.Replace(RewardTemplate, StuffContextType.Common, null);
        BonusTemplate = templates.Replace(BonusTemplate, StuffContextType.Common, null);
    }
}
