using Game.Client.Fight.Tutorial.Server.Actors;
using Game.Common.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;

namespace Game.Client.Fight.Tutorial.Server.Actors
{
    /// <summary>A door that marks a closed path. It doesn't block anything itself.</summary>
    [ServerSyncedEntity(EntityTypeCode.TutorialDoor)]
    public sealed partial class TutorialDoor : Actor
    {
        public void SetData(Vector2 position) => Position = position;
    }
}

namespace Game.Client.Fight.Tutorial.Server.ScenarioSteps
{
    /// <summary>Removes all doors and invisible walls.</summary>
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

    /// <summary>Kills all remaining enemies on behalf of the player.</summary>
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
                    // A normal hit, so that all clients show its damage.
                    if (enemy is { Enabled: true, IsDead: false })
                        enemy.OnAttackReceived(player.Profile!.NetId, DeadlyDamage, 0f, true);
                }
            }
            Finish();
        }
    }
}
