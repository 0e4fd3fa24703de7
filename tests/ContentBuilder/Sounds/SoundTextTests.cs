/*
 * Tests the text format of sounds with small files in a temporary folder. xUnit creates a new
 * instance for each test case, so the constructor supplies fresh default buses and instruments,
 * which a test may overwrite through Write before Read parses the bank. Some mistakes surface
 * while reading and others may surface only when the bank is compiled, so the two groups have
 * separate tests. Dispose removes the folder with everything the test wrote or cached there.
 */
using ContentBuilder.Assets;
using ContentBuilder.Sounds;

namespace ContentBuilder.Tests.Sounds;

public sealed class SoundTextTests : IDisposable
{
    private readonly DirectoryInfo _root = Directory.CreateTempSubdirectory("sounds");

    public SoundTextTests()
    {
        // Effects/Loops sets only its loudness. Its range of 14 comes from Effects, the bus above
        // it, which SoundsInheritMissingValues relies on.
        Write("buses", "Effects loud=-18 far=14\nEffects/Loops loud=-24");
        Write("instruments", "xylo\n  sine x1 d=.1");
    }

    [Theory]
    [InlineData("Shot\n  sine 440 volume=1", "bank.txt, line 2: unknown: volume")]
    [InlineData("\n# twice\nShot\n  sine 440\nShot\n  sine 440", "bank.txt, line 5: Shot is defined twice")]
    [InlineData("Shot bus=Efects\n  sine 440", "there is no bus Efects")]
    [InlineData("Shot like=Hit", "there is no Hit before it")]
    [InlineData("Shot\n  sine H4", "'H4' is neither a number nor a note")]
    [InlineData("Gun state=Weapon 4=Shot", "there is no Shot before it")]
    [InlineData("Shot run=C5,D5 takes=5\n  sine x1", "bank.txt, line 1: a sound with run= has one take for each note")]
    [InlineData("Song bpm=100\npart A\n  chords | C | H |\n  xylo tune | C4 |", "'H' is not a chord")]
    [InlineData("Song bpm=100\npart A\n  chords | C | G | F |\n  xylo tune | C4 | D4 |", "bank.txt, line 4: 2 bars don't fit 3 chords")]
    [InlineData("Shot\n  noise d=86400", "bank.txt, line 2: it lasts longer than ten minutes")]
    [InlineData("Shot\n  noise d=1 times=900", "bank.txt, line 2: it lasts longer than ten minutes")]
    [InlineData("Shot\n  noise times=1000000", "bank.txt, line 2: times must be from 1 to 1000")]
    [InlineData("include nothing", "there is no nothing.txt")]
    [InlineData("include bank", "bank.txt, line 1: bank.txt includes itself")]
    [InlineData("Shot\n  vol=1", "bank.txt, line 2: the line must start with a name")]
    [InlineData("Song bpm=100\npart A\n  chords | C |\n  xilo tune | C4 |", "bank.txt, line 4: no instrument is called 'xilo'")]
    [InlineData("Song bpm=100\npart A\n  chords | C |", "bank.txt, line 1: the song has no notes outside of the tense layer")]
    public void MistakesInSoundsAreReportedWithTheirPlace(string text, string message)
    {
        Write("bank", text);
        // Only a part of the message is compared, so a case without a file and line checks just
        // the reason. Reading alone must throw, as nothing is compiled here.
        Assert.Contains(message, Assert.Throws<ContentException>(() => Read("bank")).Message);
    }

    [Fact]
    public void MistakesInABusAreReportedThere()
    {
        Write("buses", "Music\nEffects vol=loud");
        Write("bank", "Shot bus=Effects\n  sine 440");
        // The bank itself is valid; the message must name the file and line that hold the mistake,
        // not the file being read.
        Assert.Equal("buses.txt, line 2: 'loud' is neither a number nor a note", Assert.Throws<ContentException>(() => Read("bank")).Message);
    }

    /// <summary>
    /// These texts are well formed but give sounds that can't be played. The reported line is that
    /// of the sound's or instrument's head, not of the faulty layer, and a mistake inside an
    /// instrument is reported in instruments.txt.
    /// </summary>
    [Theory]
    [InlineData("Shot\n  sine 440 d=-1", "", "bank.txt, line 1: it has an invalid time or pitch")]
    [InlineData("Shot\n  sine 440 vol=0", "", "bank.txt, line 1: the sound is silent")]
    [InlineData("Shot\n  noise at=86400", "", "bank.txt, line 1: it has an invalid time or pitch")]
    [InlineData("Shot\n  pluck .0001", "", "bank.txt, line 1: it has an invalid time or pitch")]
    [InlineData("Song bpm=.001\npart A\n  chords | C |\n  xylo tune | C4 |", "xylo\n  sine x1", "bank.txt, line 1: it has an invalid time or pitch")]
    [InlineData("Shot\n  xylo C4", "xylo\n  sine x1 d=-1", "instruments.txt, line 1: it has an invalid time or pitch")]
    [InlineData("Shot\n  xylo C4", "xylo\n  xylo x1", "instruments.txt, line 1: xylo has no layers, or contains itself")]
    [InlineData("Shot\n  xylo C4", "xylo\n  sine x1\nxylo\n  sine x1", "instruments.txt, line 3: xylo is defined twice")]
    public void UnplayableSoundsAreReportedWithTheirPlace(string text, string instruments, string message)
    {
        Write("bank", text);
        Write("instruments", instruments);
        // The cache lies inside the temporary folder, and the using declaration closes it before
        // Dispose deletes that folder.
        using var cache = new BuildCache(Path.Combine(_root.FullName, "kept"));
        // The exception may arrive wrapped in others, so any type is accepted and the innermost
        // one is checked.
        var exception = Assert.ThrowsAny<Exception>(() => Read("bank").Compile(cache));
        Assert.Equal(message, Assert.IsType<ContentException>(exception.GetBaseException()).Message);
    }

