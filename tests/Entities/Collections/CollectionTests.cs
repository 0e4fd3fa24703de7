/*
 * Checks what collections of entities report to listeners, send to other players and accept from
 * them. Most tests change a collection of the shared profile and compare the events as short texts
 * made by Describe. The others compare the network events that a change sends, or apply received
 * ones directly with joint ids of their choice. Further tests cover what happens to the items:
 * destroyed ones leave their collections, and owning collections destroy what is removed from
 * them.
 */
using System.Collections;
using Entities.Tests.Rules;
using Game.Common.Entities;
using Game.Common.Entities.Collections;

namespace Entities.Tests.Collections;

public class CollectionTests
{
    /// <summary>
    /// xUnit creates the class anew for each test, so literal joint ids such as -2 and -3 don't
    /// depend on the order of the tests.
    /// </summary>
    private readonly MatchCore _core = new();
    private readonly Profile _profile;

    public CollectionTests() => _profile = _core.Container.Create<Profile>();

    /// <summary>
    /// Each row holds a name, a change to the list a, b, c, the content after it and the events
    /// expected. An index is the one at the time of its event: "remove some" gives -0a -1c, because
    /// c has moved from 2 to 1 once a is gone. A refill leaves equal items alone: from abc to ax,
    /// the surplus c goes first, then b is replaced at index 1, and a isn't mentioned.
    /// </summary>
    public static TheoryData<string, Action<MList<string>>, string, string> ListChanges => new()
    {
        { "insert", static list => list.Insert(1, "x"), "axbc", "+1x" },
        { "equal value", static list => list[1] = "b", "abc", "" },
        { "other value", static list => list[1] = "x", "axc", "-1b +1x" },
        { "remove", static list => list.Remove("b"), "ac", "-1b" },
        { "remove some", static list => list.RemoveAll(item => item != "b"), "b", "-0a -1c" },
        { "refill shorter", static list => list.Refill(["a", "x"]), "ax", "-2c -1b +1x" },
        { "refill longer", static list => list.Refill(["a", "b", "c", "d"]), "abcd", "+3d" },
        { "refill with itself", static list => list.Refill(list), "abc", "" },
        { "clear", static list => list.Clear(), "", "-2c -1b -0a cleared" },
    };

    [Theory]
    [MemberData(nameof(ListChanges))]
    public void ListReportsEachChangeWithItsIndex(string name, Action<MList<string>> change, string content, string events)
    {
        _profile.Notes.AddRange(["a", "b", "c"]);
        var received = new List<string>();
        _core.Container.Activate(new Listener((_, context) =>
            context.For(_profile).On(profile => profile.Notes).BindCollection(raised => received.Add(Describe(raised)))));
        // Binding reports the items that are already there as additions. They are dropped here, so
        // that the comparison below sees nothing but the change.
        Assert.Equal(["+0a", "+0b", "+0c"], received);
        received.Clear();

        change(_profile.Notes);

        // The name is just the message of a failure, to tell the rows apart.
        Assert.True(content == string.Concat(_profile.Notes), name);
        Assert.Equal(events, string.Join(' ', received));
    }

    [Fact]
    public void ReplacedListIsReportedAsClearedAndRefilled()
    {
        var view = _core.Container.Create<ProfileView>(view => view.Model = _profile);
        var other = _core.Container.Create<Profile>();
        _profile.Notes.Add("a");
        other.Notes.AddRange(["x", "y"]);
        var received = new List<CollectionEvent>();
        _core.Container.Activate(new Listener((_, context) =>
            context.For(view).On(view => view.Model!.Notes).BindCollection(received.Add)));

        view.Model = other;
        // The view has left this list, so b must not turn up among the events, while z in the new
        // list must, at index 2 after x and y.
        _profile.Notes.Add("b");
        other.Notes.Add("z");
        view.Model = null;

        Assert.Equal("+0a cleared +0x +0y +2z cleared", string.Join(' ', received.Select(Describe)));
        // The sender of each clearing is the list that the view leaves, not the one that takes its
        // place.
        Assert.Equal([_profile.Notes, other.Notes], received.Where(raised => raised is CollectionSimpleEvent).Select(raised => raised.Sender));
    }

