using Engine.Hosting;
using Engine.Storage;

namespace Engine.Tests.Hosting;

public sealed class KnownMethodsTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory();

    public KnownMethodsTests() => UserFolder.Path = _folder.FullName;

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void WhatAPartHasCalledIsRememberedWhenTheNextOneBegins()
    {
        Assert.SkipWhen(Environment.ProcessorCount == 1, "The runtime compiles ahead only where there is another core.");
        KnownMethods.Prepare("lobby");
        KnownMethods.Prepare("match");
        Assert.NotEmpty(File.ReadAllBytes(Path.Combine(_folder.FullName, "compiled", "lobby")));
    }
}
