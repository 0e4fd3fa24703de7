using Engine;

namespace ContentBuilder.Tests;

/// <summary>Tests that use the scene of the process don't run in parallel.</summary>
[CollectionDefinition(nameof(SceneManager), DisableParallelization = true)]
public sealed class OneScene;
