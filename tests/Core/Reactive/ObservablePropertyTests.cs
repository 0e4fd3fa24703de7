/*
 * Checks when and in what order a property change is reported. The handler added in the
 * constructor, the partial method and the Title setter write to the same Player.Log, so the order
 * of its lines is the order of events.
 */
using System.ComponentModel;
using Game.Common.Base;

namespace Core.Tests.Reactive;

public class ObservablePropertyTests
{
    private readonly Player _player = new();

    /// <summary>
    /// Subscribed before the test body runs, so this line comes ahead of what later handlers add.
    /// </summary>
    public ObservablePropertyTests() =>
        _player.PropertyChanged += (sender, args) => _player.Log.Add($"{args.PropertyName} of {sender!.GetType().Name}");

    [Fact]
    public void ChangeNotifiesOnceAndThenCallsThePartialMethod()
    {
        Assert.Equal(1, _player.Level);
        _player.PropertyChanged += (_, _) => _player.Log.Add($"now {_player.Level}");

        _player.Level = 2;
        _player.Level = 2;

        // "now 2" shows that the value is stored before handlers run, and "1 to 2" that the
        // partial method follows them. The repeated assignment adds nothing.
        Assert.Equal(["Level of Player", "now 2", "1 to 2"], _player.Log);
    }

    [Fact]
    public void ComputedPropertyIsNotifiedByThePropertyItReads()
    {
        _player.Level = 10;
        Assert.Equal(["Level of Player", "1 to 10", "IsGrown of Player"], _player.Log);
    }

    [Fact]
    public void SetFieldNotifiesAndReturnsWhetherTheValueChanged()
    {
        _player.Title = "King";
        _player.Title = "King";
        // SetField notifies before it returns, so the title line precedes "stored: True".
        Assert.Equal(["Title of Player", "stored: True", "stored: False"], _player.Log);
    }

    [Fact]
    public void EqualValuesCauseNoNotification()
    {
        // -0f equals the initial 0f and NaN counts as equal to itself, leaving one notification
        // for three assignments.
        _player.Speed = -0f;
        _player.Speed = float.NaN;
        _player.Speed = float.NaN;
        // The == of Vector2 would call this equal to zero; the notification shows that the exact
        // Equals decides.
        _player.Position = new Vector2(0.000001f, 0f);
        // Built at run time to be a different instance from the literal "aa", so Assert.Same can
        // tell whether the equal value replaced it.
        var name = new string('a', 2);
        _player.Name = name;
        _player.Name = "aa";

        Assert.Equal(["Speed of Player", "Position of Player", "Name of Player"], _player.Log);
        Assert.Same(name, _player.Name);
    }

    [Fact]
    public void ValueIsStoredEvenIfAHandlerThrows()
    {
        PropertyChangedEventHandler failing = (_, _) => throw new InvalidDataException();
        _player.PropertyChanged += failing;
        // An exception ends the invocation of the remaining handlers, so this one must not run.
        _player.PropertyChanged += (_, _) => Assert.Fail("not reached");

        Assert.Throws<InvalidDataException>(() => _player.Level = 5);

        Assert.Equal(5, _player.Level);
    }
}
