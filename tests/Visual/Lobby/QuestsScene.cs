/*
 * Shows the quest window with quests chosen by the detail. GetIds picks the numbers and Create
 * gives each its progress, before Join hands them to the quest manager. Open shows the view and
 * clicks a button for some details. Answer plays the server when a quest's reward is taken.
 */
using Game.Common.Definitions;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Quest;
using Game.Common.Protocol;
using Lobby.Quests;

namespace Visual.Lobby;

/// <summary>
/// Quests in different states. The detail "tasks" shows those without a time limit, "taken" one whose reward was taken, and "video" the offer of
/// another daily quest for watching a video. Numbers select quests.
/// </summary>
public sealed class QuestsScene : LobbyScene
{
    /// <summary>
    /// The order matters: "video" skips the first two, and the progress of a quest depends on its
    /// position.
    /// </summary>
    private static readonly int[] Usual = [2, 1, 33, 22, 101, 105, 111, 107, 201, 202, 203, 204, 205, 206, 211, 212];

    public override void Open(VisualStage stage)
    {
        stage.Manager.ShowView<QuestsViewModel, QuestsModel>();
        if (Detail == "tasks")
            Click(static button => button.SceneObject.Transform.Parent?.SceneObject.Name == "AnyTime");
        if (Detail == "taken")
            Click(static button => button.SceneObject.Name == "Take");

        // Takes the first button that matches, and throws an exception if none does, for example
        // after an object was renamed.
        void Click(Func<Engine.Ui.Button, bool> isMeant) => stage.Canvas.SceneObject.GetComponentsInChildren<Engine.Ui.Button>().First(isMeant)
            .OnPointerClick(new Engine.Ui.PointerEvent { IsClick = true });
    }

    protected override UserQuestDto[] CreateQuests() => [.. GetIds().Select(Create)];

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        foreach (var name in new[] { "blotta", "flurry" })
            profile.Characters[FindCharacter(name).Id] = CreateCharacter(FindCharacter(name));
        return profile;
    }

    protected override RpcPlayerMessage? Answer(RpcPlayerMessage request)
    {
        if (request is not PlayerMessage.QuestFinishC2S finish)
            return base.Answer(request);
        var quest = BaseDataFacade.Instance.QuestClientDefs[finish.QuestId];
        // The handlers run within this call, so the quest is finished before the reply with the
        // rewards goes out.
        Push(new PlayerMessage.QuestUpdatedS2C { UserQuest = new() { Id = quest.Id, State = UserQuestState.Finished, Counter = quest.Amount } });
        return new PlayerMessage.QuestFinishS2C { Rewards = [new() { StuffId = quest.RewardStuffId, Amount = quest.RewardStuffCount }] };
    }

    /// <summary>
    /// Numbers are separated by single spaces: "7 12" gives 7 and 12. Only the first character is
    /// checked, so other text after it throws an exception. "tasks" and "taken" use the usual list.
    /// </summary>
    private int[] GetIds() => Detail switch
    {
        "video" => [.. Usual.Skip(2)],
        { Length: > 0 } ids when char.IsDigit(ids[0]) => [.. ids.Split(' ').Select(int.Parse)],
        _ => Usual,
    };

    /// <summary>Creates a quest. One daily quest and one task are completed.</summary>
    private static UserQuestDto Create(int id, int index)
    {
        var quest = BaseDataFacade.Instance.QuestClientDefs[id];
        // Running quests get 0 to 3 fifths of the amount, in turn by position, so none looks
        // complete. With an amount of 10, position 3 gives 6 and position 4 gives 0 again.
        var isDone = id is 2 or 211;
        return new()
        {
            Id = id,
            State = isDone ? UserQuestState.Completed : UserQuestState.Running,
            Counter = isDone ? quest.Amount : quest.Amount * (index % 4) / 5,
        };
    }
}
