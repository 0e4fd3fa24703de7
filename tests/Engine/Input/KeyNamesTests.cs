/*
 * Checks the fixed names of keys whose label doesn't come from a letter, such as Escape.
 */
using Engine.Input;

namespace Engine.Tests.Input;

public class KeyNamesTests
{
    [Theory]
    [InlineData(Key.Escape, "Esc")]
    [InlineData(Key.Digit3, "3")]
    [InlineData(Key.Space, "Space")]
    public void KeysWithoutLettersHaveFixedNames(Key key, string expected) => Assert.Equal(expected, KeyNames.Of(key));
}
