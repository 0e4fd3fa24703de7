using Game.Client.Fight.Tutorial.Server.Actors;
using Game.Common.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;

namespace Game.Client.Fight.Tutorial.Server.Actors
{
    /// <summary>What one sees of a closed way.</summary>
    [ServerSyncedEntity(EntityTypeCode.TutorialDoor)]
    public sealed partial class TutorialDoor : Actor
    {
        public void SetData(Vector2 position) => Position = position;
    }
}

namespace Game.Client.Fight.Tutorial.Server.ScenarioSteps
{
    /// <summary>Opens all doors and ways.</summary>
    [ServerSyncedEntity(EntityTypeCode.DoorRemoveStep)]
    public sealed partial class DoorRemoveStep : BaseScenarioStep
    {
        private TutorialMatchScenarioManager? _tutorialMatchScenarioManager;

        public void SetData(TutorialMatchScenarioManager manager) => _tutorialMatchScenarioManager = manager;

        public override void Start()
        {
            base.Start();
            this.DestroyAll<TutorialDoor>();
            _tutorialMatchScenarioManager!.DestroyPhysicsBodies();
            Finish();
        }
    }

    /// <summary>Whoever is left falls by the player's hand.</summary>
    [ServerSyncedEntity(EntityTypeCode.KillAliveEnemiesStep)]
    public sealed partial class KillAliveEnemiesStep : BaseScenarioStep
    {
        private const int DeadlyDamage = 1_000_000;

        public override void Start()
        {
            base.Start();
            if (FirstPlayer is { } player)
            {
                foreach (var enemy in this.GetAll<Enemy>().ToArray())
                {
                    // Everybody sees the number.
                    if (enemy is { Enabled: true, IsDead: false })
                        enemy.OnAttackReceived(player.Profile!.NetId, DeadlyDamage, 0f, true);
                }
            }
            Finish();
        }
    }
}
