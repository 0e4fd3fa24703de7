/*
 * Stages small matches in development mode and saves pictures of them at fixed moments. Take opens
 * one StagedMatches and decides from the subject which scenes to run; its local functions share
 * that object and the folder. Each scene begins its own match or matches, sets up players, enemies
 * or objects on the server's side, and hands a list of moments to Save, which advances the match
 * and takes the pictures. A match is left before the next one begins.
 */
using Engine.Input;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Actors;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.InteractiveObjects;
using Game.Server.Fight.MatchLogic.Actors.TestMapOnlyActors;
using Game.Server.Fight.SpawnSystem;
using KrobleView;
using KrobleView.MatchView;

namespace Visual.Matches;

/// <summary>
/// Takes pictures of each status effect on a player and an enemy, of each type of enemy until its death, of the objects that can be in an arena, and
/// of a character's weapon, rage weapon and perk.
/// </summary>
internal static class StatePictures
{
    public const string Usage = "States FOLDER [STATE | Toys | Things | CHARACTER]";

    private const string Toys = "Toys";
    private const string Things = "Things";
    /// <summary>
    /// StagedMatches ticks the match every 0.1 s, so 22 ticks take about 2.2 s. Moments and
    /// ThingMoments end just after that.
    /// </summary>
    private const int Ticks = 22;

    /// <summary>
    /// Seconds since Save was called. The values must ascend, because Save only runs the difference
    /// from the previous moment.
    /// </summary>
    private static readonly float[] Moments = [0.15f, 0.4f, 1.2f, 2.4f];
    /// <summary>
    /// ShowToys strikes the enemy when the moment equals 3f exactly, so that entry must stay. The
    /// close ones after it show the death.
    /// </summary>
    private static readonly float[] ToyMoments = [0.3f, 1f, 1.5f, 2f, 2.5f, 3f, 3.1f, 3.2f, 3.3f, 3.4f, 3.5f, 4f];
    private static readonly float[] WeaponMoments = [0.1f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f, 0.7f, 0.8f, 0.9f, 1f, 1.2f, 1.5f];
    private static readonly (string Name, Key Key)[] Weapons = [("1 weapon", Key.MouseLeft), ("2 strong", Key.Q), ("3 perk", Key.Space)];
    private static readonly float[] ThingMoments = [0.1f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f, 0.7f, 0.8f, 1f, 1.5f, 2.2f, 2.5f];
    private static readonly Game.Common.Base.Vector2 Beside = new(2f, 0f);
    private static readonly Game.Common.Base.Vector2 Above = new(0f, 1.5f);
    private static readonly Game.Common.Base.Vector2 Middle = new(0f, 4f);

