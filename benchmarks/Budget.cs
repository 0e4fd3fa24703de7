namespace Benchmarks;

/// <summary>What players and those who work on the game may have to wait for at most. Nothing fails when it is more: machines differ.</summary>
internal static class Budget
{
    /// <param name="what">That was measured.</param>
    /// <param name="measured">How much it was.</param>
    /// <param name="most">How much it may be.</param>
    /// <param name="unit">Of both.</param>
    public static void Tell(string what, double measured, double most, string unit) =>
        Console.WriteLine($"{what}: {measured:0.###} {unit}, {measured / most:P0} of the budget");
}
