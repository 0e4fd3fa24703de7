/*
 * Sets up a server match from generated participants and advances it tick by tick when a test asks
 * for it. The constructor loads the game data, builds the host, connects the players and starts
 * the match, so a new instance is ready to run. Steer and Spawn move time forward through Run,
 * which ends early when the match does. Whoever creates the match has to dispose it, which also
 * disposes the host.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Input;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Server.Fight;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Bot;
using Game.Server.Fight.SpawnSystem;
using GameServer.Matches;

namespace Helpers;

/// <summary>A match on the server, without clients.</summary>
public sealed class TestMatch : IDisposable
{
    public TestMatch(
        GameModeCode mode,
        int players = 0,
        int bots = 0,
        GameModeConfigBase? config = null,
        int location = TestGame.Empty,
        int seconds = 180,
        long seed = 1,
        Func<int, int>? character = null,
        BotParameters? bot = null,
        int? mainWeapon = null,
        bool isDeveloper = false)
    {
        TestGame.Load();
        Location = location;
        // Without a chooser the ids go round from 1 to CharacterCount, and index CharacterCount
        // gets 1 again.
        character ??= static i => i % TestGame.CharacterCount + 1;
        var participants = Enumerable.Range(0, players + bots).Select(i =>
        {
            var id = character(i);
            // With 2 players and 1 bot the ids are 1, 2 and -3. Teams alternate between 1 and 2 in
            // CoopLama and CoopHotSpot, are 1 for everyone in CoopTrain, and otherwise differ for
            // each participant.
            return new MatchParticipant
            {
                PlayerId = i < players ? i + 1 : -i - 1,
                TeamId = (byte)(mode is GameModeCode.CoopLama or GameModeCode.CoopHotSpot ? i % 2 + 1 : mode == GameModeCode.CoopTrain ? 1 : i + 1),
                Name = $"player{i + 1}",
                SkinId = TestGame.Skin(id),
                MainWeaponDefId = mainWeapon ?? TestGame.MainWeapon(id),
                RageWeaponDefId = TestGame.RageWeapon(id),
                PerkDefId = TestGame.Perk(id),
                Grave = 5001,
                Level = 1,
                IsDeveloper = isDeveloper,
                Bot = i < players ? null : bot ?? new BotParameters(),
            };
        });
        Host = new MatchHost(
            new MatchSetup { GameMode = mode, LocationId = location, Config = config, DurationInSeconds = seconds, Seed = seed },
            [.. participants]);
        // Bots are skipped here, because no client would connect for them.
        for (var i = 0; i < players; i++)
            Match.Connect((byte)(i + 1));
        Match.Start();
    }

    public MatchHost Host { get; }

    public int Location { get; }

    public ServerMatch Match => Host.Match;

    /// <summary>
    /// Filled on first use and then kept, so a player who joins the domain later is missing.
    /// </summary>
    public IReadOnlyList<Player> Players => field ??= [.. Match.Core.Domain.All<Player>().OrderBy(static player => player.PlayerNetId)];

    public void Run(int ticks)
    {
        for (var i = 0; i < ticks && Match.Results is null; i++)
            Host.Tick();
    }

    /// <summary>Holds a player's sticks for some ticks, as a client would, and then releases them.</summary>
    public void Steer(Player player, int ticks, Action<InputDTO> steer)
    {
        // Requires a player with a profile and an input. The same input object is changed once and
        // stays in force until Clear.
        var input = player.Profile!.Input!;
        steer(input);
        for (var i = 0; i < ticks; i++)
        {
            Match.Session.UpdatePredictionDependent(player.PlayerNetId);
            Run(1);
        }
        input.Clear();
    }

    public Enemy Spawn(EnemyBehaviorTypes kind, Vector2 position)
    {
        var result = Players[0].GetSingleton<ISpawnSystem>().CreateEnemyBySpawnWave(
            new EnemySettingsInfo(EnemySettingsSources.Wave, 1, 1, (int)kind + 1), position);
        // The result is read after a tick, not directly after the request.
        Run(1);
        return result.Result!;
    }

    public void Dispose() => Host.Dispose();
}
