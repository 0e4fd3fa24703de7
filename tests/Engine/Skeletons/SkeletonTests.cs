/*
 * Checks skeleton animation by calculating poses from simple linear clips. Most tests create a
 * skeleton from SampleFigure, start clips on numbered tracks with Set or Add, let time pass with
 * Advance and then read bones or pieces. Others cover skins, allocation and the file format.
 * Positions are a tenth of the units in the clips, because the sample model is scaled by 0.1.
 */
using System.Numerics;
using Engine.Skeletons;
using Formats.Skeletons;
using static Engine.Tests.Skeletons.SampleFigure;

namespace Engine.Tests.Skeletons;

public sealed class SkeletonTests
{
    /// <summary>
    /// Moves 100 units in 1 second, which is 10 after scaling, so x is ten times the elapsed
    /// seconds.
    /// </summary>
    private static readonly ClipData Walk = Clip("walk", 1f, Body, TrackChannel.Move, default, new Vector2(100f, 0f));
    /// <summary>
    /// Rises by 10 after scaling in half a second, twice as fast as the walk.
    /// </summary>
    private static readonly ClipData Jump = Clip("jump", 0.5f, Body, TrackChannel.Move, default, new Vector2(0f, 100f));
    /// <summary>
    /// The body's position without any clip: (0, 10) in the data times 0.1. Clips move it relative
    /// to this point.
    /// </summary>
    private static readonly Vector2 Rest = new(0f, 1f);

    [Theory]
    [InlineData(false, 0.7f, 7f, 0f)]
    [InlineData(false, 1.2f, 0f, 4f)]
    [InlineData(true, 1.2f, 0f, 4f)]
    [InlineData(false, 5f, 0f, 10f)]
    public void QueuedClipsBeginWhenThePreviousOneEnds(bool isLoop, float time, float x, float y)
    {
        // At 1.2 seconds the walk has ended at 1 and the jump has run for 0.2 of its 0.5 seconds,
        // so y is 10 × 0.2 / 0.5 = 4 and x is back at 0. A looping walk gives way at the end of
        // its round. At 5 seconds the jump holds its last pose.
        var skeleton = CreateSkeleton(Walk, Jump);
        skeleton.Set(0, "walk", isLoop);
        skeleton.Add(0, "jump", isLoop: false);
        // Small steps make the change of clips fall into an ordinary frame, as it does in a game.
        for (var i = 0; i < 100; i++)
            skeleton.Advance(time / 100f);
        AssertNear(Rest + new Vector2(x, y), skeleton.GetBonePosition("body"));
    }

    [Fact]
    public void ClipsQueuedAfterTheLastOneHasEndedBeginAtTheirStart()
    {
        var skeleton = CreateSkeleton(Walk, Jump);
        skeleton.Set(0, "walk", isLoop: false);
        // The walk ended 9 seconds before the end of this step. The jump must not count that time
        // as its own, or it would be over at once.
        skeleton.Advance(10f);
        skeleton.Add(0, "jump", isLoop: false);
        skeleton.Advance(0.1f);
        Assert.InRange(skeleton.GetCurrent(0)!.TrackTime, 0f, 0.1f);
        Assert.Equal("jump", skeleton.GetCurrent(0)!.Name);
    }

    [Fact]
    public void StartedAndCompletedAreRaisedOncePerClip()
    {
        var events = new List<string>();
        var skeleton = CreateSkeleton(Walk, Jump);
        // The handlers are attached after Set has returned, so Started must not be raised before
        // the first Advance.
        var walk = skeleton.Set(0, "walk", isLoop: true);
        walk.Started += _ => events.Add("started");
        walk.Completed += entry =>
        {
            events.Add("completed");
            // Handlers may start another clip.
            skeleton.Set(0, "jump", isLoop: false).Started += _ => events.Add("jump");
        };
        // Five seconds would be five rounds of the walk, but its handler replaces it at the end of
        // the first, so "completed" appears once.
        for (var i = 0; i < 50; i++)
            skeleton.Advance(0.1f);
        Assert.Equal(["started", "completed", "jump"], events);
    }

