/*
 * Pins the order of the members of entity types, because an event names a member only by a type
 * code and an id. Each row of Tables lists type codes that share the same members, and the test
 * compares that list with the metadata of both the server class and the client class of each code.
 * A member that is added, removed, renamed or moved therefore fails here, even if both sides were
 * changed in the same way. A type code takes part only if a row names it.
 */
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Protocol;

namespace Fight.Tests.Replication;

/// <summary>The ids of entity types and their members, on which other servers and clients rely.</summary>
public class PropertyIdTests
{
    /// <summary>The members of each type code, in the order of their ids, which start at 1.</summary>
    public static TheoryData<int[], string> Tables => new()
    {
        { [0, 3, 5, 6, 113], "Player Profile CurrentServerState AttackVector WeaponDefId WeaponSkinDefId" },
        { [1], "StartPosition TargetPosition FlyDuration SourceWeaponDefId SourceWeaponSkinDefId ServerExplode OwnerNetId IsActive" },
        { [2, 111], "Position Velocity StartPosition MaxDistance SourceWeaponDefId SourceWeaponSkinDefId ServerExplode OwnerNetId IsActive" },
        { [4, 7], "MeleeShotHit Player Profile CurrentServerState AttackVector WeaponDefId WeaponSkinDefId" },
        { [23, 24, 26, 27, 28, 29, 30, 31, 32, 33, 34, 35, 119, 120], "InitiatorId Target Duration DestroyTimer" },
        { [25], "BurningType InitiatorId Target Duration DestroyTimer" },
        { [36, 37, 38, 39, 40, 41, 42, 43, 44, 45, 46, 47, 48, 49], "PerkDefId PerkSkinDefId PerkLevel CooldownTickTimer" },
        { [50], "Leader GameModeLogic MatchTimer IsActive IsFinished FinalTimerIndex State" },
        { [74, 146], "CollectorInfoId CollectedCount ForceDestroy IsCollecting IsDead Enabled Position" },
        { [75], "ResourceAmount IsTransferring ForceDestroy GraveDefId IsDead Enabled Position" },
        { [76], "Grave Receiver" },
        { [77], "Sender Receiver" },
        { [78, 96, 110, 127, 129, 148, 152, 153], "" },
        {
            [79, 80, 81, 82, 83, 84, 85, 86, 87, 123, 135],
            "EnemyDescriptor State SyncedKinematicsPv DyingFromThrow Health AttackPerformed "
            + "CounterAttackPerformed DamageReceived KilledByNetId HasTarget StatusEffectHolderBase CurrentCapabilities IsDead Enabled"
        },
        { [88], "ObstacleDefId Scale Rotation IsDead Enabled Position" },
        { [89], "PickupDefId Velocity PickedBy IsPulledByMagnet IsDead Enabled Position" },
        {
            [90],
            "Profile ReSpawnTimer Health GameState ImpactHealthReceived LastTeleportationFrameId IsCollectorLead "
            + "StartPosition ServerState Krobles KroblesCollected StatusEffectHolderBase CurrentCapabilities IsDead Enabled"
        },
        { [91], "TrapDefId TriggeredByNetId Scale IsDead Enabled Position" },
        { [92], "Radius TickTimer IsDead Enabled Position" },
        { [94], "Descriptor AoeSize IsDead Enabled Position" },
        { [95], "FrameIdx OwnerId WalkAxis PerkAxis AttackAxis AttackAxisCurrentType AttackAxisState PerkAxisState ShootWasMade" },
        { [97], "Team Results RageModel Info NetId Perks Input State" },
        { [98, 99], "Started Duration StartRetrigger IsStarted" },
        { [100], "GameTickNow" },
        { [101], "Position Velocity Direction IsForwardRun" },
        { [102], "ScoreChanged PlayerDead" },
        { [103], "Radius OwnerPlayer IsDead Enabled Position" },
        { [104, 105], "IsStealing OwnerPlayer PerkDefId IsDead Enabled Position" },
        { [106], "Profile TransferredKrobles" },
        { [107], "Id Name Pedestal Grave SkinId MainWeaponDefId RageWeaponDefId PerkDefId Level HasInsurance UserBadges" },
        { [108], "SpawnArea Capacity" },
        { [112], "CollisionCount Position Velocity StartPosition MaxDistance SourceWeaponDefId SourceWeaponSkinDefId ServerExplode OwnerNetId IsActive" },
        { [116], "CurrentEnergyCount MaxEnergyCount MainWeapon RageWeapon" },
        { [117], "TargetPosition Delay SourceWeaponDefId SourceWeaponSkinDefId ServerExplode OwnerNetId IsActive" },
        { [118], "ApplierEntityPlayerId Target DefPerkId InLaunching" },
        { [121, 122, 130, 144, 149, 151, 154], "GameModeLogic MatchTimer IsActive IsFinished FinalTimerIndex State" },
        { [124], "SpawnArea" },
        { [125], "Leader IsFinalTimerStarted IsLastFinalTimerStarted" },
        { [126], "FlagOwner OwnerDebuffLevel FlagSpeedStage" },
        { [128], "Id Score" },
        { [131], "CollectorInfoId IsCollecting Capacity IsDead Enabled Position" },
        { [132], "CollectorId TeamId CurrentScore MaxScore" },
        { [133], "StatsSignal" },
        {
            [134],
            "Aim EnemyDescriptor State SyncedKinematicsPv DyingFromThrow Health AttackPerformed "
            + "CounterAttackPerformed DamageReceived KilledByNetId HasTarget StatusEffectHolderBase CurrentCapabilities IsDead Enabled"
        },
        { [136], "ConfigId StateIndex CurrentActivator IsDead Enabled Position" },
        { [137], "Health Index Owner Parent ChildIndex" },
        { [138, 140], "Timer Index Owner Parent ChildIndex" },
        { [139], "Activators Index Owner Parent ChildIndex" },
        { [141], "Index Owner Parent ChildIndex" },
        { [142], "CollectorInfoId CollectedCount ForceDestroy IsCollecting KrobleSpeedModifier MovementSpeed IsDead Enabled Position" },
        { [143], "TimeTillRespawn" },
        { [145], "ZoneInfoId" },
        { [147], "InfoId IsDead Enabled Position" },
        { [150], "ConfigId" },
    };

