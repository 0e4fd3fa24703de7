/*
 * Compares what the server and client need to agree on through the metadata of their entity
 * classes, without running a match. One test creates an entity of both classes for each type code
 * and collects differing initial values; the other looks for replicated members whose changes have
 * no event type known to NetEventDtoConverter. Both gather their findings first, so a failure
 * lists them together.
 */
using Game.Common.Entities;
using Game.Common.Entities.Collections;
using Game.Common.Fight;

namespace Fight.Tests.Replication;

public class TwinTests
{
    /// <summary>Only changes are sent, so a different initial value would never be corrected.</summary>
    [Fact]
    public void BothClassesOfATypeCodeHaveTheSameInitialValues()
    {
        TestGame.Load();
        var differences = new List<string>();
        foreach (var (code, serverType) in new EntityDtoConverter().ServerEntityTypesByCode)
        {
            var (server, client) = (
                (IEntity)Activator.CreateInstance(serverType)!,
                (IEntity)Activator.CreateInstance(EntityDtoConverter.ClientEntityTypesByCode[code])!);
            var clientJoints = Metatype.Of(client).PropertyJointsByNames;
            foreach (var joint in Metatype.Of(server).PropertyJoints.Where(static joint => joint is { HasSyncAttr: true, IsEntity: false, IsSignal: false }))
            {
                // Joints are matched by name. The values are compared as objects, so their types
                // must agree too: an int 0 and a byte 0 would count as different.
                var (expected, actual) = (joint.GetValue(server), clientJoints[joint.Name].GetValue(client));
                if (!Equals(expected, actual))
                    differences.Add($"{code}.{joint.Name}: {expected} on the server, {actual} on the client");
            }
        }
        Assert.True(differences.Count == 0, string.Join('\n', differences));
    }

    /// <summary>Without a record for their type, changes of a member couldn't be sent.</summary>
    [Fact]
    public void EveryReplicatedMemberHasARecordForItsChanges()
    {
        // Only sent in full snapshots, like singletons: they never change while the entity exists.
        string[] stateOnly = ["UserBadges", "Activators"];
        var unknown =
            from type in new EntityDtoConverter().ServerEntityTypesByCode.Values
            from joint in MetatypeCache.Get(type).PropertyJoints
            where joint is { HasSyncAttr: true, IsSubEntity: false, IsSingleton: false }
                && !joint.PropertyType.IsAssignableTo(typeof(PrimitiveCollection))
                && !stateOnly.Contains(joint.Name)
            let eventType = EventType(joint)
            where !NetEventDtoConverter.IsKnown(eventType)
            select $"{type.Name}.{joint.Name}: {eventType}";
        Assert.Empty(unknown.Distinct());
    }

    /// <summary>
    /// The order of the arms matters: a signal without arguments has no type argument to pass on,
    /// so it is matched before the generic ones. A member of type int ends in the last arm and
    /// gives FieldChangedNetEvent of int.
    /// </summary>
    private static Type EventType(PropertyJointInfo joint) => joint switch
    {
        { IsSignal: true, PropertyType.IsGenericType: false } => typeof(SignalNetEvent),
        { IsSignal: true } => typeof(SignalNetEvent<>).MakeGenericType(joint.PropertyType.GetGenericArguments()),
        _ => typeof(FieldChangedNetEvent<>).MakeGenericType(joint.PropertyType),
    };
}
