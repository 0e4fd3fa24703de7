/*
 * Checks the reflection helpers against a small family of types declared here: readable names and
 * signatures, property lookup, searches for classes, and a factory that creates a class from the
 * code in its attribute. The expected lists name these types exactly, so adding a subclass of
 * Shape or another use of CodeAttribute changes the results.
 */
using System.Reflection;
using Core.Reflection;

namespace Core.Tests.Reflection;

public class ExtensionsReflectionTests
{
    public interface IBase
    {
        int Inherited { get; }
    }

    public interface IDerived : IBase
    {
        int Own { get; }
    }

    /// <summary>
    /// Only some types get a short name: int[] does, while bool keeps its namespace and int?
    /// becomes "Int32?". Nested types are joined by a dot, where reflection itself writes a plus.
    /// </summary>
    [Theory]
    [InlineData(typeof(int?), "Int32?")]
    [InlineData(typeof(int[]), "int[]")]
    [InlineData(typeof(Dictionary<string, List<object>>), "Dictionary<string, List<object>>")]
    [InlineData(typeof(bool), "System.Boolean")]
    [InlineData(typeof(Shape.Corner), "Core.Tests.Reflection.ExtensionsReflectionTests.Shape.Corner")]
    public void TypeNamesAreReadable(Type type, string expected) => Assert.Equal(expected, type.TypeName());

    /// <summary>
    /// The call form keeps ref and out, which a caller must write, and drops modifiers, types,
    /// "this", "params" and constraints.
    /// </summary>
    [Theory]
    [InlineData(nameof(Sample.Swap), true, "Swap(out x, ref y)")]
    [InlineData(nameof(Sample.Swap), false, "public static void Swap(out int x, ref string y)")]
    [InlineData(
        nameof(Sample.Sum), false,
        "internal static int Sum<T>(this T first, params int[] others) where T : Core.Tests.Reflection.ExtensionsReflectionTests.IBase")]
    [InlineData(nameof(Sample.Sum), true, "Sum<T>(first, others)")]
    public void SignaturesAreFormattedAsDeclarationOrCall(string method, bool isCall, string expected) =>
        Assert.Equal(expected, typeof(Sample).GetMethod(method, BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static)!.GetSignature(isCall));

    [Fact]
    public void InterfacePropertiesIncludeInheritedOnes()
    {
        // Reflection on an interface doesn't return the members of its base interfaces, so these
        // have to be collected as well; they come first.
        Assert.Equal([nameof(IBase.Inherited), nameof(IDerived.Own)], typeof(IDerived).GetPublicProperties().Select(static property => property.Name));
        Assert.Equal(typeof(IBase), typeof(IDerived).GetPublicProperty(nameof(IBase.Inherited))!.DeclaringType);
        Assert.Null(typeof(IDerived).GetPublicProperty("Missing"));
    }

    /// <summary>
    /// Square has two properties named Size, its own int and the object one from Shape; the one of
    /// the derived class wins.
    /// </summary>
    [Fact]
    public void HidingPropertyIsPreferredToTheHiddenOne() =>
        Assert.Equal(typeof(int), typeof(Square).GetPublicProperty(nameof(Shape.Size))!.PropertyType);

    [Fact]
    public void ClassesAreFoundByBaseTypeAndByAttribute()
    {
        // Without the flags, Shape itself and the abstract Rounded are left out. Corner is missing
        // from both lists because it is only nested in Shape, not derived from it.
        Assert.Equal([typeof(Circle), typeof(Square)], Family(false, false));
        Assert.Equal([typeof(Shape), typeof(Circle), typeof(Rounded), typeof(Square)], Family(true, true));

        // Square carries the attribute twice but is listed once.
        Assert.Equal([typeof(Square)], AppDomain.CurrentDomain.GetTypesMarkedWithAttributeWithBaseAssemblyFilter<CodeAttribute>());

        static IEnumerable<Type> Family(bool includeBaseType, bool includeAbstract) =>
            AppDomain.CurrentDomain.GetTypesDerivingFromWithBaseAssemblyFilter(typeof(Shape), includeBaseType, includeAbstract);
    }

    [Fact]
    public void FactoryCreatesTheClassWithTheCode()
    {
        var shapes = new BaseElementFactory<string, CodeAttribute, Shape>(typeof(Shape).Assembly);
        Assert.IsType<Square>(shapes.GetFactoryElement("square"));
        Assert.IsType<Square>(shapes.GetFactoryElement("box"));
        // An unknown code gives null before the arguments matter.
        Assert.Null(shapes.GetFactoryElement("star", "an argument that no class takes"));
        // The arguments go to the constructor, and Square has none that takes an int.
        Assert.Throws<MissingMethodException>(() => shapes.GetFactoryElement("box", 1));
    }

    [Fact]
    public void ClassesWithTheSameKeyThrowOnEveryAccess()
    {
        // The constant key makes the two attributes of Square collide.
        var cache = new AssemblyClassesCache<int, CodeAttribute>(static (_, _) => 0);
        Assert.Throws<ArgumentException>(() => cache[typeof(Shape).Assembly]);
        // A second access must fail as well, rather than return a partly filled result left from
        // the first.
        Assert.Throws<ArgumentException>(() => cache[typeof(Shape).Assembly]);
    }

    public abstract class Shape
    {
        public object? Size { get; set; }

        public sealed class Corner;
    }

    public sealed class Circle : Shape;

    public abstract class Rounded : Shape;

    /// <summary>
    /// Two codes on one class let the tests reach it under either name.
    /// </summary>
    [Code("square")]
    [Code("box")]
    public sealed class Square : Shape
    {
        public new int Size { get; set; }
    }

    [AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
    private sealed class CodeAttribute(string code) : Attribute, IFactoryAttribute<string>
    {
        public string Code => code;
    }
}

/// <summary>
/// Declared outside the test class because extension methods aren't allowed in a nested class. The
/// tests read the signatures and don't run the bodies.
/// </summary>
internal static class Sample
{
    public static void Swap(out int x, ref string y) => x = y.Length;

    internal static int Sum<T>(this T first, params int[] others)
        where T : ExtensionsReflectionTests.IBase => first.Inherited + others.Sum();
}
