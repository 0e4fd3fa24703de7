/*
 * Scripts the second tutorial match: a short start with all weapons, the shared rage lesson, the
 * scene with the rival, his grave and the bus. The rival is presented through the "dislikescene"
 * animation and a perk goal at BotSpawnPosition, and his reward and grave come from steps of their
 * own. The player can't walk from TeachRage until TakeGrave, so the stages between them rely on
 * that block and have to stay in this order.
 */
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.Goals;
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.GuiElements;
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.Spawn;
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.StickTutorial;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Fight.Tutorial;
using Game.Server.Fight.GameModes;

namespace Game.Client.Fight.Tutorial.Server;

/// <summary>The second tutorial match: the rage weapon again, and a rival who can only be defeated with the perk.</summary>
[GameMode(GameModeCode.TutorialBattle)]
[ServerSyncedEntity(EntityTypeCode.TutorialGameModeOutro)]
public sealed partial class TutorialGameModeOutro : TutorialGameModeBase
{
    /// <summary>
    /// Shown by the hint as the goal count. TakeGrave marks the goal as ready once the grave is
    /// collected, without comparing this number.
    /// </summary>
    private const int KroblesToCollect = 25;
    private const int KroblesForRival = 15;
    private const int KroblesInGrave = 11;

    protected override void RecordScenario()
    {
        Begin();
        GoToCharge();
        TeachRage();
        MeetRival();
        BeatRival();
        TakeGrave();
        RunToBus();
    }

    /// <summary>
    /// Hides an inherited member of the same name and doesn't override it: RecordScenario gets this
    /// method, while calls through a base type still reach the inherited one.
    /// </summary>
    private new void Begin()
    {
        Play(Animation("kroblesign", ["2", "3"], isForceStart: false));
        OpenPaths();
        CloseDoors();
        ClosePath(static () => Settings.RoadToRageBatteryTopCollider);
        ClosePath(static () => Settings.RoadToRageBatteryBottomCollider);
        SpawnEnemies(static () => (Settings.EnemySecondWaveType, Settings.EnemySecondWaveSubType, Settings.EnemySecondWaveSpawnPoints));
        Do<HidePlayerKroblesCountStep>();
        AllowMovement();
        // Hands over at once what the intro teaches step by step: pistol, main weapon and rage.
        PickUp(PickupType.TutorialPistol);
        AllowMainWeapon(true);
        ShowRage();
        Point(FingersTooltips.None);
        Hint(static hint =>
        {
            hint.SetUpUpperHintSkin(Settings.UpperHintEmo);
            hint.SetUpGoalCount(KroblesToCollect);
            hint.SetUpIsGoalVisible(true);
            hint.SetUpHint("TUTORIAL_HINT_KROBLES", TutorialHints.UpperHint);
        });
        Report(GameViewEventTutorialSteps.IntroIsCompleted);
    }

    private void GoToCharge()
    {
        // Leaves out the first point and uses all others: five points give four places, a single
        // point gives none.
        SpawnKrobles(static () => Settings.IntroKroblesSpawnPointsSeconds.Skip(1));
        WaitForLine(static () => Settings.RageHintVerticalLine);
        ShowHint("TUTORIAL_HINT_NEED_IN_RAGE_WEAPON");
        Do<SpawnTutorialItemsStep>(static step => step.InitData(Settings.BigRageChargePickupTableId, Settings.RageEnergySpawnPos));
        // Off until the rival has spoken, so that the rage lesson needs the rage weapon.
        AllowMainWeapon(false);
        WaitForPosition(static () => Settings.RageEnergySpawnPos, static () => Settings.PlayerPositionTargetTolerance);
    }

