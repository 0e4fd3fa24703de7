/*
 * Checks how types are named in four formats, how inheritance is tested with open generics, and
 * which entity types discovery returns. Each naming row gives one type with its readable, short,
 * full and flat name, so a row shows how the formats differ.
 */
using Game.Common.Entities;
using Game.Common.Entities.Collections;
using Sample;

namespace Entities.Tests.Types;

public class TypeNameTests
{
    [Theory]
    [InlineData(typeof(Player), "Player", "Player", "Sample.Player", "Player")]
    [InlineData(typeof(Dictionary<string, List<Player>>), "Dictionary<String,List<Player>>", "Dictionary<String, List<Player>>",
        "System.Collections.Generic.Dictionary<System.String, System.Collections.Generic.List<Sample.Player>>", "DictionaryStringListPlayer")]
    [InlineData(typeof(Dictionary<,>), "Dictionary<TKey,TValue>", "Dictionary<,>", "System.Collections.Generic.Dictionary<,>", "Dictionary")]
    [InlineData(typeof(Environment.SpecialFolder), "SpecialFolder", "SpecialFolder", "System.Environment.SpecialFolder", "SpecialFolder")]
    public void TypeNamesAreReadable(Type type, string readable, string shortName, string fullName, string flat)
    {
        // Open generics tell the formats apart: Dictionary<,> is readable with its parameter
        // names, short and full with only the comma, and flat without either.
        Assert.Equal(readable, type.GetReadableName());
        Assert.Equal(shortName, TypeNameFormatter.GetTypeShortName(type));
        Assert.Equal(fullName, TypeNameFormatter.GetTypeFullName(type));
        Assert.Equal(flat, TypeNameFormatter.GetShortFlatTypeName(type));
    }

    [Theory]
    [InlineData(typeof(Player), typeof(IActor), true)]
    [InlineData(typeof(IActor), typeof(Player), false)]
    [InlineData(typeof(List<int>), typeof(List<>), true)]
    [InlineData(typeof(List<int>), typeof(IReadOnlyList<>), true)]
    [InlineData(typeof(List<int>), typeof(List<string>), false)]
    public void OpenGenericBaseMatchesItsConstructedTypes(Type type, Type baseType, bool expected) =>
        Assert.Equal(expected, type.IsDerivedFrom(baseType));

    [Fact]
    public void DiscoveryFindsConcreteEntitiesOfAllProjects()
    {
        var types = typeof(IEntity).GetAllDerivedFrom();

        Assert.Contains(typeof(Player), types);
        // An open generic class counts as concrete, unlike the abstract Actor.
        Assert.Contains(typeof(MList<>), types);
        Assert.Contains(typeof(Crate), types);
        Assert.DoesNotContain(typeof(Actor), types);
        // A second search returns the same instance, so a caller that changed it would affect the
        // others.
        Assert.Same(types, typeof(IEntity).GetAllDerivedFrom());
    }
}
