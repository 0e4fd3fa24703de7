namespace Benchmarks;

/// <summary>Compares measured times and memory with their limits. Exceeding a limit isn't a failure, because machines differ.</summary>
internal static class Budget
{
    /// <param name="what">What was measured.</param>
    /// <param name="limit">The largest acceptable value.</param>
    /// <param name="unit">The unit of both values.</param>
    public static void Report(string what, double measured, double limit, string unit) =>
        Console.WriteLine($"{what}: {measured:0.###} {unit}, {measured / limit:P0} of the budget");
}