    [Fact]
    public void SoundsInheritMissingValues()
    {
        // Some editors write tabs.
        Write("bank", "* bus=Effects/Loops vol=.5\nHum\tloop=1\n\tsine\t440\nHigher like=Hum pitch=12 vol=1\nEnd bus=Effects\n  sine 440");
        // The line with * sets defaults for the sounds after it. Hum gets its volume and bus from
        // there, and End replaces only the bus.
        var events = Read("bank").Events;
        Assert.Equal((0.5f, 14f, Engine.Sound.SoundLoop.Forever), (events["Hum"].Volume, events["Hum"].Far, events["Hum"].Loop));
        // Higher plays Hum's recording instead of having its own, at a pitch of 12 semitones,
        // which is a factor of 2.
        Assert.Equal((1f, 2f, "Hum.qoa"), (events["Higher"].Volume, events["Higher"].Pitch, Assert.Single(events["Higher"].Samples)));
        // Three events give two recordings: Hum with the -24 of Effects/Loops and End with the -18
        // of Effects.
        Assert.Equal([-24, -18], Read("bank").Recordings.Select(static recording => recording.Loudness));
    }

    [Fact]
    public void RunsHaveOneSampleForEachNote()
    {
        // A default of takes=3 gives way to the two notes of the run, while takes= on the same
        // line as run= is an error.
        Write("bank", "* takes=3\nShot run=C5,D5\n  sine x1");
        Assert.Equal(2, Read("bank").Events["Shot"].Samples.Count);
    }

    [Fact]
    public void SoundsLikeAnotherPlayTheSameSoundsInEachState()
    {
        // Rifle takes over both states of Gun. Bow replaces only state 4 and keeps Hit for state
        // 3, which gives Hit twice.
        Write("bank", "Shot\n  sine 440\nHit\n  sine 440\nGun state=Weapon 3=Hit 4=Shot\nRifle like=Gun\nBow like=Gun 4=Hit");
        var events = Read("bank").Events;
        Assert.Equal(events["Gun"].States, events["Rifle"].States);
        Assert.Equal(["Hit", "Hit"], events["Bow"].States.Values);
    }

    /// <summary>Compiled sounds are cached.</summary>
    [Theory]
    [InlineData("* room=.8", "Effects")]
    [InlineData("", "Effects room=.8")]
    public void ChangedDefaultsChangeTheSound(string defaults, string bus)
    {
        // Both compilations share this cache. If its key left out the room set by the defaults or
        // the bus, the second call would return the bytes of the first.
        using var cache = new BuildCache(Path.Combine(_root.FullName, "kept"));
        Assert.NotEqual(Compile("", "Effects"), Compile(defaults, bus));

        byte[] Compile(string defaults, string bus)
        {
            Write("buses", bus);
            Write("bank", $"{defaults}\nShot bus=Effects\n  sine 440 d=.1");
            return Read("bank").Recordings[0].Make(cache, new SoundFolder(_root.FullName));
        }
    }

    /// <summary>Words share the time of their bar, "-" holds a note, and numbers refer to the chord.</summary>
    [Fact]
    public void NotesAreReadWithTheirPitchAndTime()
    {
        // At 60 beats per minute a bar of four beats lasts 4 seconds. In the first bar, 1 starts
        // at 0 and is held to 2, 4 starts at 2, and the dot is a rest. R and V share the second
        // bar and start at 4 and 6.
        var blocks = SoundLine.ReadBlocks(
            "S bpm=60 form=Ab\npart A\n  chords | C | G7/B |\n  xylo a from=C4 | 1 - 4 . | R V |\npart b like=A\n  +xylo b | x |",
            "s");
        var notes = new Song(blocks[0].Head, blocks.Skip(1)).Notes;
        // On C, 1 is C4 (60) and 4 passes the three chord tones to the next C (72). On G7/B, R is
        // the bass B (71) and V is D (62), the fifth of G.
        Assert.Equal([60, 72, 71, 62], notes.Take(4).Select(static note => note.Key));
        Assert.Equal([0, 2, 4, 6], notes.Take(4).Select(static note => (int)Math.Round(note.Start)));
        Assert.Equal(2, notes[0].Length, 0.1);
        // The second part adds the tense layer to the first, a drum in each bar.
        Assert.Equal([8, 12], notes.Where(static note => note.IsTense).Select(static note => (int)Math.Round(note.Start)));
        // Part A has four notes, part b repeats them and adds two tense ones: 4 + 4 + 2.
        Assert.Equal(10, notes.Count);
    }

    public void Dispose() => _root.Delete(true);

    private BankText Read(string name) => BankText.Read(new SoundFolder(_root.FullName), name);

    /// <summary>
    /// SoundFolder gets the root, but the texts belong in its "sounds" subfolder. An existing file
    /// is overwritten, which lets a test replace the defaults.
    /// </summary>
    private void Write(string name, string text)
    {
        Directory.CreateDirectory(Path.Combine(_root.FullName, "sounds"));
        File.WriteAllText(Path.Combine(_root.FullName, "sounds", $"{name}.txt"), text);
    }
}