    [Fact]
    public void EmptiedTracksFadeBackToTheRestPose()
    {
        var skeleton = CreateSkeleton(Walk);
        skeleton.Set(1, "walk", isLoop: false);
        skeleton.Advance(1f);
        AssertNear(Rest + new Vector2(10f, 0f), skeleton.GetBonePosition("body"));
        // The fade takes 0.4 seconds. After 0.1 three quarters of the 10 units are left, hence
        // 7.5. The next 0.4 seconds go past the end, and then the track has no current clip.
        skeleton.SetEmpty(1, 0.4f);
        skeleton.Advance(0.1f);
        AssertNear(Rest + new Vector2(7.5f, 0f), skeleton.GetBonePosition("body"));
        skeleton.Advance(0.4f);
        AssertNear(Rest, skeleton.GetBonePosition("body"));
        Assert.Null(skeleton.GetCurrent(1));
    }

    [Fact]
    public void ChangingFromWalkingToRunningKeepsTheStepInProgress()
    {
        var skeleton = CreateSkeleton(Steps("walk", 1f), Steps("run", 0.4f));
        skeleton.Set(0, "walk", isLoop: true);
        // The walk is a quarter into its second round. A quarter of the run's 0.4 seconds is 0.1,
        // where the run has to start. Both clips have HasSteps set.
        skeleton.Advance(1.25f);
        Assert.Equal(0.1f, skeleton.Set(0, "run", isLoop: true).TrackTime, 0.001f);

        static ClipData Steps(string name, float length) => Clip(name, length, Body, TrackChannel.Move, default, Vector2.One) with { HasSteps = true };
    }

    [Fact]
    public void CrossfadesRotateTheShorterWay()
    {
        // The spin ends at 350 degrees, which is the same direction as -10. Halfway through the
        // 0.2 second mix to 0 the body must be at -5. The longer way would lead through 175.
        var skeleton = CreateSkeleton(
            Clip("spin", 1f, Body, TrackChannel.Turn, default, new Vector2(350f)),
            Clip("stand", 1f, Body, TrackChannel.Turn, default, default, mix: 0.2f));
        skeleton.Set(0, "spin", isLoop: false);
        skeleton.Advance(1f);
        AssertAngle(-10f, skeleton);
        skeleton.Set(0, "stand", isLoop: true);
        skeleton.Advance(0.1f);
        AssertAngle(-5f, skeleton);
        // If a crossfade is interrupted, the next one begins with the visible pose.
        skeleton.Set(0, "stand", isLoop: true);
        // Two changes without time between them must still begin at the visible -5 degrees. Half
        // of the mix later, -2.5 are left.
        skeleton.Set(0, "stand", isLoop: true);
        skeleton.Advance(0.1f);
        AssertAngle(-2.5f, skeleton);

        static void AssertAngle(float degrees, Skeleton skeleton)
        {
            var direction = skeleton.GetBoneDirection(Body);
            // Atan2 returns angles from -180 to 180 degrees, so 350 is reported as -10.
            Assert.Equal(degrees, MathF.Atan2(direction.Y, direction.X) * 180f / MathF.PI, 0.01f);
        }
    }

    [Fact]
    public void UpperTracksAddMovementAndReplaceOpacity()
    {
        var skeleton = CreateSkeleton(
            Walk,
            Clip("pale", 1f, Body, TrackChannel.Fade, new Vector2(0.2f), new Vector2(0.2f)),
            Clip("clear", 1f, Body, TrackChannel.Fade, new Vector2(0.8f), new Vector2(0.8f)));
        // Only this skin has the hat, which is the last piece and therefore Pieces[^1] below.
        skeleton.SetSkin("king");
        skeleton.Set(0, "pale", isLoop: true);
        skeleton.Set(1, "walk", isLoop: false);
        // Track 2 replaces the 0.2 of track 0 with 0.8, and 0.8 × 0.5 for the hat is 0.4.
        // Multiplying the tracks would give 0.08.
        skeleton.Set(2, "clear", isLoop: true);
        skeleton.Advance(0.5f);
        AssertNear(Rest + new Vector2(5f, 0f), skeleton.GetBonePosition("body"));
        // The opacity of the hat, 0.5, is combined with that of the body.
        Assert.Equal(0.4f, skeleton.Pieces[^1].Fade, 0.001f);
    }

