// Scenes, the registry and the event bus are static, so tests can't run in parallel.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
[assembly: AssemblyFixture(typeof(FreshStart))]
