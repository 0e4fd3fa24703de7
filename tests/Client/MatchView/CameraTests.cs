/*
 * Checks how the match camera follows the controlled player, zooms, shakes and answers questions
 * about parts of the window. The constructor gives each test a new camera that is already bound to
 * a player's view; the camera becomes ready only once the match runs. Run advances the whole
 * match, while Host.Step advances by an exact time where a test measures movement. Following moves
 * the camera's root and shaking moves the inner Camera below it, so the two are read from
 * different transforms.
 */
using System.Numerics;
using Client.Hud.World;
using Engine;
using Engine.Graphics;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using KrobleView;
using KrobleView.MatchView;

namespace Client.Tests.MatchView;

public sealed class CameraTests : MatchViewTests
{
    private readonly GameCamera _camera;

    public CameraTests()
    {
        _camera = Container.GetSingleton<ViewManager>().CreateView<GameCamera>(Vector2.Zero);
        _camera.PlayerView = Container.Create<PlayerView>(view => view.Model = Room.Room.Match!.ControlledPlayer);
    }

    /// <summary>The loading screen stays until the camera is ready.</summary>
    [Fact]
    public void CameraStartsAtTheCurrentPlayerAndFollowsSmoothly()
    {
        Assert.False(_camera.IsCameraReady);
        Run(5);
        Assert.True(_camera.IsCameraReady);
        Run(20);
        var player = _camera.PlayerView!.Transform;
        Assert.Equal(0f, Vector2.Distance(player.Position2d(), _camera.Transform.Position2d()), 2);

        // The view is disabled so that it does not move its transform back to the model's position
        // while the camera catches up.
        player.SceneObject.GetComponent<PlayerView>()!.Enabled = false;
        player.Position += new Vector3(4f, 0f, 0f);
        Host.Step(0.02f);
        // One step closes only 0.3 to 0.5 of the 4 units; the 150 steps after it, 3 seconds in
        // all, close the rest.
        Assert.InRange(player.Position.X - _camera.Transform.Position.X, 3.5f, 3.7f);
        for (var i = 0; i < 150; i++)
            Host.Step(0.02f);
        Assert.Equal(0f, Vector2.Distance(player.Position2d(), _camera.Transform.Position2d()), 2);
    }

    /// <summary>Characters with a long range have to see farther.</summary>
    [Theory]
    [InlineData(0f, 3.3f)]
    [InlineData(0.5f, 3.8f)]
    public void CameraZoomsOutAsTheCharacterRequires(float more, float size)
    {
        // The definition is changed in place, so its old value is put back before the assertion,
        // which could otherwise leave it changed on failure. The value is added to the normal
        // size: 3.3 + 0.5 = 3.8.
        var character = _camera.PlayerView!.Model!.Profile!.CharacterDef;
        var before = character.CameraZoomOutSize;
        character.CameraZoomOutSize = more;
        Run(60);
        character.CameraZoomOutSize = before;
        Assert.Equal(GameCamera.FitSize(size, _camera.Camera.Aspect), _camera.Camera.OrthographicSize, 0.01f);
    }

    /// <summary>A name ends 1.85 units above the feet, which are in the middle. The clock and the goal cover one unit at the upper edge.</summary>
    [Fact]
    public void CurrentPlayersNameIsBelowTheClockOnTheWidestScreens() =>
        Assert.InRange(GameCamera.FitSize(GameCamera.CameraSize, 32f / 9f), 2.85f, GameCamera.CameraSize);

    /// <summary>The marks are many times larger than their objects.</summary>
    [Fact]
    public void CameraDoesNotShowMinimapMarks()
    {
        Assert.True(IsSeen(_camera.PlayerView!.SceneObject));
        Assert.False(IsSeen(CollectorInformerMinimapWidget.Create<CollectorInformerMinimapWidget>(_camera.Transform).SceneObject));

        // The mask has one bit per layer. With the mask 101 in binary, layer 2 is shifted down to
        // 1 and seen, whereas layer 1 gives 0.
        bool IsSeen(SceneObject sceneObject) => (_camera.Camera.CullingMask >> sceneObject.Layer & 1) != 0;
    }

    /// <summary>The current player is in the middle of the window, with nobody near.</summary>
    [Theory]
    [InlineData(0.4f, true)]
    [InlineData(0.8f, false)]
    public void CameraFindsPlayersAndNamesInPartsOfTheWindow(float left, bool isCovering)
    {
        // Rectangles are given in fractions of the window, from the lower left. The one from 0.4
        // to 0.6 contains the centre, where the player stands, and the one from 0.8 does not; the
        // name is found higher up, between 0.7 and 0.8.
        Run(25);
        Assert.Equal(isCovering, _camera.IsAnybodyIn(new Rect(left, 0.4f, 0.2f, 0.2f)));
        Assert.False(_camera.IsAnybodyIn(new Rect(left, 0.8f, 0.2f, 0.2f)));
        Assert.Equal(isCovering, _camera.IsOwnNameIn(new Rect(left, 0.7f, 0.2f, 0.1f)));
        Assert.False(_camera.IsOwnNameIn(new Rect(left, 0.4f, 0.2f, 0.2f)));
    }

    [Theory]
    [InlineData(WeaponSkinDef.CameraShakeType.None, 0f, 0f)]
    [InlineData(WeaponSkinDef.CameraShakeType.Soft, 0f, 0.1f)]
    [InlineData(WeaponSkinDef.CameraShakeType.Hard, 0f, 0.3f)]
    [InlineData(WeaponSkinDef.CameraShakeType.Hard, 8f, 0f)]
    public void CameraShakesForNearbyEventsAndStopsAfterwards(WeaponSkinDef.CameraShakeType kind, float distance, float maxShake)
    {
        Run(5);
        var eventPosition = _camera.Transform.Position2d() + new Vector2(distance, 0f);
        // Three shakes at once may add up, but only to 0.3: soft ones reach at most 3 * 0.1, and
        // hard ones are limited although 3 * 0.3 would be 0.9.
        for (var i = 0; i < 3; i++)
            _camera.Shake(kind, eventPosition);
        var widest = 0f;
        for (var i = 0; i < 20; i++)
        {
            Host.Step(0.01f);
            widest = Math.Max(widest, _camera.Camera.Transform.LocalPosition.Length());
        }
        // After 0.21 seconds the camera must be back at exactly zero, as a remaining offset would
        // stay visible.
        Host.Step(0.01f);
        Assert.Equal(maxShake > 0f, widest > 0f);
        Assert.InRange(widest, 0f, Math.Min(0.3f, maxShake * 3f));
        Assert.Equal(Vector3.Zero, _camera.Camera.Transform.LocalPosition);
    }
}
