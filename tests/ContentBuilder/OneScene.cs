using Engine;

namespace ContentBuilder.Tests;

/// <summary>Tests that need the one scene of the process run when nobody else does.</summary>
[CollectionDefinition(nameof(SceneManager), DisableParallelization = true)]
public sealed class OneScene;
