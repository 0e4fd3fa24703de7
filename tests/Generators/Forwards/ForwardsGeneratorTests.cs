/*
 * Checks that a method generated by ForwardsGenerator takes over the Obsolete attribute of the
 * interface method, including the quotes in its message.
 */
using Generators.Forwards;

namespace Generators.Tests.Forwards;

public class ForwardsGeneratorTests
{
    [Fact]
    public void CallsOfAGeneratedMethodWarnIfTheInterfaceMarksItAsObsolete()
    {
        // Both methods are called as extensions of a string. Start must give the warning and Play
        // none, as a second problem would fail Assert.Single.
        var run = new GeneratorRun([new ForwardsGenerator()], ["""
            using System;
            namespace Core.Rx { class ForwardsAttribute : Attribute { public ForwardsAttribute(Type contract, string target) { } } }
            interface IPlayer { [Obsolete("Use \"Play\".")] void Start(string track); void Play(string track); }
            [Core.Rx.Forwards(typeof(IPlayer), nameof(Current))] static partial class Player { static IPlayer Current => null!; }
            class Caller { void Run() { "a".Play(); "b".Start(); } }
            """]);
        Assert.Equal("CS0618: 'Player.Start(string)' is obsolete: 'Use \"Play\".'", Assert.Single(run.Problems));
    }
}
