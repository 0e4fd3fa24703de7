/*
 * Checks how level data, kept as pairs of name and text, is converted when a value is read as a
 * certain type. A windowless host exists during the test, as the data belongs to a component of a
 * scene object.
 */
using Core.Client.Vellum.LevelEditorComponents;
using Engine;
using Engine.Hosting;

namespace Client.Tests.MatchView;

public sealed class LevelDataTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });

    [Fact]
    public void ValuesAreConvertedToTheRequestedType()
    {
        var data = new SceneObject("Gate").AddComponent<SituationalObjectEditor>();
        data.AddValue("team", 2);
        // A second value for the same name doesn't win: team is still read as 2.
        data.AddValue("team", 3);
        data.AddValue("path", new[] { 4, 5 });
        data.AddValue("name", "");
        // Commas and semicolons both separate numbers, and spaces are ignored.
        data.Data.Add(new DataItem("typed", "1, 2;3"));
        data.Data.Add(new DataItem("spoilt", "1,x"));
        // Unreadable text gives the caller's default for a number, but an empty array for an
        // array. A missing array is null.
        Assert.Equal((2, 2, 7), (data.GetValue<int>("team"), data.GetValue<byte>("team"), data.GetValue("spoilt", 7)));
        Assert.Equal([4, 5], data.GetValue<int[]>("path")!);
        Assert.Equal([1, 2, 3], data.GetValue<int[]>("typed")!);
        Assert.Equal([], data.GetValue<int[]>("spoilt")!);
        Assert.Null(data.GetValue<int[]>("none"));
        // An empty text counts as missing, so the default is returned for it too.
        Assert.Equal(("gate", "gate"), (data.GetValue("name", "gate"), data.GetValue("none", "gate")));
        Assert.Equal("Type System.Single is not supported!", Assert.Throws<InvalidOperationException>(() => data.GetValue<float>("team")).Message);
    }

    public void Dispose() => _host.Dispose();
}
