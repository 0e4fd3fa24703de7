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
        var remembered = _folder.CreateSubdirectory("compiled").FullName;
        File.WriteAllText(Path.Combine(remembered, "match"), "damaged");
        KnownMethods.Prepare("lobby");
        KnownMethods.Prepare("match");
        Assert.NotEmpty(File.ReadAllBytes(Path.Combine(remembered, "lobby")));
        Assert.False(File.Exists(Path.Combine(remembered, "match")), "What has ended the program once would do so at every start.");
    }
}
