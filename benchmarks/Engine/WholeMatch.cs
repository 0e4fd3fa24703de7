using System.Diagnostics;
using System.Globalization;
using Benchmarks.Fight;
using Core.Client.Vellum.UI;
using Core.Logging;
using Engine;
using Engine.Graphics;
using Engine.Running;
using Engine.Ui;
using Game.Client.Fight.Actors.Enemies;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Entities.GameNodes;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Common.Fight.WeaponSystem.BulletSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;
using Game.Server.Fight;
using Game.Server.Fight.Actors;
using Game.Server.Fight.InteractiveObjects;
using Game.Server.Fight.SpawnSystem;
using GameServer.Matches;
using KrobleView;
using KrobleView.MatchView;
using Visual.Matches;

namespace Benchmarks.Engine;

/// <summary>Frames of a whole match as players see them, and what is left after many matches. Needs a screen: xvfb-run makes one.</summary>
internal static class WholeMatch
{
    private const int Mode = 20;
    private const int Location = 80100;
    private const int Players = 8;
    private const int Frames = 60;

    /// <summary>Second after second of one match: the frame rate, our own processor time and what a frame allocates.</summary>
    /// <param name="kind">A match as it is, one that is crowded, or one in which nothing happens.</param>
    /// <param name="seconds">How long it is watched.</param>
    public static void RunFrames(string kind, int seconds)
    {
        LogManager.Initialize(new NoLogging());
        using var matches = new StagedMatches();
        PrepareScreens(matches);
        var isQuiet = kind == "quiet";
        if (isQuiet)
            BaseDataFacade.Instance.Location.GetEnemySettings(Location).Raw.MaxEnemies = 0;
        if (Environment.GetEnvironmentVariable("TWICE") is { } twice)
        {
            matches.Begin(Mode, isQuiet ? 1 : Players);
            matches.Watch(1);
            var first = kind == "crowd" ? new Crowd(matches.Match!) : null;
            for (var frame = 0; frame < int.Parse(twice) * 60; frame++)
            {
                if (frame % 6 == 0)
                {
                    first?.Refill();
                    matches.Tick();
                }
                matches.Show(StagedMatches.FrameTime);
            }
            matches.Leave();
        }
        matches.Begin(Mode, isQuiet ? 1 : Players);
        if (!isQuiet)
            matches.Watch(1);
        var crowd = kind == "crowd" ? new Crowd(matches.Match!) : null;
        using var jit = Environment.GetEnvironmentVariable("JITLIST") is { } ? new JitList() : null;
        using var meter = new FrameMeter(static () => ThreadTime.Now);
        Console.WriteLine("second   fps   ms of our own   in the slowest   ms of drawing   bytes a frame, of the quietest   toys   shots");
        for (var second = 0; second < seconds; second++)
        {
            // What the server's side of the match costs belongs to another machine.
            var (own, slowest, bytes, quietest) = (TimeSpan.Zero, TimeSpan.Zero, 0L, long.MaxValue);
            var (start, graphics, draws, pixels, shown) = (Stopwatch.GetTimestamp(), meter.Graphics, meter.Draws, ThreadTime.OfOthers("llvmpipe"), TimeSpan.Zero);
            for (var frame = 0; frame < Frames; frame++)
            {
                if (frame % 6 == 0)
                {
                    crowd?.Refill();
                    matches.Tick();
                }
                var (begin, drawn, before) = (ThreadTime.Now, meter.Graphics, GC.GetAllocatedBytesForCurrentThread());
                var (jc, jt, gcs, gp, wall) = (System.Runtime.JitInfo.GetCompiledMethodCount(true), System.Runtime.JitInfo.GetCompilationTime(true), GC.CollectionCount(0), GC.GetTotalPauseDuration(), Stopwatch.GetTimestamp());
                matches.Show(StagedMatches.FrameTime);
                shown += Stopwatch.GetElapsedTime(wall);
                if (second < 6 && (ThreadTime.Now - begin - (meter.Graphics - drawn)).TotalMilliseconds > 5)
                    Console.WriteLine($"  frame {second}.{frame}: at {wall / 1e9:0.000000} own {(ThreadTime.Now - begin - (meter.Graphics - drawn)).TotalMilliseconds:0.0} draw {(meter.Graphics - drawn).TotalMilliseconds:0.0} wall {Stopwatch.GetElapsedTime(wall).TotalMilliseconds:0.0} jitted {System.Runtime.JitInfo.GetCompiledMethodCount(true) - jc} in {(System.Runtime.JitInfo.GetCompilationTime(true) - jt).TotalMilliseconds:0.0} gcs {GC.CollectionCount(0) - gcs} {(GC.GetTotalPauseDuration() - gp).TotalMilliseconds:0.0} KB {(GC.GetAllocatedBytesForCurrentThread() - before) / 1024}");
                var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
                var time = ThreadTime.Now - begin - (meter.Graphics - drawn);
                (own, slowest) = (own + time, time > slowest ? time : slowest);
                (bytes, quietest) = (bytes + allocated, Math.Min(quietest, allocated));
            }
            var drawing = meter.Graphics - graphics;
            Console.WriteLine($"   {Frames / shown.TotalSeconds:0} fps, {(meter.Draws - draws) / Frames} draws, {(ThreadTime.OfOthers("llvmpipe") - pixels).TotalMilliseconds / Frames:0.0} ms of other threads");
            var domain = matches.Own.Core.Domain;
            var toys = 0;
            foreach (var toy in domain.Living<Enemy>())
                toys += toy.IsDead ? 0 : 1;
            Console.WriteLine(
                $"{second,6} {Frames / Stopwatch.GetElapsedTime(start).TotalSeconds,5:0} {own.TotalMilliseconds / Frames,14:0.00} {slowest.TotalMilliseconds,16:0.0} {drawing.TotalMilliseconds / Frames,15:0.00} {bytes / Frames,15} {quietest,16} {toys,6} "
                + $"{domain.All<ServerStraightforwardBullet>().Count(static bullet => bullet.IsActive),7}");
        }
        Console.WriteLine("microseconds   bytes a frame");
        foreach (var (part, time, allocated) in meter.Costs.OrderByDescending(static cost => cost.Time))
            Console.WriteLine($"{time.TotalMicroseconds / Frames / seconds,12:0.0} {allocated / Frames / seconds,15} {part}");
    }

