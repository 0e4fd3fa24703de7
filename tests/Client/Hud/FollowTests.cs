/*
 * Checks that the Follow overloads for one, two and three observed properties call back once when
 * they are set up, again after each change of a property they watch, and no more once their owner
 * is disposed.
 */
using Core.Reactive;
using Core.Rx;

namespace Client.Tests.Hud;

public sealed partial class FollowTests
{
    [Fact]
    public void FollowReportsTheCurrentValueAndChangesUntilDisposal()
    {
        RxExtensions.Initialize(new RxFacade());
        var point = new Place { X = 1 };
        var owner = RxExtensions.CreateCompositeDisposable();
        var callbacks = new List<string>();
        owner.Follow(point, point => point.X, x => callbacks.Add($"{x}"));
        owner.Follow(point, point => point.X, point => point.Y, (x, y) => callbacks.Add($"{x} {y}"));
        owner.Follow(point, point => point.X, point => point.Y, point => point.Z, (x, y, z) => callbacks.Add($"{x} {y} {z}"));
        Assert.Equal(["1", "1 0", "1 0 0"], callbacks);

        callbacks.Clear();
        point.X = 2;
        point.Y = 3;
        point.Z = 4;
        // X reaches the three followers in the order of their registration, Y only the second and
        // third, and Z only the third, which makes 3 + 2 + 1 = 6 callbacks.
        Assert.Equal(["2", "2 0", "2 0 0", "2 3", "2 3 0", "2 3 4"], callbacks);

        owner.Dispose();
        point.X = point.Y = point.Z = 5;
        Assert.Equal(6, callbacks.Count);
    }

    private sealed partial class Place : ReactiveObject<Place>
    {
        [Observable] public partial int X { get; set; }

        [Observable] public partial int Y { get; set; }

        [Observable] public partial int Z { get; set; }
    }
}
