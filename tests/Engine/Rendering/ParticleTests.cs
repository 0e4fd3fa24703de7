/*
 * Runs particle systems on a stage in steps of a tenth of a second, then checks their state, their
 * particle counts or the picture they give. Settings are assigned before the first step, since the
 * frame loop is what emits and ages the particles.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Running;
using Engine.Tests.Window;

namespace Engine.Tests.Rendering;

public sealed class ParticleTests(WindowFixture window)
{
    [Theory]
    // Steps of a tenth of a second: how many particles live after so many.
    [InlineData(5, 10f, 1f, false, 5)]
    [InlineData(30, 10f, 1f, false, 0)]
    [InlineData(15, 10f, 1f, false, 5)]
    [InlineData(30, 10f, 1f, true, 10)]
    public void RateDurationAndLifetime(int steps, float rate, float duration, bool isLooping, int expected) => window.Run(() =>
    {
        using var stage = new Stage();
        var particles = stage.Add<ParticleSystem>(default);
        // With 10 particles per second that live for one second, a looping system settles at 10.
        // Without looping, emission ends after 1 second, so after 1.5 seconds only the 5 born in
        // the last half second remain.
        particles.Settings = new ParticleSettings { Rate = rate, Duration = duration, IsLooping = isLooping, StartLifetime = 1f };
        Run(steps);
        // One particle more or less is accepted, since births and deaths may fall on the border of
        // a step.
        Assert.InRange(particles.ParticleCount, expected - 1, expected + 1);
    });

    [Fact]
    public void PlayIsRememberedUntilTheObjectIsActive() => window.Run(() =>
    {
        using var stage = new Stage();
        var parent = stage.Add<ParticleSystem>(default);
        var child = stage.Add<ParticleSystem>(default, parent.Transform);
        parent.SceneObject.SetActive(false);
        child.SceneObject.SetActive(false);
        // PlayOnAwake is off, so only the earlier call of Play can have started the burst of 7.
        parent.Settings = new ParticleSettings { PlayOnAwake = false, Rate = 0, Bursts = [new(0, 7)], IsLooping = false };
        child.Settings = parent.Settings;
        parent.Play();
        // Play on the parent reaches the child too, even while both are inactive.
        Assert.True(child.IsPlaying);
        parent.SceneObject.SetActive(true);
        child.SceneObject.SetActive(true);
        Run(1);
        Assert.Equal(7, child.ParticleCount);

        parent.Stop();
        Assert.False(child.IsPlaying);
        // The effect no longer plays, but its 7 particles still live.
        Assert.True(child.IsAlive);
        parent.Restart();
        Run(1);
        // Restart must remove the old particles, or there would be 14.
        Assert.Equal(7, child.ParticleCount);
    });

    [Fact]
    public void EffectsGrowWithTheirObject() => window.Run(() =>
    {
        using var stage = new Stage();
        foreach (var (x, scale) in new[] { (25f, 1f), (75f, 2f) })
        {
            var particles = stage.Add<ParticleSystem>(new Vector2(x, 50));
            particles.Transform.LocalScale = new Vector3(scale, scale, 0);
            particles.Settings = new ParticleSettings
            {
                Rate = 0,
                Bursts = [new(0, 1)],
                Shape = ParticleShape.Point,
                StartSpeed = 0,
                StartSizeX = 20,
                StartSizeY = 10,
                StartColor = new Color(0, 1, 0),
                IsInWorldSpace = scale > 1,
            };
            Run(1);
        }
        var picture = stage.Shoot();
        // The particle covers 20 * 10 = 200 of 5000 square units, which is 0.04. At double scale
        // it covers 800, which is 0.16.
        Assert.InRange(picture.Brightness(new Rect(0, 0, 50, 100)), 0.039f, 0.041f);
        Assert.InRange(picture.Brightness(new Rect(50, 0, 50, 100)), 0.159f, 0.161f);
        // The larger particle is 40 units wide around x = 75 and reaches 95, so its width has
        // grown too.
        picture.Shows(93, 50, new Color32(0, 255, 0));
    });

    private static void Run(int steps)
    {
        for (var i = 0; i < steps; i++)
            FrameLoop.Step(0.1f);
    }
}
