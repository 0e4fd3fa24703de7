/*
 * Runs a CountingNumber beside a Label in a windowless GameHost and reads the label's text to see
 * how a changed number is shown. Setting the number updates the text at once, and the steps of the
 * host then carry the count on.
 */
using Engine.Hosting;
using Engine.Ui;
using Screens.Widgets;

namespace Screens.Tests.Widgets;

public class CountingNumberTests
{
    [Fact]
    public void OnlyGrowingNumbersAreAnimated()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var label = Canvas.Create("Sums").SceneObject.AddChild("Sum").AddComponent<Label>();
        var sum = label.SceneObject.AddComponent<CountingNumber>();
        Assert.Equal("1,000", Set("1,000"));
        Assert.Equal("1,000", Set("2,000"));
        var seen = Enumerable.Range(0, 20).Select(_ =>
        {
            host.Step(0.05f);
            return int.Parse(label.Text!.Replace(",", "", StringComparison.Ordinal), System.Globalization.CultureInfo.InvariantCulture);
        }).ToArray();
        Assert.Equal(seen.Order(), seen);
        // Five steps of 0.05 seconds make 0.25 seconds, when the count must be under way. The 20th
        // step, at one second, must show the end.
        Assert.InRange(seen[4], 1001, 1999);
        Assert.Equal(2000, seen[^1]);
        Assert.Equal(1f, label.Transform.LocalScale.X);
        Assert.Equal("5", Set("5"));
        Assert.Equal("soon", Set("soon"));

        string? Set(string number)
        {
            sum.Number = number;
            return label.Text;
        }
    }

    [Theory]
    [InlineData("8", "7.5 s", "8.0 s")]
    [InlineData("8,5", "7,5 s", "8,5 s")]
    public void NewScreenCountsFromThePreviousNumber(string before, string number, string first)
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var label = Canvas.Create("Upgrade").SceneObject.AddChild("Gain").AddComponent<Label>();
        var gain = label.SceneObject.AddComponent<CountingNumber>();
        gain.CountsDown = true;
        // Set ahead of Number, because the first text is checked without a step. That text takes
        // its decimals and unit from the new number, so 8 appears as "8.0 s" before "7.5 s".
        gain.Before = before;
        gain.Number = number;
        Assert.Equal(first, label.Text);
        for (var i = 0; i < 20; i++)
            host.Step(0.05f);
        Assert.Equal(number, label.Text);
    }
}