    /// <summary>
    /// The place in the list stands for the id. For type code 90 Health is third, so its changes
    /// are sent with 5A 03. The same name can have another id elsewhere: Player is 1 for code 0,
    /// but 2 for code 4, where MeleeShotHit comes before it. Putting a name in front of others thus
    /// shifts the ids of those behind it, and a program that still uses the old ids would apply
    /// changes to the wrong member.
    /// </summary>
    [Theory]
    [MemberData(nameof(Tables))]
    public void MembersHaveTheirFixedIdsOnBothSides(int[] codes, string members)
    {
        foreach (var code in codes)
        {
            // The rows hold plain numbers, as sent in the events. Renaming an enum value doesn't
            // affect them, while giving it another number does.
            var typeCode = (EntityTypeCode)code;
            // A type code has one class on the server and one on the client, and the ids are read
            // from each class on its own. If the two lists differed, a change sent for one member
            // could arrive at another.
            foreach (var type in new[] { new EntityDtoConverter().ServerEntityTypesByCode[typeCode], EntityDtoConverter.ClientEntityTypesByCode[typeCode] })
            {
                // Joints with ids from 1000 on are left out, so the rows must not list them. The
                // names stay in the order of PropertyJoints and aren't sorted, since that order is
                // what the test is about.
                var names = MetatypeCache.Get(type).PropertyJoints.Where(static joint => joint.Id < 1000).Select(static joint => joint.Name);
                // The type code is put in front of both strings so that a failure shows which code
                // of the row it belongs to. Comparing one joined string catches missing, surplus
                // and swapped names alike.
                Assert.Equal($"{typeCode}: {members}", $"{typeCode}: {string.Join(' ', names)}");
            }
        }
    }
}
