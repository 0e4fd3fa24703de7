using System.Globalization;
using Engine;
using Engine.Rendering;
using Game.Common.Definitions;
using KrobleView;
using KrobleView.MatchView;
using Raylib_cs;

namespace Visual.Matches;

/// <summary>
/// Takes pictures of a match at an interval, by default every half second, and one of the whole arena at its beginning. Shorter intervals show how
/// an attack hits.
/// </summary>
internal static class MatchPictures
{
    public const string Usage = "Match MODE FOLDER [FROM TO [PLAYER [CHARACTER [EVERY]]]]";

    private const int FramesInStep = 6;

    // In seconds. Messages and sounds follow the end of the match.
    private const float SecondsAfter = 6f;

    /// <param name="mode">The number of the game mode.</param>
    /// <param name="folder">The folder for the pictures, which are named by their time.</param>
    /// <param name="from">The start of the pictures, in seconds after the beginning.</param>
    /// <param name="to">The end of the pictures, in seconds after the beginning.</param>
    /// <param name="player">The player that the camera follows. 0 is the own player, who then takes part in the match.</param>
    /// <param name="character">The character of the own player.</param>
    /// <param name="every">The interval between two pictures, in seconds.</param>
    public static void Take(string mode, string folder, string from, string to, string player, string character, string every)
    {
        var (start, end) = (Read(from), Read(to));
        var followed = (int)Read(player);
        var between = Read(every);
        Directory.CreateDirectory(folder);
        using var matches = new StagedMatches();
        matches.Begin((long)Read(mode), character: character);
        SaveArena(matches, Path.Combine(folder, "arena.png"));
        var keyPlayer = new KeyPlayer(matches);
        var next = start;
        var over = 0f;
        for (var frame = 0; frame * StagedMatches.FrameTime is var time && time < end && over < SecondsAfter; frame++)
        {
            if (frame % FramesInStep == 0 && !matches.Match!.IsOver)
            {
                matches.Watch(followed);
                if (followed == 0)
                    keyPlayer.Step(time);
            }
            matches.Step(StagedMatches.FrameTime);
            if (matches.Match!.IsOver)
                over += StagedMatches.FrameTime;
            if (time < next)
                continue;
            next += between;
            Save(matches, Path.Combine(folder, string.Create(CultureInfo.InvariantCulture, $"{time:000.00}.png")));
        }

        static float Read(string number) => float.Parse(number, CultureInfo.InvariantCulture);
    }

    private static void SaveArena(StagedMatches matches, string path)
    {
        const int PixelsPerUnit = 60;
        matches.Run(0.5f);
        var follower = matches.Own.Core.Domain.All<GameCamera>()[0];
        var ground = BaseDataFacade.Instance.Location.GetLevelDef(follower.RoomIdentity.Id).HugeBackgroundOriginalSize.ToVellum()
            / BaseDataFacade.Instance.CommonSettings!.SpritePixelsPerUnit;
        var camera = new SceneObject("Arena").AddComponent<Camera>();
        camera.CullingMask = follower.Camera.CullingMask;
        camera.OrthographicSize = ground.Y / 2f;
        File.WriteAllBytes(path, camera.RenderToTexture((int)(ground.X * PixelsPerUnit), (int)(ground.Y * PixelsPerUnit)).EncodePng());
        camera.SceneObject.Destroy();
    }

    public static void Save(StagedMatches matches, string path)
    {
        var photo = new SceneObject("Photo").AddComponent<Photo>();
        photo.StartRoutine(photo.Save(path));
        matches.Step(StagedMatches.FrameTime);
    }

    private sealed class Photo : Component
    {
        public IEnumerator<Wait> Save(string path)
        {
            yield return Wait.FrameEnd;
            var image = Raylib.LoadImageFromScreen();
            Raylib.ExportImage(image, path);
            Raylib.UnloadImage(image);
            SceneObject.Destroy();
        }
    }
}
