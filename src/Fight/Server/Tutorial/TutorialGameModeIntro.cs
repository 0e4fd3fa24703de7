/*
 * Scripts the first tutorial match, from the camera movement at the start to the ride on the bus.
 * RecordScenario calls one method per stage in the order of play, and each relies on what the
 * stage before it left behind: EnterArena stops the player and GoToRageRoom lets them walk again,
 * while TeachRage stops them until RunToBus. The times in PlayIntro are calculated while
 * recording, but TakeMissedKrobles runs during play, from inside a hint step.
 */
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.Animations;
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.Spawn;
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.StickTutorial;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Fight.Tutorial;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.GameModes;

namespace Game.Client.Fight.Tutorial.Server;

/// <summary>The first tutorial match: walking, shooting, the rage weapon, and the way to the bus.</summary>
[GameMode(GameModeCode.Tutorial)]
[ServerSyncedEntity(EntityTypeCode.TutorialGameModeIntro)]
public sealed partial class TutorialGameModeIntro : TutorialGameModeBase
{
    /// <summary>
    /// Goes to the hint as its goal count. The script itself advances by positions, kills and stick
    /// use, not by this number.
    /// </summary>
    private const int KroblesToCollect = 25;

    protected override void RecordScenario()
    {
        PlayIntro();
        TeachWalking();
        EnterArena();
        TeachShooting();
        GoToRageRoom();
        TeachRage();
        RunToBus();
    }

    // Spawns the first enemies and krobles while the camera moves to the player.
    private void PlayIntro()
    {
        var transit = Settings.CameraTransitDuration;
        var total = transit + Settings.PlayerBacksAwayDuration;
        // At most three points, fewer if the settings hold fewer. Each one shortens the delay
        // below by 0.1.
        var trail = Math.Min(3, Settings.IntroKroblesSpawnPointsSeconds.Count);
        // Example with a transit of 3, 2 for backing away and three points: total is 5 and this is
        // -0.3 + 1.335 = 1.035. With three points it is positive while total is above about 1.12.
        var enemiesDelay = trail * -0.1f + total * 0.267f;
        var pistolDelay = total * 0.09f;
        var kroblesDelay = total * 0.08f;
        // What is left of the transit, less 0.2. In the example: 3 - 1.035 - 0.45 - 0.4 - 0.2 =
        // 0.915. A change to one of the other delays is thus balanced here, and the end of the
        // intro doesn't move.
        var moveHintDelay = transit - enemiesDelay - pistolDelay - kroblesDelay - 0.2f;

        Point(FingersTooltips.Hold);
        ShowHint("TUTORIAL_HOLD_PHONE_HINT", TutorialHints.MiddleHint);
        Play(Animation("kroblesign", ["1"], isForceStart: false));
        Do<HidePlayerKroblesCountStep>();
        Do<TutorialIntroScenarioStep>();
        Hint(static hint =>
        {
            hint.SetUpUpperHintSide(true);
            hint.SetUpUpperHintSkin(Settings.UpperHintEmo);
            hint.SetUpHint(Settings.FirstHintKey, TutorialHints.UpperHint);
        });
        Wait(static () => Settings.FirstHintDuration);
        // The second wave of the settings appears before the first. TeachShooting later counts
        // kills by the spawn points of the first wave.
        SpawnEnemies(static () => (Settings.EnemySecondWaveType, Settings.EnemySecondWaveSubType, Settings.EnemySecondWaveSpawnPoints));
        // The delay is split around the krobles: in the example 0.69 before them and 0.345 after
        // them.
        Wait(enemiesDelay / 3f * 2f);
        SpawnKrobles(() => Settings.IntroKroblesSpawnPointsSeconds.Take(trail));
        Wait(enemiesDelay / 3f);
        SpawnEnemies(static () => (Settings.EnemyFirstWaveType, Settings.EnemyFirstWaveSubType, Settings.EnemyFirstWaveSpawnPoints));
        // Nothing happens between these two waits, so the next krobles follow the enemies after
        // their sum, 0.85 in the example.
        Wait(pistolDelay);
        Wait(kroblesDelay);
        SpawnKrobles(static () => Settings.IntroKroblesSpawnPointsFirst);
        Wait(() => moveHintDelay, static () => Settings.PlayerBacksAwayDuration);
        Point(FingersTooltips.None);
        // The upper hint stays visible until TeachWalking hides all slots.
        HideHints(TutorialHints.MiddleHint);
        Report(GameViewEventTutorialSteps.IntroIsCompleted);
    }

    private void TeachWalking()
    {
        ShowHint("TUTORIAL_HINT_STICK_MOVE", TutorialHints.LeftStickHint);
        Point(FingersTooltips.MoveTooltip);
        WaitForMovement();
        Point(FingersTooltips.None);
        HideHints();
        Hint(static hint =>
        {
            hint.SetUpGoalCount(KroblesToCollect);
            hint.SetUpIsGoalVisible(true);
            hint.SetUpHint("TUTORIAL_HINT_KROBLES", TutorialHints.UpperHint);
        });
    }

