/*
 * Drives staged matches on one thread and reports their cost in three ways. RunFrames prints a
 * line for each second of one match, then lists slow frames and compares the times with a budget;
 * RunHud alternates rounds with and without the screens; RunMany plays matches in turn and prints
 * what is left after each. The first two call PrepareScreens before their first match. In their
 * loops a server tick comes before every sixth frame and outside the frame's counters, and the
 * time in graphics calls is subtracted from the thread's time.
 */
using System.Diagnostics;
using System.Runtime;
using Benchmarks.Fight;
using Core.Client.Vellum.UI;
using Core.Logging;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Running;
using Engine.Storage;
using Engine.Ui;
using Game.Client.Fight.Actors.Enemies;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Entities;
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
using KrobleView.MatchView;
using Visual.Matches;

namespace Benchmarks.Engine;

/// <summary>Measures the frames of a whole match, and the memory that remains after many matches. Needs a screen: xvfb-run makes one.</summary>
internal static class WholeMatch
{
    private const int Mode = 20;
    private const int Location = 80100;
    private const int Players = 8;
    /// <summary>
    /// Frames in one second of the match. A tick before every sixth of them makes ten ticks a
    /// second.
    /// </summary>
    private const int Frames = 60;
    private const double MaxMs = 5.0;

    // In seconds. By then the match has been announced, and the player's perk is ready.
    private const float UntilReady = 15f;

    /// <summary>
    /// Looked for in the names of threads. Where no thread has it in its name, the column of
    /// drawing threads shows 0.
    /// </summary>
    private const string PixelThreads = "llvmpipe";

    // Players notice frames that take longer than the first limit. Half of it is for the game itself, and the rest for drawing the pixels.
    private static readonly TimeSpan LateFrame = TimeSpan.FromMilliseconds(16);
    /// <summary>
    /// Half of 16 ms, so 8 ms. It is compared with processor time, while LateFrame is compared with
    /// elapsed time.
    /// </summary>
    private static readonly TimeSpan SlowFrame = LateFrame / 2.0;