    [Fact]
    public void OnlyTheListThatTheGetterReturnsIsReported()
    {
        var guest = _core.Container.Create<Profile>();
        var view = _core.Container.Create<ProfileView>(view => (view.Model, view.Guest) = (_profile, guest));
        var received = new List<CollectionEvent>();
        // The getter prefers the list of the guest, and reads the one of the model when there is
        // no guest.
        _core.Container.Activate(new Listener((_, context) =>
            context.For(view).On(view => view.Guest != null ? view.Guest.Notes : view.Model!.Notes).BindCollection(received.Add)));

        // Not reported yet, since the guest's list is the current one. It appears as +0a once the
        // guest is gone and the binding reads the model's list, whereas the later y is never seen.
        _profile.Notes.Add("a");
        guest.Notes.Add("x");
        view.Guest = null;
        guest.Notes.Add("y");

        Assert.Equal("+0x cleared +0a", string.Join(' ', received.Select(Describe)));
    }

    [Fact]
    public void NullAddedToAListOfValuesBecomesTheDefaultValue()
    {
        var received = new List<CollectionEvent>();
        _core.Container.Activate(new Listener((_, context) =>
            context.For(_profile).On(profile => profile.Places).BindCollection(received.Add)));
        var list = (IList)_profile.Places;

        // The untyped interface takes null for an int and stores 0. The first 0 here is the index
        // that Add returns, the one in the next line is the stored value.
        Assert.Equal(0, list.Add(null));
        Assert.Equal(0, list[0]);
        Assert.Null(Assert.IsType<ItemEvent>(Assert.Single(received)).Key);
        // Null is the exception: a value of another type is refused, not converted.
        Assert.Throws<InvalidCastException>(() => list.Add("a"));
    }

    [Fact]
    public void OnlyListsInSyncedPropertiesAreReplicated()
    {
        var perk = _core.Container.Create<Perk>();

        Assert.Empty(_core.Sent(() => _profile.Notes.Add("a")));
        var sent = _core.Sent(() =>
        {
            _profile.Perks.Add(perk);
            // The same perk may be in a list twice, and each entry has its own joint id, here -2
            // and -3. The removal therefore names the entry -2 and leaves -3 in place.
            _profile.Perks.Add(perk);
            _profile.Perks.RemoveAt(0);
        });

        var id = _profile.Perks.Node.Id;
        Assert.Equal(
            [
                $"CollectionItemNetEvent<Perk, Perk>[{id}]: [Added] -2[0] {{:{perk}}}",
                $"CollectionItemNetEvent<Perk, Perk>[{id}]: [Added] -3[1] {{:{perk}}}",
                $"CollectionItemNetEvent<Perk, Perk>[{id}]: [Removed] -2[0] {{:{perk}}}",
            ],
            sent);
    }

    [Fact]
    public void ListAppliesReceivedItemsByJointIdAndRejectsInvalidOnes()
    {
        var perks = _profile.Perks;
        var (first, second) = (_core.Container.Create<Perk>(), _core.Container.Create<Perk>());
        perks.ApplyItemEvent(Received(ItemEventType.Added, 0, -7, first));
        perks.ApplyItemEvent(Received(ItemEventType.Added, 1, -5, second));
        // The list writes the joint id and the index into the properties marked for them, so the
        // item can tell its place.
        Assert.Equal((-5, 1), (second.ItemId, second.Place));

        Assert.Equal(
            "MList<Perk>. Element with jointId=-7 already exists.",
            Assert.Throws<InvalidOperationException>(() => perks.ApplyItemEvent(Received(ItemEventType.Added, 0, -7, second))).Message);
        Assert.Equal(
            "MList<Perk>. Element with jointId=-9 was not found.",
            Assert.Throws<InvalidOperationException>(() => perks.ApplyItemEvent(Received(ItemEventType.Removed, 0, -9, second))).Message);
        // The joint id -8 is new, but the index 9 lies beyond the end of a list with two items.
        Assert.Throws<ArgumentOutOfRangeException>(() => perks.ApplyItemEvent(Received(ItemEventType.Added, 9, -8, second)));

        // The index is wrong on purpose, as this item is at 0. The joint id -7 decides, so the
        // other item must survive.
        perks.ApplyItemEvent(Received(ItemEventType.Removed, 1, -7, first));
        Assert.Same(second, Assert.Single(perks));
        // Leaving the list sets the id in the item back to 0.
        Assert.Equal(0, first.ItemId);

        static CollectionItemNetEvent<Perk, Perk> Received(ItemEventType type, int index, int jointId, Perk item) =>
            new(0, type, index, jointId, item, null!);
    }

