/*
 * Checks the binary format of the definitions file, both by round trips and against exact bytes.
 * Filler creates records and Dump turns them into a comparable form, so the round trips need no
 * handwritten comparison per class. Families of classes with a common base get closer attention:
 * their members are found by reflection, and their bytes are compared with written-out
 * MessagePack.
 */
using System.Reflection;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.BattleEvent;
using Game.Common.Definitions.Models.Level.Activatable;
using Game.Common.Definitions.Models.Level.Activatable.Activator;
using Game.Common.Definitions.Models.Level.Activatable.Logic;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff.Conditions;
using Game.Common.Protocol;
using Protocol.Tests.Messages;

namespace Definitions.Tests.File;

public class FormatTests
{
    private static readonly DefinitionsProtoFormatter Formatter = new();

    [Theory]
    [InlineData(Filler.Content.Full)]
    [InlineData(Filler.Content.Empty)]
    [InlineData(Filler.Content.Nil)]
    internal void DefinitionsSurviveARoundTrip(Filler.Content content)
    {
        // The records of the file are nested more deeply than those of messages.
        var dto = (DefinitionsDto?)Filler.Fill(typeof(DefinitionsDto), content, new Random(1), depth: -10) ?? new DefinitionsDto();

        var file = Formatter.Format(dto);

        // DC announces an array with a 16-bit count, here 0x37 = 55 members. Adding a member to
        // the record changes this header.
        Assert.Equal([0xDC, 0x00, 0x37], file[..3]);
        // The three extra bytes show that the reader stops after the record and ignores what
        // follows.
        Assert.Equal(Filler.Dump(dto), Filler.Dump(Formatter.ReadDefinitions([.. file, 1, 2, 3])));
    }

    [Fact]
    public void AllClassesOfFamiliesSurviveARoundTrip()
    {
        var offer = new SpecialOfferEntry { Conditions = All<UserProfileConditionBase>() };
        var activators = new ActivatorConfigCompound { Configs = [.. All<ActivatorConfigBase>()] };
        // Each logic class gets its own state, and all states carry the compound with every
        // activator, so nested families are covered too.
        var states = Array.ConvertAll(All<LogicConfigBase>(), logic => new ActivatableObjectStateConfig { Activator = activators, Logic = logic });
        var triggers = Array.ConvertAll(All<BattleEventConfigBase>(), battleEvent => new SpawnTrigger { BattleEvent = battleEvent });

        AssertReturns(offer);
        Assert.All(states, AssertReturns);
        Assert.All(triggers, AssertReturns);
        // The counts guard against a reflection search that finds too little and lets the test
        // pass; a new family class has to be added to them.
        Assert.Equal((24, 7, 8), (offer.Conditions.Length, states.Length, triggers.Length));
    }

    [Fact]
    public void FamilyClassesAreWrittenInExtensionBlocks()
    {
        var state =
            new ActivatableObjectStateConfig { Activator = new ActivatorConfigTime { ActivatorKey = "k", Ticks = 50 }, Logic = new LogicConfigNextState() };
        var offer =
            new SpecialOfferEntry { Conditions = [new HasItemCondition { ItemId = 42 }, new BoughtCharacterCondition { Days = 7.5f, CharacterId = 3 }] };

        // 92 is an array of two. C7 05 34 starts an extension block of 5 bytes and type 0x34:
        // class code 03, then the members "k" and 50. D5 35 is a block of fixed size 2, with code
        // 01 and an empty member list.
        Assert.Equal("92 C7053403 92A16B32 D5350190".Replace(" ", ""), Convert.ToHexString(Proto.ToBytes(state)));
        // The offer's other members come first, so just the end is compared. 7.5 is the float
        // 40F00000, written before the character id 3.
        Assert.EndsWith("92 C7033203912A D7320F92CA40F0000003".Replace(" ", ""), Convert.ToHexString(Proto.ToBytes(offer)));
    }

    [Fact]
    public void UnknownFamilyClassIsSkippedAndTheRestIsRead()
    {
        // These are the bytes of the state above with class code 63, which is 99, in place of 03.
        // The block states its length, so the reader can pass over it and still find the logic.
        var state = Proto.FromBytes<ActivatableObjectStateConfig>(Convert.FromHexString("92 C7053463 92A16B32 D5350190".Replace(" ", "")))!;

        Assert.Null(state.Activator);
        // The unknown code stays readable although no object could be created for it.
        Assert.Equal(((ActivatorType)99, LogicType.NextState), (state.ActivatorTypeCode, state.LogicTypeCode));
    }

    private static void AssertReturns<T>(T record)
        where T : IProtoRecord<T> => Assert.Equal(Filler.Dump(record), Filler.Dump(Proto.FromBytes<T>(Proto.ToBytes(record))));

    /// <summary>
    /// Takes direct and indirect subclasses that carry the attribute, which leaves out intermediate
    /// bases without it. The fixed seed makes the contents repeatable.
    /// </summary>
    private static T[] All<T>() =>
    [
        .. typeof(T).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(T)) && type.GetCustomAttribute<ProtoSubtypeAttribute>() is not null)
            .Select(type => (T)Filler.Fill(type, Filler.Content.Full, new Random(2))!),
    ];
}