    /// <param name="folder">The folder for the pictures, which are named by their subject and the time since it began.</param>
    /// <param name="subject">A status effect, "Toys", "Things" or a character. Null takes pictures of everything but characters.</param>
    public static void Take(string folder, string? subject)
    {
        Directory.CreateDirectory(folder);
        using var matches = new StagedMatches();
        // The constructor of StagedMatches loads the definitions, so this lookup has to follow it.
        // The name must match in case, or the subject is parsed as a status effect below.
        if (subject is not null && BaseDataFacade.Instance.CharacterDefs.Values.Any(def => def.Name == subject))
        {
            ShowWeapons(subject);
            return;
        }
        if (subject is not (Toys or Things))
        {
            // Null stands for all effects. Upper and lower case do not matter here, but a name
            // that is no effect makes Enum.Parse throw.
            foreach (var type in subject is null ? Enum.GetValues<StatusEffectType>() : [Enum.Parse<StatusEffectType>(subject, ignoreCase: true)])
                ShowState(type);
        }
        if (subject is null or Toys)
            ShowToys();
        if (subject is null or Things)
            ShowThings();

        Player Begin(string character = "flurry")
        {
            matches.Begin((long)GameModeCode.DevMode, players: 1, character: character);
            // This is the player on the server's side. The client only learns of changes to it
            // while Run advances both sides.
            var player = matches.Match!.Match.Core.Domain.All<Player>()[0];
            // Keep away from the borders, where the camera stops.
            player.ApplyTeleport(new Game.Common.Base.Vector2(0f, 4f));
            matches.Run(1f);
            return player;
        }

        void ShowState(StatusEffectType type)
        {
            var player = Begin();
            var toy = Spawn(player, 1, 1);
            matches.Run(1.5f);
            // Both effects start right before Save, so the times in the file names count from
            // here.
            player.StatusEffectHolder.ApplyStatusEffect(player.PlayerNetId, type, Ticks);
            toy.Result!.StatusEffectHolder.ApplyStatusEffect(player.PlayerNetId, type, Ticks);
            Save(type.ToString(), Moments, static _ => { });
            matches.Leave();
        }

        void ShowToys()
        {
            var player = Begin();
            foreach (var kind in matches.Match!.Match.Core.Domain.All<MatchStaticParameters>()[0].GetEnemySettings().Raw.EnemyTypes)
            {
                foreach (var toy in kind.SubTypes)
                {
                    // All enemies appear in the same match, so damage done by earlier ones would
                    // otherwise add up.
                    player.Health = player.MaxHealth;
                    var spawned = Spawn(player, kind.Id, toy.Id);
                    Save(toy.Name, ToyMoments, time =>
                    {
                        RemoveToys(spawned.Result!);
                        // This runs after the picture is saved, so 3.00 is still without the blow
                        // and 3.10 is the first picture with it. The damage equals the health that
                        // is left.
                        if (time == 3f)
                            spawned.Result!.Impact(new DamageImpactData(ActorType.Player, spawned.Result!.Health, null, player.PlayerNetId, 20f));
                    });
                }
            }
            matches.Leave();
        }

        void ShowThings()
        {
            // The objects are only known once a match has players, so count starts at 1 and is
            // corrected in the first round. The list is made anew each time because its
            // descriptors refer to the players of the current match.
            for (int i = 0, count = 1; i < count; i++)
            {
                matches.Begin((long)GameModeCode.DevMode, players: 2);
                var players = matches.Match!.Match.Core.Domain.All<Player>();
                // The own player starts at (-2, 4) and the other at (0, 5.5), so walking right
                // leads the own one past (0, 4).
                players[0].ApplyTeleport(Middle - Beside);
                players[1].ApplyTeleport(Middle + Above);
                players[0].Krobles = players[1].Krobles = 9;
                matches.Run(1f);
                var things = GetThings(players[0], players[1]).ToList();
                count = things.Count;
                players[0].GetSingleton<IInteractiveObjectFacade>().Create(things[i].Thing);
                // The player walks past, because some of the objects attack those who are near.
                InputDevices.Press(Key.D);
                Save(things[i].Name, ThingMoments, static _ => { });
                InputDevices.ReleaseAll();
                matches.Leave();
            }
        }

        void ShowWeapons(string character)
        {
            var player = Begin(character);
            matches.Run(4f);
            var dummy = Spawn(player, 3, 2);
            matches.Run(1f);
            // The enemy chosen above must implement this interface, or the cast throws. The same
            // dummy serves all the weapons, so it has to stay in place and survive.
            var patient = (IRemoteMoveSetEnemy)dummy.Result!;
            patient.StopMove();
            patient.StartGodMod();
            var eye = matches.Own.Core.Domain.All<GameCamera>()[0].Camera;
            foreach (var (name, key) in Weapons)
            {
                // Some perks have a long cooldown at the beginning.
                while (key == Key.Space && player[0]!.IsReloading())
                    matches.Run(0.5f);
                // Filled before each key press, so that the strong weapon does not depend on the
                // energy gathered so far.
                var rage = player.Profile!.RageModel!;
                rage.CurrentEnergyCount = rage.MaxEnergyCount;
                // Aims 2 units to the right of the player, where the dummy was spawned. The point
                // is worked out for each weapon, from the current position and camera.
                InputDevices.MoveMouse(eye.WorldToScreen((player.Position + Beside).ToVellum()));
                InputDevices.Press(key);
                Save($"{character}_{name}", WeaponMoments, time =>
                {
                    RemoveToys(dummy.Result!);
                    // The first moment above the limit is 0.7, so the key is held until that
                    // picture is taken, and 0.80 is the first after its release.
                    if (time > 0.6f)
                        InputDevices.ReleaseAll();
                });
                matches.Run(1.5f);
            }
            matches.Leave();
        }

        // Waves still bring new enemies.
        void RemoveToys(IEnemy but)
        {
            // Runs only after a picture, so an enemy that arrives between two moments can still be
            // seen once.
            foreach (var toy in matches.Match!.Match.Core.Domain.All<Enemy>())
            {
                if (toy != but && !toy.IsDead)
                    toy.Die();
            }
        }

        void Save(string name, float[] moments, Action<float> act)
        {
            var time = 0f;
            foreach (var moment in moments)
            {
                // For 0.15 and 0.4 this runs 0.15 s and then 0.25 s. Run advances whole frames, so
                // the match can be slightly ahead of the time in the name.
                matches.Run(moment - time);
                time = moment;
                MatchPictures.Save(matches, Path.Combine(folder, FormattableString.Invariant($"{name}_{moment:0.00}.png")));
                act(moment);
            }
        }
    }

    private static IEnumerable<(string Name, IInteractiveObjectDescriptor Thing)> GetThings(Player own, Player other)
    {
        yield return ("Grave", new GraveDescriptor(Middle, 12, 5001, other));
        yield return ("Magnet", new MagnetDescriptor(Middle, own, 2f, Ticks));
        yield return ("Wall", new WallDescriptor(Middle, 1f, other.PlayerNetId, Ticks));
        foreach (var perk in BaseDataFacade.Instance.PerkDefs.Values)
        {
            // Perks with any other logic leave no object here and are skipped.
            if (perk.AbilityLogic is AbilityLogic.StealCloudAll or AbilityLogic.StealCloudPlayers)
                yield return (perk.Name!, new StealCloudDescriptor(Middle, other, perk.Id, Ticks));
            else if (perk.AbilityLogic == AbilityLogic.Tweech)
                yield return (perk.Name!, new StealZoneDescriptor(other, perk.Id, Ticks));
        }
        foreach (var trap in BaseDataFacade.Instance.TrapDefs.Values)
        {
            // The ending decides which descriptor is built, and its case counts.
            yield return (trap.Name, trap.Name.EndsWith("Cloud", StringComparison.Ordinal)
                ? new EnemyTrapDescriptor(Middle, 2f, 1, 100, Ticks, other.PlayerNetId, ActorType.Player, trap.Id)
                : new TrapDescriptor(Middle, trap.Id, other.PlayerNetId, Ticks));
        }
    }

    /// <summary>
    /// The enemy appears 2 units to the right of the player, at (2, 4) for one at (0, 4). Callers
    /// run the match before they read Result.
    /// </summary>
    private static SpawnResult Spawn(Player player, int kind, int toy) => player.GetSingleton<ISpawnSystem>().CreateEnemyBySpawnWave(
        new EnemySettingsInfo(EnemySettingsSources.Wave, 1, kind, toy), player.Position + Beside);
}