    [Fact]
    public void DestroyedEntityIsRemovedFromItsCollections()
    {
        var perk = _core.Container.Create<Perk>();
        var effect = _core.Container.Create<Effect>();
        // Added twice, to check that destroying the perk removes both entries and not just the
        // first.
        _profile.Perks.AddRange([perk, perk]);
        _profile.Effects.Add("sleep", effect);
        Assert.Equal("sleep", effect.Key);

        perk.DestroySelf();
        effect.DestroySelf();

        Assert.Empty(_profile.Perks);
        Assert.Empty(_profile.Effects);
        // The dictionary owns the effect, so removing it would also destroy it. It must still
        // finish just once.
        Assert.Equal(1, effect.Finished);
    }

    [Fact]
    public void OnlyOwningCollectionsDestroyRemovedItems()
    {
        var perk = _core.Container.Create<Perk>();
        var (old, replacement) = (_core.Container.Create<Effect>(), _core.Container.Create<Effect>());
        _profile.Perks.Add(perk);
        _profile.Effects["ink"] = old;

        _profile.Perks.Clear();
        var sent = _core.Sent(() =>
        {
            // Assigns the value that is already there. Together with the real replacement in the
            // next line, this may send no more than two events.
            _profile.Effects["ink"] = old;
            _profile.Effects["ink"] = replacement;
        });

        Assert.Equal(NodeState.Managed, perk.Node.State);
        Assert.Equal(NodeState.Destroyed, old.Node.State);
        Assert.Equal(2, sent.Length);
        Assert.Same(replacement, _profile.Effects["ink"]);
        Assert.Equal(
            $"Key fire wasn't found in {_profile.Effects}", Assert.Throws<KeyNotFoundException>(() => _profile.Effects["fire"]).Message);
    }

    [Fact]
    public void DictionariesAndSetsIgnoreDuplicateAdditionsAndUnknownRemovals()
    {
        var effect = _core.Container.Create<Effect>();
        Apply(ItemEventType.Added, -4);
        // A repeated addition or an unknown joint id is ignored here, while the list throws for
        // both. A single removal of -4 must then be enough to empty the dictionary.
        Apply(ItemEventType.Added, -4);
        Apply(ItemEventType.Removed, -5);
        Assert.Equal(-4, _profile.Effects.GetJoint("ink")!.Id);
        Apply(ItemEventType.Removed, -4);
        Assert.Empty(_profile.Effects);

        var names = _profile.Names;
        Assert.Equal([true, false], new[] { names.Add("a"), names.Add("a") });
        names.UnionWith(["a", "b"]);
        // Renames the entry a to b although b is already in the set. The two entries have to
        // merge, which leaves a single b.
        names.SetByJoint(names.GetJoint("a")!, "b");
        Assert.Equal("b", Assert.Single(names));

        void Apply(ItemEventType type, int jointId) => _profile.Effects.ApplyItemEvent(
            new CollectionItemNetEvent<string, Effect>(0, type, 0, jointId, effect, "ink"));
    }

    /// <summary>
    /// An addition of x at index 1 becomes +1x and its removal -1x. Any event that isn't about an
    /// item becomes "cleared".
    /// </summary>
    private static string Describe(CollectionEvent raised) => raised switch
    {
        ItemEvent item => $"{(item.EventType == ItemEventType.Added ? '+' : '-')}{item.Index}{item.Item}",
        _ => "cleared",
    };
}
