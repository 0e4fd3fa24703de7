using System.Globalization;
using System.Numerics;
using Engine;
using Engine.Input;
using Engine.Rendering;
using Game.Client.Fight.Actors.Enemies;
using Game.Common.Definitions;
using KrobleView;
using KrobleView.MatchView;
using Raylib_cs;

namespace Visual.Matches;

/// <summary>Goes through a match and takes a picture every half second, and one of the whole arena when it has begun.</summary>
internal static class MatchPictures
{
    public const string Usage = "Match MODE FOLDER [FROM TO [PLAYER [CHARACTER]]]";

    private const float Between = 0.5f;
    private const float ArmLength = 2f;

    private static readonly (Key Key, Vector2 Way)[] Keys =
        [(Key.W, Vector2.UnitY), (Key.S, -Vector2.UnitY), (Key.A, -Vector2.UnitX), (Key.D, Vector2.UnitX)];

    /// <param name="mode">Its number.</param>
    /// <param name="folder">Gets the pictures, named after their time.</param>
    /// <param name="from">Seconds after the beginning.</param>
    /// <param name="to">Seconds after the beginning.</param>
    /// <param name="player">Whom to follow. 0 is the own player, who then walks up to the nearest toy and shoots at it.</param>
    /// <param name="character">Of the own player.</param>
    public static void Take(string mode, string folder, string from = "0", string to = "30", string player = "1", string character = "flurry")
    {
        var (start, end, followed) = (Read(from), Read(to), (int)Read(player));
        Directory.CreateDirectory(folder);
        using var matches = new StagedMatches();
        matches.Begin((long)Read(mode), character: character);
        SaveArena(matches, Path.Combine(folder, "arena.png"));
        for (var time = 0f; time < end && !matches.Match!.IsOver; time += Between)
        {
            matches.Watch(followed);
            if (followed == 0)
                Play(matches);
            matches.Run(Between);
            if (time >= start)
                Save(matches, Path.Combine(folder, string.Create(CultureInfo.InvariantCulture, $"{time:000.0}.png")));
        }

        static float Read(string number) => float.Parse(number, CultureInfo.InvariantCulture);
    }

    private static void Play(StagedMatches matches)
    {
        InputDevices.ReleaseAll();
        var own = matches.Own.Core.Domain.All<PlayerView>()[0].Transform.Position2d();
        var toy = matches.Own.Core.Domain.All<EnemyView>().Where(static view => view is { SceneObject.IsActive: true, Model.IsDead: false })
            .MinBy(view => Vector2.DistanceSquared(view.Transform.Position2d(), own));
        if (toy is null)
            return;
        var way = toy.Transform.Position2d() - own;
        InputDevices.MoveMouse(matches.Own.Core.Domain.All<GameCamera>()[0].Camera.WorldToScreen(own + way));
        InputDevices.Press(Key.MouseLeft);
        foreach (var (key, direction) in Keys)
        {
            if (Vector2.Dot(way, direction) > ArmLength)
                InputDevices.Press(key);
        }
    }

    private static void SaveArena(StagedMatches matches, string path)
    {
        const int PixelsPerUnit = 60;
        matches.Run(Between);
        var follower = matches.Own.Core.Domain.All<GameCamera>()[0];
        var ground = BaseDataFacade.Instance.Location.GetLevelDef(follower.RoomIdentity.Id).HugeBackgroundOriginalSize.ToVellum()
            / BaseDataFacade.Instance.CommonSettings!.SpritePixelsPerUnit;
        var camera = new SceneObject("Arena").AddComponent<Camera>();
        camera.CullingMask = follower.Camera.CullingMask;
        camera.OrthographicSize = ground.Y / 2f;
        File.WriteAllBytes(path, camera.RenderToTexture((int)(ground.X * PixelsPerUnit), (int)(ground.Y * PixelsPerUnit)).EncodePng());
        camera.SceneObject.Destroy();
    }

    private static void Save(StagedMatches matches, string path)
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
