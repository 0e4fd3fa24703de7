/*
 * Pictures the daily rewards for a chosen login day. CreateProfile translates the detail into the
 * login counters, which decide whether that day's reward is still open, and Answer confirms a
 * claim so that the window can go on.
 */
using Game.Common.Definitions;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Lobby.DailyReward;

namespace Visual.Lobby;

/// <summary>The daily rewards on the third day. The detail is another day; "3 taken" shows it after the reward was taken.</summary>
public sealed class DailyRewardScene : LobbyScene
{
    public override float PictureTime => 2f;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<DailyRewardViewModel>();

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        foreach (var name in new[] { "blotta", "flurry", "dotsy" })
            profile.Characters[FindCharacter(name).Id] = CreateCharacter(FindCharacter(name));
        var words = (Detail ?? "3").Split(' ');
        // The first word must be a number, or Parse throws; a missing detail counts as "3".
        var day = int.Parse(words[0], System.Globalization.CultureInfo.InvariantCulture);
        // With "3", the last reward is 2 and the third is still to be claimed; with "3 taken",
        // both counters are 3.
        var taken = words.Contains("taken") ? day : day - 1;
        profile.DailyLoginReward = new() { TotalLoginDays = day, LastRewardTotal = taken, ConsecutiveLoginDays = day, LastRewardConsecutive = taken };
        return profile;
    }

    /// <summary>
    /// The index counts from 0, so the reply carries the third reward of Main, whichever day the
    /// detail names.
    /// </summary>
    protected override RpcPlayerMessage? Answer(RpcPlayerMessage request) => request is PlayerMessage.ClaimDailyLoginRewardC2S
        ? new PlayerMessage.ClaimDailyLoginRewardS2C { Status = StatusCode.Ok, Rewards = [BaseDataFacade.Instance.DailyLoginRewardDef.Main[2].Reward] }
        : base.Answer(request);
}