    /// <summary>
    /// Plays the same match with its interface and without. Other programs disturb the measuring and never help it, so the best of several
    /// rounds is the truest.
    /// </summary>
    public static void RunHud()
    {
        const int Rounds = 4;
        LogManager.Initialize(new NoLogging());
        using var matches = new StagedMatches();
        PrepareScreens(matches);
        using var meter = new FrameMeter(static () => ThreadTime.Now);
        Measure(matches, meter, hasHud: true);
        var (with, without) = (new List<HudRound>(), new List<HudRound>());
        for (var round = 0; round < Rounds; round++)
        {
            with.Add(Measure(matches, meter, hasHud: true));
            without.Add(Measure(matches, meter, hasHud: false));
        }
        Console.WriteLine(
            $"{Best(with, static round => round.Own) - Best(without, static round => round.Own):0.00} ms of our own for a frame, of "
            + $"{Best(with, static round => round.Own):0.00}; {Best(with, static round => round.Drawing) - Best(without, static round => round.Drawing):0.00} ms in the graphics library");
        // What the match itself allocates falls now in one frame, now in the next, so frames can't be compared one by one.
        Console.WriteLine(
            $"Frames without new texts: {with.Average(static round => round.QuietBytes):0} bytes with it on average, {without.Average(static round => round.QuietBytes):0} without");

        static double Best(IEnumerable<HudRound> rounds, Func<HudRound, TimeSpan> part) => rounds.Min(part).TotalMilliseconds;
    }

    private static HudRound Measure(StagedMatches matches, FrameMeter meter, bool hasHud)
    {
        const int Seconds = 15;
        matches.Begin(Mode, Players);
        matches.Run(seconds: 3f);
        if (!hasHud)
            matches.Own.Core.Domain.All<GameViewBase>()[0].CloseScreens();
        var (own, drawing, frames, texts) = (TimeSpan.Zero, TimeSpan.Zero, new List<(long Bytes, bool HasNewText)>(), new List<string>());
        for (var frame = 0; frame < Seconds * Frames; frame++)
        {
            if (frame % 6 == 0)
            {
                matches.Tick();
                matches.Receive();
            }
            var (begin, drawn, before) = (ThreadTime.Now, meter.Graphics, GC.GetAllocatedBytesForCurrentThread());
            matches.Show(StagedMatches.FrameTime);
            var bytes = GC.GetAllocatedBytesForCurrentThread() - before;
            drawing += meter.Graphics - drawn;
            own += ThreadTime.Now - begin - (meter.Graphics - drawn);
            var shown = SceneManager.FindComponents<Label>().ConvertAll(static label => label.Text);
            frames.Add((bytes, !shown.SequenceEqual(texts)));
            texts = shown;
        }
        matches.Leave();
        return new HudRound(
            own / frames.Count, drawing / frames.Count, frames.Where(static frame => !frame.HasNewText).Average(static frame => frame.Bytes));
    }

    /// <summary>What is left after each match. All are the same, so nothing new has to be kept.</summary>
    public static void RunMany(int count)
    {
        LogManager.Initialize(new NoLogging());
        using var matches = new StagedMatches();
        for (var i = 1; i <= count; i++)
        {
            matches.Begin(Mode);
            matches.Run(5f);
            matches.Leave();
            matches.Run(0.5f);
            var objects = SceneManager.Scenes.SelectMany(static scene => scene.Roots).Sum(static root => Count(root));
            Console.WriteLine(
                $"{i,3}: {objects} objects in {SceneManager.Scenes.Count} scenes, {Texture.UploadedCount} textures, "
                + $"{GC.GetTotalMemory(forceFullCollection: true) / 1e6:0.0} MB managed, {Environment.WorkingSet >> 20} MB in all");
        }

        static int Count(Transform place)
        {
            var count = 1;
            foreach (var child in place.Children)
                count += Count(child);
            return count;
        }
    }

