/*
 * Plays a match without a window and writes one row per frame for each object, with its drawn
 * position beside its position on the server. Client and server run in this process, so both can
 * be read directly after the same step. Views are matched to server objects by their ids. Delay
 * and lost share are set on the line between them before the match begins.
 */
using System.Globalization;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Game.Client.Vellum.Fight.MatchView.InteractiveObjects;
using KrobleView.MatchView;
using ServerEnemy = Game.Server.Fight.Actors.Enemies.Enemy;
using ServerLlama = Game.Server.Fight.Actors.InteractiveObjects.PulledCollector;
using ServerPlayer = Game.Server.Fight.Actors.Player;
using ServerTrain = Game.Server.Fight.Actors.InteractiveObjects.PushedCollector;

namespace Visual.Matches;

/// <summary>
/// Records where players, enemies, trains and llamas are drawn in each frame, and where they are on the server at that moment, as a table for
/// charts. The own player walks back and forth.
/// </summary>
internal static class MotionLog
{
    public const string Usage = "Motion MODE FILE SECONDS [DELAY LOST_SHARE]";

    /// <summary>
    /// The seconds for which each entry of Walk is held.
    /// </summary>
    private const float Turn = 1.32f;

    /// <summary>
    /// Opposite keys are held equally often, so the ways roughly cancel out. The ten entries take
    /// 13.2 seconds and then start again: at 14 seconds, 14 / 1.32 gives 10, which leads back to
    /// entry 0.
    /// </summary>
    private static readonly Key[][] Walk = [[Key.D], [], [Key.A], [Key.W], [Key.W, Key.D], [], [Key.S, Key.A], [Key.S], [Key.D], [Key.A]];

    public static void Write(string mode, string file, string seconds, string delay, string lostShare)
    {
        using var matches = new StagedMatches(WindowKind.None) { Line = ((int)Read(delay), Read(lostShare)) };
        using var table = new StreamWriter(file);
        table.WriteLine("second;who;id;x;y;server x;server y;is alive");
        matches.Begin((long)Read(mode));
        var (client, server) = (matches.Own.Core.Domain, matches.Match!.Match.Core.Domain);
        var owner = server.NetPlayerManager.CurrentNetPlayer!;
        for (var time = 0f; time < Read(seconds) && !matches.Match!.IsOver; time += StagedMatches.FrameTime)
        {
            // Keys stay down until they are released, so the ones of the last entry must go first.
            InputDevices.ReleaseAll();
            foreach (var key in Walk[(int)(time / Turn) % Walk.Length])
                InputDevices.Press(key);
            // Comes before the rows are written, so that both positions in a row belong to the
            // same moment.
            matches.Step(StagedMatches.FrameTime);
            foreach (var view in client.All<PlayerView>())
            {
                // Each player on the client must exist on the server; a missing one ends the log
                // with an exception.
                var real = server.All<ServerPlayer>().Find(player => player.PlayerNetId == view.Model!.PlayerNetId)!;
                Add(view.IsCurrent ? "own" : "player", real.PlayerNetId, view.Transform, real.ServerPosition, view.IsEnabled);
            }
            foreach (var view in client.All<EnemyView>())
            {
                // The client can still show something that the server no longer has, for example
                // with a delay. There is nothing to compare then, so the row is left out.
                if (view is { SceneObject.IsActive: true, Model: { } toy } && server.TryGetById(toy.Node.Id, owner, out var real))
                    Add("toy", toy.Node.Id, view.Transform, ((ServerEnemy)real).Position, !toy.IsDead);
            }
            foreach (var view in client.All<PushedCollectorView>())
            {
                if (view is { SceneObject.IsActive: true, Model: { } train } && server.TryGetById(train.Node.Id, owner, out var real))
                    Add("train", train.Node.Id, view.Transform, ((ServerTrain)real).Position, isAlive: true);
            }
            foreach (var view in client.All<PulledCollectorView>())
            {
                if (view is { SceneObject.IsActive: true, Model: { } llama } && server.TryGetById(llama.Node.Id, owner, out var real))
                    Add("llama", llama.Node.Id, view.Transform, ((ServerLlama)real).Position, isAlive: true);
            }
            // The camera has no counterpart on the server, so its server position is written as 0.
            Add("camera", 0, client.All<GameCamera>()[0].Transform, default, isAlive: true);

            // The invariant culture keeps the point as decimal separator whatever the system's
            // language is.
            void Add(string who, int id, Transform seen, Game.Common.Base.Vector2 real, bool isAlive) => table.WriteLine(string.Create(
                CultureInfo.InvariantCulture,
                $"{time:0.000};{who};{id};{seen.Position.X:0.000};{seen.Position.Y:0.000};{real.x:0.000};{real.y:0.000};{(isAlive ? 1 : 0)}"));
        }

        static float Read(string number) => float.Parse(number, CultureInfo.InvariantCulture);
    }
}
