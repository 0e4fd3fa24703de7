/*
 * Looks up each replicated entity of the server's match in the client's by node id, and compares
 * the two property by property. FindDifferences reports missing and differing entities first, then
 * those that only the client has. Compare descends into sub-entities, and IsSame judges the
 * remaining values, matching entity references by node id because each side holds its own objects.
 * The lines are produced while the caller enumerates, so both matches should stay unchanged until
 * then.
 */
namespace Game.Common.Fight;

/// <summary>Finds differences between a match and a client's copy of it.</summary>
public static class MirrorComparison
{
    /// <summary>Compares all replicated values of all entities, and returns one line for each difference.</summary>
    public static IEnumerable<string> FindDifferences(ZariDoro server, ZariDoro client)
    {
        // As this is an iterator, the null checks run at the first step of the enumeration and not
        // at the call.
        ArgumentNullException.ThrowIfNull(server);
        ArgumentNullException.ThrowIfNull(client);
        var netPlayer = client.Domain.NetPlayerManager.GetNetPlayerByNetPlayerId(NetPlayerManager.ServerNetPlayerId);
        var originals = server.Domain.All<IEntity>().FindAll(server.Container.NeedsContainerNetEvent);
        foreach (var original in originals)
        {
            if (!client.Domain.TryGetById(original.Node.Id, netPlayer, out var copy))
            {
                yield return $"{original} is missing";
                continue;
            }
            foreach (var difference in Compare(original, copy))
                yield return difference;
        }
        var originalIds = originals.Select(static entity => entity.Node.Id).ToHashSet();
        foreach (var copy in client.Domain.All<IEntity>())
        {
            // The reverse check covers only replicated entities under the server's net player, so
            // whatever the client holds under another net player is not reported.
            if (client.Container.NeedsContainerNetEvent(copy) && copy.Node.NetPlayer == netPlayer && !originalIds.Contains(copy.Node.Id))
                yield return $"{copy} is left over";
        }
    }

    private static IEnumerable<string> Compare(IEntity original, IEntity copy)
    {
        var copyJoints = Metatype.Of(copy).PropertyJointsByNames;
        foreach (var joint in Metatype.Of(original).PropertyJoints)
        {
            // A property that the copy's type lacks is skipped and not reported.
            if (!joint.HasSyncAttr || joint.IsSignal || !copyJoints.TryGetValue(joint.Name, out var counterpart))
                continue;
            var (expected, actual) = (joint.GetValue(original), counterpart.GetValue(copy));
            // Sub-entities are compared by content, and each nested line gets the outer property's
            // path in front. PrimitiveCollection goes to IsSame instead, which ignores order.
            if (expected is ISubEntity and not PrimitiveCollection)
            {
                foreach (var difference in Compare((IEntity)expected, (IEntity)actual!))
                    yield return $"{original}.{joint.Name}: {difference}";
            }
            else if (!IsSame(expected, actual))
            {
                yield return $"{original}.{joint.Name} is {actual} and not {expected}";
            }
        }
    }

    /// <summary>
    /// Order matters in a sequence of entities but not in a PrimitiveCollection: ids 3, 1 match 1,
    /// 3 in the collection, yet differ in the sequence.
    /// </summary>
    private static bool IsSame(object? expected, object? actual) => (expected, actual) switch
    {
        (PrimitiveCollection left, PrimitiveCollection right) => Items(left).Order().SequenceEqual(Items(right).Order()),
        (IEnumerable<IEntity> left, IEnumerable<IEntity> right) => left.Select(NodeIds.Of).SequenceEqual(right.Select(NodeIds.Of)),
        (IEntity left, _) => NodeIds.Of(left) == NodeIds.Of(actual as IEntity),
        _ => Equals(expected, actual),
    };

    private static IEnumerable<int> Items(PrimitiveCollection collection) =>
        collection.Joints.Select(joint => NodeIds.Of(joint.GetValue(collection) as IEntity));
}
