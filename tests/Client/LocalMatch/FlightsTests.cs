/*
 * Checks that a bullet's age grows over consecutive frames, 0.2 at the third with steps of 0.1,
 * and restarts at zero when its origin changes or frames are skipped.
 */
using Client.LocalMatch;
using Game.Common.Base;

namespace Client.Tests.LocalMatch;

public class FlightsTests
{
    [Theory]
    [InlineData(3, 1f, 0.2f)]
    [InlineData(3, 2f, 0f)]
    [InlineData(9, 1f, 0f)]
    public void A_bullet_that_is_fired_again_is_new(int frame, float from, float age)
    {
        var (flights, bullet) = (new Flights(), new object());
        flights.GetAge(bullet, Vector2.one, 1, 0.1f);
        flights.GetAge(bullet, Vector2.one, 2, 0.1f);
        Assert.Equal(age, flights.GetAge(bullet, new Vector2(from, 1f), frame, 0.1f));
    }
}
