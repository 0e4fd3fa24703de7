using System.Globalization;
using Core.Client.Vellum.SoundSystem;
using Core.Rx;
using Engine.Hosting;
using Engine.Input;
using Screens.Resources;

namespace Visual.Matches;

/// <summary>Records the sound of a whole match as a file, and measures it.</summary>
internal static class MatchMix
{
    public const string Usage = "Mix MODE FILE.wav [CHARACTER]";

    private const int FramesInStep = 6;
    private const float SecondsAfter = 8f;

    /// <param name="mode">The number of the game mode.</param>
    /// <param name="file">The file to write.</param>
    /// <param name="character">The character of the own player, who takes part in the match.</param>
    /// <returns>The measurements as text.</returns>
    public static IEnumerable<string> Write(string mode, string file, string character)
    {
        using var matches = new StagedMatches(WindowKind.None);
        LoadSounds(matches);
        matches.Begin(long.Parse(mode, CultureInfo.InvariantCulture), character: character);
        using var mix = new SoundMix();
        var player = new KeyPlayer(matches);
        for (var frame = 0; !matches.Match!.IsOver; frame++)
        {
            if (frame % FramesInStep == 0)
                player.Step(mix.Time);
            matches.Step(StagedMatches.FrameTime);
        }
        InputDevices.ReleaseAll();
        matches.Run(SecondsAfter);
        return mix.Write(file);
    }

    private static void LoadSounds(StagedMatches matches)
    {
        var (sounds, isReady) = (matches.Client.Get<ISoundManager>(), false);
        var notifier = matches.Client.Get<IResourceManager>().GetNotifier(RxExtensions.CreateCompositeDisposable()).OnSuccess(() => isReady = true);
        sounds.Mapper.InitializeAsync(() => sounds.Loader.LoadSounds(["core_system_sounds_master", "core_common_sounds_menu"], notifier));
        for (; !isReady; Thread.Sleep(1))
            matches.Step(StagedMatches.FrameTime);
    }
}