    /// <summary>Prints the frame rate, the game's own CPU time and the allocations of a frame for each second of a match.</summary>
    /// <param name="kind">"match" for a normal match, "crowd" for a crowded one, "quiet" for one in which nothing happens.</param>
    /// <param name="seconds">The duration to measure.</param>
    public static void RunFrames(string kind, int seconds)
    {
        LogManager.Initialize(new NoLogging());
        using var matches = new StagedMatches();
        PrepareScreens(matches);
        var isQuiet = kind == "quiet";
        if (isQuiet)
        {
            // Changes the shared game data, so it has to happen before Begin, and it stays in
            // force for the rest of the process.
            BaseDataFacade.Instance.Location.GetEnemySettings(Location).Raw.MaxEnemies = 0;
            BaseDataFacade.Instance.Location.GetInteractiveObjectSettings(Location).PickupSpawnZones = null;
        }
        matches.Begin(Mode, isQuiet ? 1 : Players);
        if (isQuiet)
            matches.Run(UntilReady);
        else
            matches.Watch(1);
        // Needs the running match, so it can't be created before Begin. For the other kinds it
        // stays null, and Refill is skipped.
        var crowd = kind == "crowd" ? new Crowd(matches.Match!) : null;
        // The meter runs on the same clock as the loop below. That is what allows its graphics
        // time to be subtracted from ThreadTime.
        using var meter = new FrameMeter(static () => ThreadTime.Now);
        // The first measured frame allocates for the meter itself.
        matches.Run(0.1f);
        // Late frames include the time that a software renderer needs for the pixels: the fewer threads it has, the longer.
        var slowFrames = new List<string>();
        var lateFrames = 0;
        var times = new List<double>();
        var quietSeconds = 0;
        var collections = GC.CollectionCount(0);
        var serverBytes = 0L;
        Console.WriteLine("second   fps   ms of our own   in the slowest   ms of drawing   and of its threads   bytes a frame, of the quietest   toys   shots");
        for (var second = 0; second < seconds; second++)
        {
            // The server's part of the match is excluded, because it normally runs in another process.
            var shown = TimeSpan.Zero;
            var own = TimeSpan.Zero;
            var slowest = TimeSpan.Zero;
            var bytes = 0L;
            var quietest = long.MaxValue;
            // The meter and the thread times are running totals, so each second keeps its starting
            // values and subtracts them at the end.
            var graphics = meter.Graphics;
            var pixels = ThreadTime.Of(PixelThreads);
            for (var frame = 0; frame < Frames; frame++)
            {
                if (frame % 6 == 0)
                {
                    var earlier = GC.GetAllocatedBytesForCurrentThread();
                    // Runs before the tick, so that the tick already includes the new enemies,
                    // shots and pickups. Its allocations count as the server's.
                    crowd?.Refill();
                    matches.Tick();
                    serverBytes += GC.GetAllocatedBytesForCurrentThread() - earlier;
                }
                // Starting values for the list of slow frames. They show whether a pause of the
                // garbage collector or newly compiled methods went along with a slow frame.
                var paused = GC.GetTotalPauseDuration();
                var compiled = JitInfo.GetCompiledMethodCount(currentThread: true);
                var start = Stopwatch.GetTimestamp();
                var begin = ThreadTime.Now;
                var drawn = meter.Graphics;
                var before = GC.GetAllocatedBytesForCurrentThread();
                matches.Show(StagedMatches.FrameTime);
                var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
                // Subtracts the part spent in graphics calls: 9 ms on this thread, 3 of them in
                // graphics, leave 6 ms of our own.
                var time = ThreadTime.Now - begin - (meter.Graphics - drawn);
                var passed = Stopwatch.GetElapsedTime(start);
                shown += passed;
                lateFrames += passed > LateFrame ? 1 : 0;
                // Adds the graphics part back, so the whole processor time of the frame is tested:
                // 6 + 3 = 9 ms is above the limit of 8, even if the frame wasn't late on the
                // clock.
                if (time + meter.Graphics - drawn > SlowFrame)
                {
                    // The text is built after the frame's bytes were taken, so the report doesn't
                    // count towards the frame it describes.
                    slowFrames.Add(
                        $"{second,6} {passed.TotalMilliseconds,5:0} {time.TotalMilliseconds,14:0.0} {(meter.Graphics - drawn).TotalMilliseconds,15:0.0} "
                        + $"{(GC.GetTotalPauseDuration() - paused).TotalMilliseconds,19:0.0} "
                        + $"{JitInfo.GetCompiledMethodCount(currentThread: true) - compiled,18} {allocated,7}");
                }
                own += time;
                slowest = time > slowest ? time : slowest;
                bytes += allocated;
                quietest = Math.Min(quietest, allocated);
            }
            times.Add(own.TotalMilliseconds / Frames);
            // One allocation in any of the 60 frames is enough for the second not to count as
            // quiet.
            quietSeconds += bytes == 0 ? 1 : 0;
            var drawing = meter.Graphics - graphics;
            var threads = ThreadTime.Of(PixelThreads) - pixels;
            // These counts come from the domain of matches.Own, whereas Crowd counts in the server
            // match's domain, so the two may differ.
            var domain = matches.Own.Core.Domain;
            var toys = 0;
            foreach (var toy in domain.Living<Enemy>())
                toys += toy.IsDead ? 0 : 1;
            Console.WriteLine(
                $"{second,6} {Frames / shown.TotalSeconds,5:0} {own.TotalMilliseconds / Frames,14:0.00} {slowest.TotalMilliseconds,16:0.0} "
                + $"{drawing.TotalMilliseconds / Frames,15:0.00} {threads.TotalMilliseconds / Frames,20:0.0} "
                + $"{bytes / Frames,15} {quietest,16} {toys,6} "
                + $"{domain.All<ServerStraightforwardBullet>().Count(static bullet => bullet.IsActive),7}");
        }
        // The server's bytes are spread over all frames, not over ticks: 60,000 bytes in one
        // second make 1,000 a frame. The divisions need a duration of at least one second.
        Console.WriteLine(
            $"{GC.CollectionCount(0) - collections} collections of memory, to which the server's side has added "
            + $"{serverBytes / Frames / seconds} bytes a frame. "
            + $"{lateFrames} frames took more than {LateFrame.TotalMilliseconds} ms; those without pixels more than {SlowFrame.TotalMilliseconds}:");
        Console.WriteLine("second    ms   ms of our own   ms of drawing   ms of collecting   methods compiled   bytes");
        slowFrames.ForEach(Console.WriteLine);
        Console.WriteLine("microseconds   bytes a frame");
        // The meter's totals are turned into averages for a frame, the most expensive entry first:
        // 36,000 microseconds over 10 seconds are 60 a frame.
        foreach (var (name, time, allocated) in meter.Costs.OrderByDescending(static cost => cost.Time))
            Console.WriteLine($"{time.TotalMicroseconds / Frames / seconds,12:0.0} {allocated / Frames / seconds,15} {name}");
        // Every second has the same number of frames, so the average of the seconds is also the
        // average of all frames.
        Budget.Report($"our own time for a frame ({kind})", times.Average(), MaxMs, "ms");
        Budget.Report($"the same in the slowest second ({kind})", times.Max(), MaxMs, "ms");
        if (isQuiet)
            Console.WriteLine($"{quietSeconds} of {seconds} quiet seconds have allocated nothing");
    }

