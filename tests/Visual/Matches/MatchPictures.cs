using System.Globalization;
using System.Numerics;
using Engine;
using Engine.Input;
using Engine.Rendering;
using Game.Common.Definitions;
using Game.Server.Fight.Actors;
using KrobleView;
using KrobleView.MatchView;
using Raylib_cs;

namespace Visual.Matches;

/// <summary>
/// Goes through a match and takes a picture every half second, or as often as it takes to see a blow land, and one of the whole arena when it
/// has begun.
/// </summary>
internal static class MatchPictures
{
    public const string Usage = "Match MODE FOLDER [FROM TO [PLAYER [CHARACTER [EVERY]]]]";

    private const float ArmLength = 2f;

    /// <summary>Seconds of a turn in which the own player uses his weapon, the strong one and his perk, one after the other.</summary>
    private static readonly (float Until, Key? Key)[] Turn = [(2f, Key.MouseLeft), (4f, Key.Q), (4.5f, Key.Space), (6f, null)];

    /// <param name="mode">Its number.</param>
    /// <param name="folder">Gets the pictures, named after their time.</param>
    /// <param name="from">Seconds after the beginning.</param>
    /// <param name="to">Seconds after the beginning.</param>
    /// <param name="player">Whom to follow. 0 is the own player, who then walks up to the nearest toy and uses all he has on it.</param>
    /// <param name="character">Of the own player.</param>
    /// <param name="every">Seconds between two pictures.</param>
    public static void Take(string mode, string folder, string from, string to, string player, string character, string every)
    {
        var (start, end, followed, between) = (Read(from), Read(to), (int)Read(player), Read(every));
        Directory.CreateDirectory(folder);
        using var matches = new StagedMatches();
        matches.Begin((long)Read(mode), character: character);
        SaveArena(matches, Path.Combine(folder, "arena.png"));
        for (var time = 0f; time < end && !matches.Match!.IsOver; time += between)
        {
            matches.Watch(followed);
            if (followed == 0)
                Play(matches, time);
            matches.Run(between);
            if (time >= start)
                Save(matches, Path.Combine(folder, string.Create(CultureInfo.InvariantCulture, $"{time:000.00}.png")));
        }

        static float Read(string number) => float.Parse(number, CultureInfo.InvariantCulture);
    }

    private static void Play(StagedMatches matches, float time)
    {
        InputDevices.ReleaseAll();
        var own = matches.Own.Core.Domain.All<PlayerView>()[0].Transform.Position2d();
        var toy = matches.Own.Core.Domain.All<EnemyView>().Where(static view => view is { SceneObject.IsActive: true, Model.IsDead: false })
            .MinBy(view => Vector2.DistanceSquared(view.Transform.Position2d(), own));
        if (toy is null)
            return;
        var way = toy.Transform.Position2d() - own;
        InputDevices.MoveMouse(matches.Own.Core.Domain.All<GameCamera>()[0].Camera.WorldToScreen(own + way));
        if (matches.Match!.Match.Core.Domain.All<Player>()[0].Profile?.RageModel is { } rage)
            rage.CurrentEnergyCount = rage.MaxEnergyCount;
        if (Turn.First(part => time % Turn[^1].Until < part.Until).Key is { } used)
            InputDevices.Press(used);
        KeyPlayer.Walk(way, ArmLength);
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
