using BenchmarkDotNet.Running;

// dotnet run -c Release --project benchmarks -- --filter '*PropertyChange*'
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