    /// <summary>
    /// Plays the same match with and without its HUD. Other programs can only make a measurement slower, so the best of several rounds is the most
    /// accurate.
    /// </summary>
    public static void RunHud()
    {
        const int Rounds = 4;
        LogManager.Initialize(new NoLogging());
        using var matches = new StagedMatches();
        PrepareScreens(matches);
        using var meter = new FrameMeter(static () => ThreadTime.Now);
        // The result is dropped on purpose: this round bears the cost of first use, which would
        // otherwise burden the first round that counts.
        Measure(matches, meter, hasHud: true);
        var (with, without) = (new List<HudRound>(), new List<HudRound>());
        for (var round = 0; round < Rounds; round++)
        {
            // Taking turns spreads a slow change of the machine's speed over both lists instead of
            // putting it all on one.
            with.Add(Measure(matches, meter, hasHud: true));
            without.Add(Measure(matches, meter, hasHud: false));
        }
        // Each list gives its own minimum, which may come from different rounds: with 3.1 and 3.0
        // ms against 2.5 and 2.6 ms, the difference is 3.0 - 2.5 = 0.5 ms.
        Console.WriteLine(
            $"{Best(with, static round => round.Own) - Best(without, static round => round.Own):0.00} ms of our own for a frame, of "
            + $"{Best(with, static round => round.Own):0.00}; "
            + $"{Best(with, static round => round.Drawing) - Best(without, static round => round.Drawing):0.00} ms in the graphics library");
        // The match itself allocates in different frames each time, so frames can't be compared one by one.
        Console.WriteLine(
            $"Frames without new texts: {with.Average(static round => round.QuietBytes):0} bytes with it on average, "
            + $"{without.Average(static round => round.QuietBytes):0} without");

        static double Best(IEnumerable<HudRound> rounds, Func<HudRound, TimeSpan> getTime) => rounds.Min(getTime).TotalMilliseconds;
    }

    /// <summary>
    /// Plays one match from Begin to Leave and returns averages over 15 * 60 = 900 frames. Both
    /// variants take the same path apart from closing the screens, so their difference is the cost
    /// of the screens.
    /// </summary>
    private static HudRound Measure(StagedMatches matches, FrameMeter meter, bool hasHud)
    {
        const int Seconds = 15;
        matches.Begin(Mode, Players);
        matches.Run(seconds: 3f);
        // Closed after the first three seconds, because the view must already exist to be found at
        // index 0.
        if (!hasHud)
            matches.Own.Core.Domain.All<GameViewBase>()[0].CloseScreens();
        var own = TimeSpan.Zero;
        var drawing = TimeSpan.Zero;
        var frames = new List<(long Bytes, bool HasNewText)>();
        var texts = new List<string>();
        for (var frame = 0; frame < Seconds * Frames; frame++)
        {
            if (frame % 6 == 0)
            {
                matches.Tick();
                // Ticking and receiving are finished before the counters start, so the figures
                // cover the call of Show alone.
                matches.Receive();
            }
            var begin = ThreadTime.Now;
            var drawn = meter.Graphics;
            var before = GC.GetAllocatedBytesForCurrentThread();
            matches.Show(StagedMatches.FrameTime);
            var bytes = GC.GetAllocatedBytesForCurrentThread() - before;
            drawing += meter.Graphics - drawn;
            own += ThreadTime.Now - begin - (meter.Graphics - drawn);
            // Collected after the counters were read, because the new list allocates too. A label
            // that appears, vanishes or changes its place in the list counts as new text as well,
            // and so does any text in the first frame, which is compared with an empty list.
            var shown = SceneManager.FindComponents<Label>().ConvertAll(static label => label.Text);
            frames.Add((bytes, !shown.SequenceEqual(texts)));
            texts = shown;
        }
        matches.Leave();
        // The average of quiet bytes needs at least one frame without new text, since Average
        // throws on an empty sequence of numbers.
        return new HudRound(
            own / frames.Count, drawing / frames.Count, frames.Where(static frame => !frame.HasNewText).Average(static frame => frame.Bytes));
    }