    [Theory]
    [InlineData(1f, 0f, false)]
    [InlineData(-1f, 2f, false)]
    [InlineData(-1f, -0.5f, true)]
    public void TheGunPointsAtItsTargetWhateverTheBodyDoes(float x, float y, bool isFlipped)
    {
        var skeleton = CreateSkeleton(Clip("bow", 1f, Body, TrackChannel.Turn, new Vector2(-40f), new Vector2(-40f)));
        skeleton.IsFlipped = isFlipped;
        skeleton.Set(0, "bow", isLoop: true);
        // Applies the bowed pose first, because the target is placed relative to where the gun is
        // in that pose. The next Advance turns the gun towards it.
        skeleton.Advance(0.1f);
        skeleton.SetBonePosition("target", skeleton.GetBonePosition("gun") + new Vector2(x, y));
        skeleton.Advance(0.1f);
        AssertNear(Vector2.Normalize(new Vector2(x, y)), Vector2.Normalize(skeleton.GetBoneDirection(Gun)));
        // Aiming may turn the gun, but must leave the distance between gun and target as it was
        // set.
        AssertNear(skeleton.GetBonePosition("gun") + new Vector2(x, y), skeleton.GetBonePosition("target"));
    }

    [Fact]
    public void SkinsAndPicturesChangeTheVisiblePieces()
    {
        var skeleton = CreateSkeleton();
        // The four are the shadow, body, arm and gun. The flower waits until it is chosen for the
        // gun's bone, and the hat needs the other skin.
        Assert.Equal(4, skeleton.Pieces.Length);
        skeleton.SetSkin("king");
        Assert.Equal(5, skeleton.Pieces.Length);
        skeleton.SetPicture("gun", null);
        Assert.Equal(4, skeleton.Pieces.Length);
        skeleton.SetPicture("gun", "flower");
        // Visible pieces refer to the model's data by index. The fourth one is on the gun's bone,
        // after shadow, body and arm.
        Assert.Equal("flower", skeleton.Model.Data.Pieces[skeleton.Pieces[3].Index].Name);
        skeleton.ResetPictures();
        Assert.Equal("gun", skeleton.Model.Data.Pieces[skeleton.Pieces[3].Index].Name);
        Assert.Throws<ArgumentException>(() => skeleton.SetSkin("queen"));
    }

    [Fact]
    public void BonesPlacedByCodeKeepTheirPlaceOnTheirParent()
    {
        var skeleton = CreateSkeleton(Walk);
        // The place is stored relative to the body. When the walk has moved the body by 5, the arm
        // is at 7 + 5 = 12.
        skeleton.SetBonePosition("arm", new Vector2(7f, 8f));
        AssertNear(new Vector2(7f, 8f), skeleton.GetBonePosition("arm"));
        skeleton.Set(0, "walk", isLoop: false);
        skeleton.Advance(0.5f);
        AssertNear(new Vector2(12f, 8f), skeleton.GetBonePosition("arm"));
    }

    [Fact]
    public void AnimationAllocatesNothing()
    {
        var skeleton = CreateSkeleton(Walk, Jump);
        skeleton.Set(0, "walk", isLoop: true);
        skeleton.Set(1, "jump", isLoop: true);
        // The first run gets one-time allocations out of the way, such as those of code that runs
        // for the first time. Only the second run is measured.
        Move();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Move();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());

        void Move()
        {
            for (var i = 0; i < 100; i++)
            {
                // A hundred steps are 3 seconds, so both clips start over several times while
                // allocations are counted.
                skeleton.Advance(0.03f);
                _ = skeleton.Bounds;
            }
        }
    }

    [Fact]
    public void SkeletonFilesAreCompleteAndDamagedOnesAreRejected()
    {
        var data = Create(Walk, Jump);
        var file = SkeletonFile.Write(data);
        Assert.Equivalent(data, SkeletonFile.ReadSkeleton(file), strict: true);
        Assert.Throws<InvalidDataException>(() => SkeletonFile.ReadAtlas(file));
        // Cuts the file at each possible length, so that a missing end is noticed wherever it
        // falls, and with the same type of exception.
        for (var length = 0; length < file.Length; length++)
            Assert.Throws<InvalidDataException>(() => SkeletonFile.ReadSkeleton(file.AsMemory(0, length)));

        // The file claims that its skeleton is 2 GB long.
        var figure = new FigureFile(new FigureSide("", file, null)).Write();
        BitConverter.TryWriteBytes(figure.AsSpan(2), int.MaxValue);
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        Assert.Throws<InvalidDataException>(() => FigureFile.Read(figure));
        // Allows 1 MB for the exception and small buffers. Reserving the claimed length before
        // checking it would exceed this by far.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - allocated, 0, 1 << 20);
        // A name with a negative length.
        Assert.Throws<InvalidDataException>(() => FigureFile.Read([0xFF, 0xFF, 0xFF, 0xFF, 0x0F]));
    }

    private static void AssertNear(Vector2 expected, Vector2 actual) =>
        Assert.True(Vector2.Distance(expected, actual) < 0.01f, $"{actual} instead of {expected}");
}
