using Client.Hud;
using Core.Reactive;
using Core.Rx;

namespace Client.Tests.Hud;

public sealed partial class FollowTests
{
    [Fact]
    public void FollowReportsTheCurrentValueAndChangesUntilDisposal()
    {
        RxExtensions.Initialize(new RxFacade());
        var (place, owner, heard) = (new Place { X = 1 }, RxExtensions.CreateCompositeDisposable(), new List<string>());
        owner.Follow(place, place => place.X, x => heard.Add($"{x}"));
        owner.Follow(place, place => place.X, place => place.Y, (x, y) => heard.Add($"{x} {y}"));
        owner.Follow(place, place => place.X, place => place.Y, place => place.Z, (x, y, z) => heard.Add($"{x} {y} {z}"));
        Assert.Equal(["1", "1 0", "1 0 0"], heard);

        heard.Clear();
        place.X = 2;
        place.Y = 3;
        place.Z = 4;
        Assert.Equal(["2", "2 0", "2 0 0", "2 3", "2 3 0", "2 3 4"], heard);

        owner.Dispose();
        place.X = place.Y = place.Z = 5;
        Assert.Equal(6, heard.Count);
    }

    private sealed partial class Place : ReactiveObject<Place>
    {
        [Observable] public partial int X { get; set; }

        [Observable] public partial int Y { get; set; }

        [Observable] public partial int Z { get; set; }
    }
}