    /// <summary>Prints what remains after each match, with changing modes and players. None of it may grow from round to round.</summary>
    public static void RunMany(int count)
    {
        // The modes repeat every five matches: matches 1, 6 and 11 all use the first one. Rows
        // five apart are therefore the best to compare when looking for growth.
        int[] modes = [Mode, 40, 101, 102, 103];
        LogManager.Initialize(new NoLogging());
        using var matches = new StagedMatches();
        for (var i = 1; i <= count; i++)
        {
            var mode = modes[(i - 1) % modes.Length];
            // The seed changes with the number of the match, so matches in the same mode still
            // differ, yet a later run of the benchmark repeats them.
            matches.Begin(mode, seed: i);
            matches.Run(5f);
            matches.Leave();
            // Goes on for half a second after leaving, which gives delayed clean-up some frames
            // before the objects are counted.
            matches.Run(0.5f);
            var objects = SceneManager.Scenes.SelectMany(static scene => scene.Roots).Sum(static root => Count(root));
            Console.WriteLine(
                $"{i,3}, mode {mode,3}: {objects} objects in {SceneManager.Scenes.Count} scenes, {Texture.UploadedCount} textures, "
                + $"{GC.GetTotalMemory(forceFullCollection: true) / 1e6:0.0} MB managed, {Environment.WorkingSet >> 20} MB in all");
        }

        // Counts an object together with everything below it: a root with two childless children
        // gives 3.
        static int Count(Transform parent)
        {
            var count = 1;
            foreach (var child in parent.Children)
                count += Count(child);
            return count;
        }
    }

    /// <param name="Own">The CPU time of a frame, without drawing.</param>
    /// <param name="Drawing">The CPU time of a frame in the graphics library.</param>
    /// <param name="QuietBytes">The allocations of a frame in which no text changes.</param>
    private sealed record HudRound(TimeSpan Own, TimeSpan Drawing, double QuietBytes);

    /// <summary>Prepares everything like the game before its first match. Known methods are kept for later runs, as for players.</summary>
    private static void PrepareScreens(StagedMatches matches)
    {
        // Set before the other steps, so whatever they keep in the user folder lands beside the
        // benchmark's own program.
        UserFolder.Path = Path.Combine(AppContext.BaseDirectory, "player");
        KnownMethods.Prepare("match");
        MetatypeCache.Lazy(typeof(IEntity).GetAllDerivedFrom());
        // Waits for the rehearsal to end, so that it neither overlaps with the timed preparation
        // below nor runs on into a match.
        Rehearsal.Begin(matches.Rules).GetAwaiter().GetResult();
        var start = Stopwatch.GetTimestamp();
        // Count walks the sequence to its end, so the time covers all the steps and not just the
        // creation of the sequence.
        var count = matches.Client.Get<ScreenResources>().Views.Prepare().Count();
        Console.WriteLine($"Screens are ready after {Stopwatch.GetElapsedTime(start).TotalSeconds:0.0} seconds, in {count} steps");
    }

    /// <summary>
    /// Keeps a match crowded: 40 enemies, 60 shots and 60 pickups, all around one player. They appear within a second, which is still 20
    /// times as fast as in waves.
    /// </summary>
    private sealed class Crowd
    {
        /// <summary>
        /// Numbers that Refill aims for. It counts what is alive or active, so anything killed,
        /// spent or picked up is replaced in later ticks.
        /// </summary>
        private const int Toys = 40;
        private const int Shots = 60;
        private const int Drops = 60;
        private const float Width = 5f;

        // Limits for a tick of 0.1 s.
        private const int MaxNewEnemies = 4;
        /// <summary>
        /// With these limits an empty match fills up in ten ticks at most: 40 / 4 = 10 for enemies,
        /// 60 / 8 rounded up to 8 for shots, and 60 / 6 = 10 for pickups.
        /// </summary>
        private const int MaxNewShots = 8;
        private const int MaxNewPickups = 6;

