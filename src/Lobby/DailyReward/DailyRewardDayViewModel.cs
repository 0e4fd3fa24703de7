/*
 * Turns one reward day into the size, sprite names and texts of a wagon, computed from the model
 * on each read, while the reward's scene object is set on initialization and exchanged again on
 * disposal.
 */
using System.Numerics;
using Client.Rewards;
using Engine;
using Screens.Formatting;

namespace Lobby.DailyReward;

/// <summary>A wagon with the reward of a day, or with a character once the reward has been taken.</summary>
public sealed partial class DailyRewardDayViewModel(IStuffTemplateProcessor templates, DailyRewardDayModel model, ILogger log)
    : ViewModelBase<DailyRewardDayModel, DailyRewardDayViewModel>(model, log)
{
    // In interface units.
    private static readonly Vector2 Usual = new(240f);
    private static readonly Vector2 Today = new(324f);
    private static readonly Vector2 Big = new(400f);

    private static readonly string[] Colors = ["red", "blue", "pink", "green"];

    public string NumberLabel => Model.Number.ToStringInvariant();

    public Vector2 Size => Model.IsBig ? Big : Model.IsToday ? Today : Usual;

    /// <summary>
    /// The big reward wins over today's, as in Size. Other days cycle through the colors: number 4
    /// is green, and number 5 is red again, since (5 - 1) % 4 is 0.
    /// </summary>
    public string WagonSprite => $"wagon_{(Model.IsBig ? "violet" : Model.IsToday ? "gold" : Colors[(Model.Number - 1) % Colors.Length])}";

    public string AmountLabel => Model.Reward is { Amount: > 1 and var amount } ? amount.ToStringInvariant() : "";

    public string FriendSprite => $"quest_character_{Model.Friend.ToStringInvariant()}";

    public bool IsTaken => Model.IsTaken;

    public bool IsWaiting => !Model.IsTaken;

    /// <summary>Whether this is today's reward and it hasn't been taken yet.</summary>
    public bool IsCalling => Model.IsToday && !Model.IsTaken;

    [Observable] public partial SceneObject? RewardTemplate { get; private set; }

    protected override void OnInitialize() => RewardTemplate = templates.Replace(RewardTemplate, StuffContextType.Common, Model.Reward);

    /// <summary>
    /// Hands back the current template with no reward, so the property ends up with what Replace
    /// returns for null.
    /// </summary>
    protected override void OnDispose() => RewardTemplate = templates.Replace(RewardTemplate, StuffContextType.Common, null);
}
