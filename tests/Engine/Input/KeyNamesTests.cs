using Engine.Input;

namespace Engine.Tests.Input;

public class KeyNamesTests
{
    [Theory]
    [InlineData("Marche avec W, A, S et D", "Marche avec Z, Q, S et D")]
    [InlineData("Maintiens le bouton droit ou Q, vise", "Maintiens le bouton droit ou A, vise")]
    [InlineData("W、A、S、Dで歩こう", "Z、Q、S、Dで歩こう")]
    public void ATextNamesWhatIsPrintedOnTheKeys(string text, string expected)
    {
        var french = new Dictionary<char, char> { ['W'] = 'Z', ['A'] = 'Q', ['Q'] = 'A', ['S'] = 'S', ['D'] = 'D' };
        Assert.Equal(expected, KeyNames.Translate(text, french));
    }

    [Theory]
    [InlineData(Key.Escape, "Esc")]
    [InlineData(Key.Digit3, "3")]
    [InlineData(Key.Space, "Space")]
    public void OtherKeysHaveTheirNames(Key key, string expected) => Assert.Equal(expected, KeyNames.Of(key));
}