        private readonly ServerMatch _match;
        /// <summary>
        /// A fixed seed, so the sequence of random choices starts the same in every run.
        /// </summary>
        private readonly Rnd _rnd = new(1);
        private readonly ISpawnSystem _spawns;
        private readonly IServerBulletSystem _bullets;
        private readonly IInteractiveObjectFacade _interactiveObjects;
        private readonly EnemySettingsInfo[] _kinds;
        private readonly int[] _drops;
        /// <summary>
        /// One descriptor serves all shots. Refill sets its start and velocity right before each
        /// bullet is created from it.
        /// </summary>
        private readonly ServerStraightforwardBulletDescriptor _bullet;

        public Crowd(MatchHost host)
        {
            _match = host.Match;
            var container = _match.Core.Container;
            _spawns = container.GetSingleton<ISpawnSystem>();
            _bullets = container.GetSingleton<IServerBulletSystem>();
            _interactiveObjects = container.GetSingleton<IInteractiveObjectFacade>();
            var data = BaseDataFacade.Instance;
            // Flattens types and subtypes into one list, so a random pick is even over the pairs:
            // types with 1 and 3 subtypes give 4 entries, three of them from the second type.
            _kinds = [.. data.Location.GetEnemySettings(Location).Raw.EnemyTypes
                .SelectMany(static type => type.SubTypes.Select(subType => new EnemySettingsInfo(EnemySettingsSources.Wave, 0, type.Id, subType.Id)))];
            _drops = [.. data.PickupDefs.Values.Select(static drop => drop.Id)];
            // Takes the first weapon whose skin names a graphic for its bullet, because the shots
            // are meant to be drawn as well. First throws if the data has no such weapon.
            var weapon = data.WeaponDefs.Values.First(
                def => data.WeaponSkinDefs.TryGetValue(def.Id, out var skin) && !string.IsNullOrEmpty(skin.Bullet?.GraphicsName));
            _bullet = new ServerStraightforwardBulletDescriptor(
                [], 1, weapon.Id, weapon.Id, container.GetSingleton<IPhysicWorldAdapter>(), 0.1f, 1f)
            { MaxDistance = 4f };
        }

        /// <summary>
        /// Works out a new point at each access: up to 5 units to either side of the player and 2.5
        /// above or below. It follows the player as he moves, and index 1 requires a match with at
        /// least two players.
        /// </summary>
        private Vector2 RandomPosition => _match.Core.Domain.All<Player>()[1].Position + new Vector2(GetRandom(Width), GetRandom(Width / 2f));

        private float GetRandom(float max) => _rnd.InsideInterval(-max, max);

        /// <summary>
        /// Called once before each tick. Each loop works out the missing number once at its start,
        /// so what it creates doesn't change how often it runs.
        /// </summary>
        public void Refill()
        {
            var domain = _match.Core.Domain;
            for (var count = Missing(domain.All<Game.Server.Fight.Actors.Enemies.Enemy>().Count(static toy => !toy.IsDead), Toys, MaxNewEnemies);
                count > 0; count--)
            {
                _spawns.CreateEnemyBySpawnWave(_rnd.GetAny(_kinds), RandomPosition);
            }
            for (var count = Missing(domain.All<ServerStraightforwardBullet>().Count(static bullet => bullet.IsActive), Shots, MaxNewShots); count > 0; count--)
            {
                _bullet.StartPosition = RandomPosition;
                // Both parts are drawn separately between -3 and 3, so shots fly in all directions
                // and at different speeds.
                _bullet.Velocity = new Vector2(GetRandom(3f), GetRandom(3f));
                _bullets.RegisterBullet(_match.Core.GameNodeFactory.Create<ServerStraightforwardBullet>(_bullet)!);
            }
            for (var count = Missing(domain.All<Game.Server.Fight.Actors.InteractiveObjects.Pickup>().Count(static drop => !drop.IsDead), Drops, MaxNewPickups);
                count > 0; count--)
            {
                _interactiveObjects.Create(new PickupDescriptor(RandomPosition, _rnd.GetAny(_drops), Enable: true));
            }

            // With 40 wanted and at most 4 at a time, 10 present give 4, 37 give 3, and 43 give
            // -3, for which the loop doesn't run. A surplus is left alone, not removed.
            static int Missing(int count, int wanted, int max) => Math.Min(wanted - count, max);
        }
    }
}
