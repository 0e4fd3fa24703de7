using Game.Common.Fight.Generated;

namespace Game.Common.Fight;

/// <summary>The record of an entity's state, which can be applied to a replica. The implementations are generated.</summary>
public interface IEntitySnapshot
{
    /// <summary>Sets all values except references, through the setters of the entity.</summary>
    void Apply(IEntity target);

    /// <summary>Sets the references. Requires that the entities of all records in the snapshot exist.</summary>
    void ResolveReferences(IEntity target, EntityReferences references);
}

/// <summary>The classes, factories and converter for one type code.</summary>
internal sealed record EntityType(
    EntityTypeCode Code,
    Type ServerClass,
    Type ClientClass,
    Func<IEntity, EntityDtoBase> ToRecord,
    Func<Type, object> CreateServerEntity,
    Func<Type, object> CreateClientEntity);

/// <summary>Converts entities to the node ids in records. The id 0 stands for null.</summary>
internal static class NodeIds
{
    public static int Of(IEntity? entity) => entity?.Node?.Id ?? 0;

    public static List<int>? ListOf(IEnumerable<IEntity>? entities) => entities?.Select(Of).ToList();

    public static void Write(PlayerProto.Writer writer, List<int>? ids)
    {
        if (ids is null)
        {
            writer.WriteNull();
            return;
        }
        writer.WriteArrayHeader(ids.Count);
        foreach (var id in ids)
            writer.Write(id);
    }

    public static List<int>? Read(PlayerProto.Reader reader)
    {
        var count = reader.ReadArrayHeader(1, "System.Collections.Generic.List<System.Int32>");
        if (count < 0)
            return null;
        var ids = new List<int>(count);
        for (var i = 0; i < count; i++)
            ids.Add(reader.Read4ByteSignedInteger());
        return ids;
    }
}

/// <summary>Finds the entities for the node ids in a participant's records.</summary>
public readonly struct EntityReferences(Domain domain, NetPlayer netPlayer)
{
    public T? Get<T>(int id)
        where T : class, IEntity => id == 0 ? null : (T)domain.GetById(id, netPlayer);

    public List<T>? GetList<T>(List<int>? ids)
        where T : class, IEntity
    {
        if (ids is null)
            return null;
        var entities = new List<T>(ids.Count);
        foreach (var id in ids)
            entities.Add((T)domain.GetById(id, netPlayer));
        return entities;
    }

    /// <summary>Adds the entities that aren't in the list yet. Some are, if a snapshot is applied again.</summary>
    public void AddTo<T>(MList<T> list, List<int>? ids)
        where T : class, IEntity
    {
        foreach (var entity in GetList<T>(ids) ?? [])
        {
            if (!list.Contains(entity))
                list.Add(entity);
        }
    }
}

/// <summary>Converts entities to records and back, and knows the classes for all type codes.</summary>
public sealed class EntityDtoConverter : IEntityDtoConverter
{
    private static readonly Dictionary<EntityTypeCode, EntityType> TypesByCode = EntityTypes.All.ToDictionary(static type => type.Code);
    private static readonly Dictionary<Type, EntityType> TypesByServerClass = EntityTypes.All.ToDictionary(static type => type.ServerClass);

    public static IReadOnlyDictionary<EntityTypeCode, Type> ClientEntityTypesByCode { get; } =
        EntityTypes.All.ToDictionary(static type => type.Code, static type => type.ClientClass);

    public IReadOnlyDictionary<EntityTypeCode, Type> ServerEntityTypesByCode { get; } =
        EntityTypes.All.ToDictionary(static type => type.Code, static type => type.ServerClass);

    public static EntityTypeCode GetCodeByType(Type type) => TypesByServerClass.TryGetValue(type, out var entityType)
        ? entityType.Code
        : throw new ArgumentException($"Unknown type {type.Name}. Mark it with ServerSyncedEntityAttribute");

    /// <summary>Registers the constructors of all replicated entities, so that a match creates them without reflection.</summary>
    public static void RegisterEntityFactories(Container container)
    {
        foreach (var type in EntityTypes.All)
        {
            container.AddCtor(type.ServerClass, type.CreateServerEntity);
            container.AddCtor(type.ClientClass, type.CreateClientEntity);
        }
    }

    public EntityDtoBase ToDto(IEntity entity)
    {
        // A class without its own type code is sent as its nearest base class that has one.
        for (var type = entity?.GetType(); type is not null; type = type.BaseType)
        {
            if (TypesByServerClass.TryGetValue(type, out var entityType))
                return entityType.ToRecord(entity!);
        }
        throw new ArgumentException($"Unsupported entity type: {entity?.GetType().FullName}. Mark it with ServerSyncedEntityAttribute");
    }

    public IEntity FromDto(EntityDtoBase entityDto, ZariDoro core, NetPlayer netPlayer, out bool created)
    {
        created = !core.Domain.TryGetById(entityDto.NodeId, netPlayer, out var entity);
        if (!TypesByCode.TryGetValue(entityDto.ClassType, out var type))
            throw new ArgumentException($"Unsupported entity DTO type: {entityDto.ClassType}");
        if (entity is null)
        {
            entity = (IEntity)core.Container.Create(type.ClientClass, null, netPlayer, entityDto.NodeId);
            // Called before the values are applied, because it may set some of them itself.
            (entity as IGameNode)?.OnReturningToGame();
        }
        ((IEntitySnapshot)entityDto).Apply(entity);
        return entity;
    }

    public void ResolveReferences(EntityDtoBase entityDto, IEntity entity, ZariDoro core, NetPlayer netPlayer) =>
        ((IEntitySnapshot)entityDto).ResolveReferences(entity, new EntityReferences(core.Domain, netPlayer));
}
