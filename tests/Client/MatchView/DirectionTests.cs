/*
 * Checks that poses and flips resist small changes of direction. Each test feeds one object a
 * sequence of angles, so every row depends on the state left by the rows before it.
 */
using System.Numerics;
using KrobleView.Animations.Implementations;
using KrobleView.Animations.Interfaces;
using static KrobleView.Animations.Interfaces.PlayerDirectionSector;

namespace Client.Tests.MatchView;

public sealed class DirectionTests
{
    [Fact]
    public void PosesDoNotFlickerNearTheirLimits()
    {
        // At 22 degrees the pose stays Side when not aimed, but aiming switches it to UpSide. Once
        // there, 16 keeps it and only 14 returns to Side.
        var pose = new SwitchDirectionWithHysteresis();
        foreach (var (angle, isAimed, expected) in new (float, bool, PlayerDirectionSector)[]
        {
            (22, false, Side), (26, false, UpSide), (16, false, UpSide), (14, false, Side), (22, true, UpSide),
            (180, true, Side), (-90, false, Down), (-68, false, Down), (-60, false, DownSide), (89, false, Up), (66, false, Up), (64, false, UpSide),
        })
        {
            Assert.Equal(expected, pose.Update(At(angle), isAimed));
        }
    }

    [Fact]
    public void FiguresDoNotKeepFlippingWhileTheyWalkUp()
    {
        // After the flip at 93, 87 is not enough to turn back but 80 is; when aimed, -88 is.
        var side = new FlipDirectionWithHysteresis();
        foreach (var (angle, isAimed, isRight) in new (float, bool, bool)[]
        {
            (90, false, true), (93, false, false), (87, false, false), (80, false, true), (-93, true, false), (-88, true, true),
        })
        {
            Assert.Equal(isRight, side.UpdateIsRight(At(angle), isAimed));
        }
    }

    /// <summary>
    /// Angles run counter-clockwise from the right, so 90 points up.
    /// </summary>
    private static Vector2 At(float degrees)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        return new Vector2(cos, sin);
    }
}