    private void EnterArena()
    {
        WaitForLine(static () => Settings.HideKroblesHintVerticalLine);
        OpenPaths();
        ClosePath(static () => Settings.RoadToShootingBottomCollider);
        ClosePath(static () => Settings.RoadToShootingTopCollider);
        Report(GameViewEventTutorialSteps.BeforeArenaEnter);
        Hint(static hint =>
        {
            hint.SetUpUpperHintSide(false);
            hint.SetUpHint("TUTORIAL_HINT_PRAISE", TutorialHints.UpperHint);
        });
        WaitForPosition(static () => Settings.InArenaPoint, static () => Settings.InArenaTolerance);
        Play(Animation("kroblesign", ["2", "3"], isForceStart: false));
        OpenPaths();
        // The player is inside the arena now, so the outlines of the road are replaced by the
        // door.
        ClosePath(static () => Settings.FirstDoorCollider);
        CloseDoors();
        BlockMovement();
        Hint(hint =>
        {
            hint.SetUpToHide(TutorialHints.All);
            // Called when this step is set up, after the path has been closed. A call outside the
            // function would run while recording, before the player has left anything behind.
            TakeMissedKrobles();
        });
    }

    /// <summary>Gives the player the krobles that they have left behind, because the path back is closed.</summary>
    private void TakeMissedKrobles()
    {
        if (this.GetAll<Player>().FirstOrDefault() is not { } player)
            return;
        // Works on a copy, because picking things up can change the set of entities during the
        // loop.
        foreach (var pickup in this.GetAll<Pickup>().ToArray())
        {
            // Selects by state and position, not by kind of pickup. With the player at x = 10, a
            // free pickup at 9.9 is taken, while those at 10 and 12 stay.
            if (pickup is { IsDead: false, PickedBy: null } && pickup.Position.x < player.Position.x)
                pickup.PickupManager.HandleInteraction(player, pickup);
        }
    }

    private void TeachShooting()
    {
        CountKills(static () => 1);
        PickUp(PickupType.TutorialPistol);
        AllowMainWeapon(true);
        Report(GameViewEventTutorialSteps.ShootingBegins);
        Hint(static hint =>
        {
            hint.SetUpUpperHintSide(false);
            hint.SetUpHint("TUTORIAL_HINT_AUTO_ATTACK", TutorialHints.UpperHint);
            hint.SetUpHint("TUTORIAL_HINT_STICK_TAP_ATTACK", TutorialHints.RightStickHint);
        });
        Point(FingersTooltips.AutoAttackTooltip);
        Do<AutoMainWeaponAttackStickStep>();
        Point(FingersTooltips.None);
        HideHints(TutorialHints.RightStickHint);
        WaitForKills();
        // The first kill was counted separately above. With four spawn points, one kill is awaited
        // first and then three.
        CountKills(static () => Settings.EnemyFirstWaveSpawnPoints.Count - 1);
        ShowRage();
        WaitForKills();
        Report(GameViewEventTutorialSteps.FirstEnemyKilled);
    }

    private void GoToRageRoom()
    {
        // Ends the block from EnterArena, which lasted through the whole shooting lesson.
        AllowMovement();
        Hint(static hint =>
        {
            // Hiding comes first, since All includes the upper slot that the next line fills.
            hint.SetUpToHide(TutorialHints.All);
            hint.SetUpHint("TUTORIAL_HINT_RAGE_CHARGE", TutorialHints.UpperHint);
        });
        OpenPaths();
        ClosePath(static () => Settings.FirstDoorCollider);
        ClosePath(static () => Settings.RoadToRageBatteryTopCollider);
        ClosePath(static () => Settings.RoadToRageBatteryBottomCollider);
        // The main weapon stays off through TeachRage, so that the kill there needs the rage
        // weapon. RunToBus allows it again.
        AllowMainWeapon(false);
        WaitForLine(static () => Settings.ShootingRoomCompleteVerticalLine);
        HideHints();
        PickUp(PickupType.TutorialRageEnergy, collectOnlyDrop: true);
        ShowHint("TUTORIAL_HINT_MOVE_TO_RAGE_ROOM");
        WaitForLine(static () => Settings.RageHintVerticalLine);
        ShowHint("TUTORIAL_HINT_NEED_IN_RAGE_WEAPON");
        // The charge appears exactly where the next step waits for the player, and TeachRage then
        // begins by picking it up.
        Do<SpawnTutorialItemsStep>(static step => step.InitData(Settings.BigRageChargePickupTableId, Settings.RageEnergySpawnPos));
        WaitForPosition(static () => Settings.RageEnergySpawnPos, static () => Settings.PlayerPositionTargetTolerance);
    }

    private void RunToBus()
    {
        ShowHint("TUTORIAL_HINT_KROBLES");
        AllowMainWeapon(true);
        // Ends the block from TeachRage. Without it the player couldn't reach the next line.
        AllowMovement();
        WaitForLine(static () => Settings.RageHintVerticalLine);
        Hint(static hint =>
        {
            hint.SetUpIsTutorialGoalReadyForComplete(true);
            hint.SetUpToHide(TutorialHints.All);
        });
        OpenPathToBus();
        Play(Animation("busscene", ["idle"]));
        WaitForBus();
        Play(Animation("busscene", ["cutscene", "2", "3"]));
        // The way forward stays closed during this time, because LeaveByBus opens it only
        // afterwards.
        Wait(4.33f);
        ShowHint("TUTORIAL_HINT_FINISH", TutorialHints.HugeMiddleHint);
        LeaveByBus();
    }
}
