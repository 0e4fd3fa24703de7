/*
 * Opens the lobby at one lesson and can click through its steps. The detail gives the lesson and
 * the number of clicks. CreateProfile leaves that lesson out of the completed ones and prepares
 * what it needs, such as an unopened chest. Open starts the tutorial manager from the container
 * that Register has kept, and adds a Player, which does the clicks in its Update.
 */
using Autofac;
using Client.Features;
using Engine;
using Engine.Ui;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Entities.BattlePass;
using Game.Common.Entities.DailyReward;
using Game.Common.Entities.Profile;
using Lobby.Lessons;

namespace Visual.Lobby;

/// <summary>The lobby with the lesson about upgrades. The detail "3" shows the third lesson, "3-1" the same after a click.</summary>
public sealed class MetaTutorialScene : TitleScreenScene
{
    /// <summary>
    /// Set when the container is built, so it can be used in Open but not in CreateProfile.
    /// </summary>
    private ILifetimeScope _container = null!;

    /// <summary>
    /// Leaves a pause for each click and 2 for the rest: "3-1" gives 3.2.
    /// </summary>
    public override float PictureTime => 2f + Clicks * Player.Pause;

    /// <summary>
    /// Reads a single digit, so "3-1" gives 3. A detail that is set must not be empty.
    /// </summary>
    private int Lesson => Detail is null ? (int)MetaTutorialSteps.UpgradeCharacter : Detail[0] - '0';

    /// <summary>
    /// Only a detail of exactly three characters has clicks, and its last character is their
    /// number.
    /// </summary>
    private int Clicks => Detail is { Length: 3 } ? Detail[2] - '0' : 0;

    public override void Register(ContainerBuilder builder)
    {
        base.Register(builder);
        builder.RegisterBuildCallback(container => _container = container);
    }

    public override void Open(VisualStage stage)
    {
        base.Open(stage);
        _container.Resolve<IMetaTutorialManager>().Initialize();
        stage.Canvas.SceneObject.AddComponent<Player>().Clicks = Clicks;
    }

    protected override UserProfileEntry CreateProfile()
    {
        var (profile, definitions) = (base.CreateProfile(), BaseDataFacade.Instance);
        profile.IsMetaTutorialSkipped = false;
        // The range includes its last step. For lesson 3, the steps 1 and 2 are in the list and 3
        // is not.
        profile.CompletedScenarios =
            [.. Enumerable.Range(1, (int)MetaTutorialSteps.FirstAbilityOptionSelect)
                .Where(other => other != Lesson)
                .Select(static other => (byte)other)];
        // This step is never completed: the filter above omits it if it is the chosen lesson, and
        // this line removes it otherwise.
        if (Lesson != (int)MetaTutorialSteps.FirstAbilityOptionSelect)
            profile.CompletedScenarios.Remove((byte)MetaTutorialSteps.FirstAbilityOptionSelect);
        // Comes before blotta is added below, so a newly added blotta gets no cards from here.
        foreach (var character in profile.Characters.Values)
            character.Cards = 200;
        var blotta = FindCharacter("blotta");
        // The lesson about changing the character needs another one to change to.
        if (Lesson == (int)MetaTutorialSteps.ChangeCharacter)
            profile.Characters[blotta.Id] = CreateCharacter(blotta, 0);
        profile.ReachedTrGoals[1] = Lesson != (int)MetaTutorialSteps.GetNewCharacterFromTR;
        // Takes the first tier of the season whose free reward is a chest. Its reward is still
        // open only in the lesson about chests.
        var chest = definitions.BattlePassDef.SeasonsByIds[profile.LastBpSeasonId].Tiers
            .First(tier => definitions.StuffDefs[tier.FreeReward.StuffId].TypeId == StuffTypeCode.Chest);
        profile.BpTiers[chest.Id] = new BattlePassTierEntry { IsFreeRewardReceived = Lesson != (int)MetaTutorialSteps.GetAndOpenChest };
        profile.DailyReward = new DailyRewardEntry { IsAvailable = true, GoodId = 21, ExpireTime = DateTime.UtcNow.AddHours(3) };
        return profile;
    }

    /// <summary>Clicks where the lesson points.</summary>
    private sealed class Player : Component
    {
        public const float Pause = 1.2f;

        private float _time;

        public int Clicks { get; set; }

        protected internal override void Update()
        {
            _time += Time.DeltaTime;
            // The time keeps growing while no hole is there, so a late lesson is clicked in the
            // first update that finds its hole. After a click, the pause starts again from zero.
            if (Clicks == 0 || _time < Pause || SceneObject.GetComponentInChildren<MetaTutorialView>()?.ViewModel?.MaskForRaycastHole is not { } hole)
                return;
            (_time, Clicks) = (0f, Clicks - 1);
            hole.SceneObject.GetComponentInChildren<Button>()!.OnPointerClick(new PointerEvent { IsClick = true });
        }
    }
}