    /// <param name="Own">Processor time of a frame.</param>
    /// <param name="Drawing">The same within the graphics library.</param>
    /// <param name="QuietBytes">What a frame allocates in which no text changes.</param>
    private sealed record HudRound(TimeSpan Own, TimeSpan Drawing, double QuietBytes);

    /// <summary>As the game does it while the first match loads.</summary>
    private static void PrepareScreens(StagedMatches matches)
    {
        var start = Stopwatch.GetTimestamp();
        var count = matches.Client.Get<ScreenResources>().Views.Prepare().Count();
        Rehearsal.Begin(matches.Table).GetAwaiter().GetResult();
        Console.WriteLine($"The rehearsal is over after {Stopwatch.GetElapsedTime(start).TotalSeconds:0.0}");
        Console.WriteLine($"Screens are ready after {Stopwatch.GetElapsedTime(start).TotalSeconds:0.0} seconds, in {count} steps");
    }

    internal sealed class JitList : System.Diagnostics.Tracing.EventListener
    {
        protected override void OnEventSourceCreated(System.Diagnostics.Tracing.EventSource eventSource)
        {
            if (eventSource.Name == "Microsoft-Windows-DotNETRuntime")
                EnableEvents(eventSource, System.Diagnostics.Tracing.EventLevel.Verbose, (System.Diagnostics.Tracing.EventKeywords)0x10);
        }
        protected override void OnEventWritten(System.Diagnostics.Tracing.EventWrittenEventArgs e)
        {
            if (e.EventName is { } name && name.StartsWith("MethodLoadVerbose", StringComparison.Ordinal))
                Console.WriteLine($"    jit {e.TimeStamp:ss.fff} {e.OSThreadId} {(Convert.ToInt64(e.Payload![5]) >> 7) & 7} {e.Payload![6]}.{e.Payload[7]} {e.Payload[8]}");
        }
    }

    /// <summary>The most that a match can bring: 40 toys, 60 shots and 60 things on the ground, all around one player.</summary>
    private sealed class Crowd
    {
        private const int Toys = 40;
        private const int Shots = 60;
        private const int Drops = 60;
        private const float Width = 5f;

        private readonly ServerMatch _match;
        private readonly Rnd _rnd = new(1);
        private readonly ISpawnSystem _spawns;
        private readonly IServerBulletSystem _bullets;
        private readonly IInteractiveObjectFacade _things;
        private readonly EnemySettingsInfo[] _kinds;
        private readonly int[] _drops;
        private readonly ServerStraightforwardBulletDescriptor _bullet;

        public Crowd(MatchHost host)
        {
            _match = host.Match;
            var container = _match.Core.Container;
            (_spawns, _bullets, _things) =
                (container.GetSingleton<ISpawnSystem>(), container.GetSingleton<IServerBulletSystem>(), container.GetSingleton<IInteractiveObjectFacade>());
            var data = BaseDataFacade.Instance;
            _kinds = [.. data.Location.GetEnemySettings(Location).Raw.EnemyTypes
                .SelectMany(static type => type.SubTypes.Select(subType => new EnemySettingsInfo(EnemySettingsSources.Wave, 0, type.Id, subType.Id)))];
            _drops = [.. data.PickupDefs.Values.Select(static drop => drop.Id)];
            var weapon = data.WeaponDefs.Values.First(def => data.WeaponSkinDefs.TryGetValue(def.Id, out var skin) && !string.IsNullOrEmpty(skin.Bullet?.GraphicsName));
            _bullet = new ServerStraightforwardBulletDescriptor(
                [], 1, weapon.Id, weapon.Id, container.GetSingleton<IPhysicWorldAdapter>(), 0.1f, 1f)
            { MaxDistance = 4f };
        }

        private Vector2 Somewhere => _match.Core.Domain.All<Player>()[1].Position + new Vector2(Draw(Width), Draw(Width / 2f));

        private float Draw(float most) => _rnd.InsideInterval(-most, most);

        public void Refill()
        {
            var domain = _match.Core.Domain;
            for (var count = domain.All<Game.Server.Fight.Actors.Enemies.Enemy>().Count(static toy => !toy.IsDead); count < Toys; count++)
                _spawns.CreateEnemyBySpawnWave(_rnd.GetAny(_kinds), Somewhere);
            for (var count = domain.All<ServerStraightforwardBullet>().Count(static bullet => bullet.IsActive); count < Shots; count++)
            {
                _bullet.StartPosition = Somewhere;
                _bullet.Velocity = new Vector2(Draw(3f), Draw(3f));
                _bullets.RegisterBullet(_match.Core.GameNodeFactory.Create<ServerStraightforwardBullet>(_bullet)!);
            }
            for (var count = domain.All<Game.Server.Fight.Actors.InteractiveObjects.Pickup>().Count(static drop => !drop.IsDead); count < Drops; count++)
                _things.Create(new PickupDescriptor(Somewhere, _rnd.GetAny(_drops), Enable: true));
        }
    }
}
