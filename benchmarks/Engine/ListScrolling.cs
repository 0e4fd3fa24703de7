/*
 * Builds a list of 500 rows from a view described as text, and prints the processor time and the
 * allocated bytes of a scrolling frame. Then it compares the layout after a change in one row with
 * that of the whole list. Measure steps the host through whole frames, while Time calls the layout
 * directly, without any frames.
 */
using System.Diagnostics;
using Engine.Hosting;
using Engine.Ui;
using Engine.Views;

namespace Benchmarks.Engine;

/// <summary>
/// Measures the scrolling of a list with 500 rows, which the CPU draws if there is no graphics card, and its layout after one row has changed.
/// Needs a screen: xvfb-run makes one. "taskset -c 0" limits it to one core.
/// </summary>
internal static class ListScrolling
{
    private const int Rows = 500;
    /// <summary>
    /// Measure runs twice as many and counts only the second half.
    /// </summary>
    private const int Frames = 300;

    /// <summary>
    /// The code looks up "List", "Row" and "Name" by these names, so they have to change together.
    /// </summary>
    private const string Text = """
        template Row
          + HorizontalLayout Padding=20,10 Spacing=20
          panel Face prefer=90,90 Radius=20 Color=#4F74C8
          text Name flex=1,0 FontSize=40 Alignment=0,0.5 Text="Somebody"
          text Score prefer=200,90 FontSize=40 Alignment=1,0.5 Text="1234"
        view List
          panel Back fill=0 Color=#22325C
          scroll View fill=40
            column Rows Spacing=8 FitsHeight=true
        """;

    public static void Run()
    {
        var library = new ViewLibrary();
        library.Add("list.view", Text);
        using var host = new GameHost(new HostOptions { Window = WindowKind.Hidden });
        var canvas = Canvas.Create("Canvas");
        var view = library.Instantiate("List", canvas.Transform);
        // The view isn't active until all rows are in it, so inactive objects have to be included
        // here. The search for the scroll view below doesn't include them and must come after the
        // activation.
        var content = view.GetComponentInChildren<VerticalLayout>(includeInactive: true)!;
        for (var i = 0; i < Rows; i++)
            library.Instantiate("Row", content.Transform).SetActive(true);
        view.SetActive(true);
        var scroll = view.GetComponentInChildren<ScrollView>()!;
        // A row in the middle, at index 250, so that there are rows on both sides of the one that
        // grows.
        var changed = content.Transform.Children[Rows / 2].Find("Name")!.SceneObject.GetComponent<Label>()!;

        var moving = Measure(host, frame => scroll.VerticalNormalizedPosition = frame % 100 / 100f, out var bytes);
        Console.WriteLine(
            $"{Rows} rows, {content.RectTransform.Size.Y:0} units high: {moving:0.0} ms of processor time for a frame that scrolls, {bytes} bytes");
        // The size alternates between 40 and 80, because setting the same value again would leave
        // nothing to lay out.
        var one = Time(() =>
        {
            changed.FontSize = changed.FontSize == 40f ? 80f : 40f;
            LayoutGroup.SettleAll();
        });
        // The comparison: a ratio of 0.05 would mean that one changed row costs a twentieth of the
        // whole layout. Times are in milliseconds, hence the factor of 1000 for µs.
        var all = Time(() => LayoutGroup.Rebuild(content.RectTransform));
        Console.WriteLine($"layout after one row has grown: {one * 1000:0} µs, layout of the whole list: {all * 1000:0} µs ({one / all:0.00})");
    }

    /// <summary>Returns the CPU time, which isn't affected by other programs.</summary>
    private static double Measure(GameHost host, Action<int> change, out long bytes)
    {
        var (start, allocated) = (TimeSpan.Zero, 0L);
        for (var frame = 0; frame < Frames * 2; frame++)
        {
            // The counters start only after 300 frames, which leaves the JIT compiler and
            // first-time work out of the result.
            if (frame == Frames)
                (start, allocated) = (Environment.CpuUsage.TotalTime, GC.GetAllocatedBytesForCurrentThread());
            change(frame);
            host.Step(0.016f);
        }
        // Counts only what this thread allocates, while the processor time covers all threads of
        // the process.
        bytes = (GC.GetAllocatedBytesForCurrentThread() - allocated) / Frames;
        return (Environment.CpuUsage.TotalTime - start).TotalMilliseconds / Frames;
    }

    /// <summary>
    /// Returns the median in milliseconds, which a few calls slowed down by the garbage collector
    /// or the JIT compiler hardly change.
    /// </summary>
    private static double Time(Action action, int count = 200)
    {
        var times = new double[count];
        for (var i = 0; i < count; i++)
        {
            var start = Stopwatch.GetTimestamp();
            action();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
        return times[count / 2];
    }
}