    private void MeetRival()
    {
        var appearance = Animation("dislikescene", ["appear", "idle"]);
        ShowHint("TUTORIAL_HINT_BOT_COLLECT");
        Play(appearance);
        Play(appearance);
        Wait(3.33f);
        Hint(static hint =>
        {
            // Side and skin stay as they are set until another step changes them. The rival speaks
            // from here on, and BeatRival switches both back.
            hint.SetUpUpperHintSide(true);
            hint.SetUpUpperHintSkin(Settings.UpperHintDislikeAngry);
            hint.SetUpHint("TUTORIAL_HINT_BOT_SPEECH", TutorialHints.UpperHint);
        });
        Wait(2f);
        AllowMainWeapon(true);
        ShowHint("TUTORIAL_HINT_TRY_ENEMY_SHOOT", TutorialHints.HugeMiddleHint);
        Point(FingersTooltips.AutoAttackTooltip);
        Do<AttackUseGoal>();
        Point(FingersTooltips.None);
        Report(GameViewEventTutorialSteps.ShootInEnemy);
        // Hides just the rival's speech. The large hint in the middle remains for another half
        // second, until the step after the wait.
        HideHints(TutorialHints.UpperHint);
        Wait(0.5f);
        Hint(static hint =>
        {
            hint.SetUpToHide(TutorialHints.HugeMiddleHint);
            hint.SetUpUpperHintSkin(Settings.UpperHintDislikeSmile);
            hint.SetUpHint("TUTORIAL_HINT_BOT_CANNOT_SHOOT_IN_CHILD", TutorialHints.UpperHint);
        });
        Wait(3f);
    }

    private void BeatRival()
    {
        Hint(static hint =>
        {
            hint.SetUpUpperHintSide(false);
            hint.SetUpUpperHintSkin(Settings.UpperHintEmo);
            hint.SetUpHint("TUTORIAL_HINT_USE_PERK", TutorialHints.UpperHint);
            hint.SetUpHint("TUTORIAL_HINT_MOVE_PERK_STICK", TutorialHints.MiddleHint);
            hint.SetUpHint("TUTORIAL_HINT_PERK_STICK_TAP", TutorialHints.PerkHint);
        });
        Point(FingersTooltips.PerkTooltip);
        // The same position is used for the grave later, so the grave appears where the perk was
        // aimed.
        UsePerkAt(static () => Settings.BotSpawnPosition);
        Point(FingersTooltips.None);
        Report(GameViewEventTutorialSteps.PerkHasBeenUsedOnEnemy);
        HideHints();
        Play(Animation("dislikescene", ["cutscene"], isLastAnimationIdle: false, mix: 0f));
        // Leaves time for the cutscene before the reward is shown.
        Wait(4f);
        Do<KillAssistRewardStep>(static step => step.ShowKillAssistReward(KroblesForRival));
    }

    private void TakeGrave()
    {
        Do<SpawnGraveStep>(static step => step.InitData(Settings.BotSpawnPosition, KroblesInGrave, Settings.GraveUpSpeed));
        // The player still can't walk during this time, so the grave can't be collected while it
        // is appearing.
        Wait(2.5f);
        // Ends the block from TeachRage. RunToBus relies on this and doesn't allow movement
        // itself.
        AllowMovement();
        // Must come before the new hint, which would otherwise be hidden with the rest.
        HideHints();
        ShowHint("TUTORIAL_HINT_COLLECT_GRAVE_REWARD");
        Do<GraveCollectGoal>();
        Report(GameViewEventTutorialSteps.GraveCollected);
        Hint(static hint =>
        {
            hint.SetUpIsTutorialGoalReadyForComplete(true);
            hint.SetUpToHide(TutorialHints.All);
        });
    }

    private void RunToBus()
    {
        OpenPathToBus();
        // Plays just the track with which the intro ends its longer bus scene, so there is no wait
        // for a cutscene before the final hint.
        Play(Animation("busscene", ["3"]));
        WaitForBus();
        ShowHint("TUTORIAL_HINT_FINISH", TutorialHints.HugeMiddleHint);
        LeaveByBus();
    }
}
