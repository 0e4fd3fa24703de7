using Game.Common.Entities.Collections;

namespace Game.Common.Entities;

/// <summary>Common filters and callbacks for subscriptions to values and signals.</summary>
public static class ValueRuleExtensions
{
    /// <summary>Calls the action with the current value, unless it is null, and then with every new one.</summary>
    public static void BindToValue<TEntity, TProp>(this ValueSubscriptionBuilder<TEntity, TProp> builder, Action<TProp> action)
        where TEntity : class, IEntity
    {
        var value = builder.GetSafe();
        if (value is not null)
            action(value);
        builder.RunNewValue(action);
    }

    /// <summary>Calls the action for each existing entity of the type, and then on every change, with the entity.</summary>
    public static void BindToValueFrom<TEntity, TProp>(
        this ValueSubscriptionBuilder<TEntity, TProp> builder, Action<TEntity, TProp> action)
        where TEntity : class, IEntity
    {
        foreach (var entity in builder.ListenerContext.Domain.ByInterface<TEntity>())
            action(entity, entity.GetSafe(builder.RuleDelegate)!);
        builder.RunNewValueFrom(action);
    }

    /// <summary>
    /// Subscribes to a collection. Existing items are reported as added. If another collection takes its place, it is reported as cleared,
    /// and the new items as added.
    /// </summary>
    public static void BindCollection<TEntity, TCollection>(
        this ValueSubscriptionBuilder<TEntity, TCollection> builder, Action<CollectionEvent> action)
        where TEntity : class, IEntity
        where TCollection : PrimitiveCollection?
    {
        var target = builder.TargetEntity ?? throw new InvalidOperationException($"{builder} binds a collection and needs a target.");
        if (builder.GetSafe() is { Count: > 0 } current)
            builder.RefillCollection(current, action);
        builder.RunOldNew((oldCollection, newCollection) =>
        {
            action(new CollectionSimpleEvent(builder.RuleName, target.Node, oldCollection) { EventType = CollectionEventType.Cleared });
            if (newCollection is { Count: > 0 })
                builder.RefillCollection(newCollection, action);
        });
        builder.Subscribe<CollectionEvent>(
            action,
            static (action, raised) => ((Action<CollectionEvent>)action)((CollectionEvent)raised),
            [raised => raised.Sender == target.GetSafe(builder.RuleDelegate)]);
    }

    /// <summary>Calls the action with the items of a collection as if they had just been added. Reports an empty one as cleared.</summary>
    public static void RefillCollection<TEntity, TCollection>(
        this ValueSubscriptionBuilder<TEntity, TCollection> builder, PrimitiveCollection collection, Action<CollectionEvent> action)
        where TEntity : class, IEntity
        where TCollection : PrimitiveCollection?
    {
        ArgumentNullException.ThrowIfNull(collection);
        var (ruleName, node) = (builder.RuleName, builder.TargetEntity!.Node);
        if (collection.Count == 0)
            action(new CollectionSimpleEvent(ruleName, node, collection) { EventType = CollectionEventType.Cleared });
        foreach (var joint in collection.Joints.ToArray())
            action(collection.GetItemEventByJoint(ruleName, node, joint));
    }

    public static ValueSubscriptionBuilder<TEntity, TProp> Increased<TEntity, TProp>(this ValueSubscriptionBuilder<TEntity, TProp> builder)
        where TEntity : class, IEntity
        where TProp : IComparable<TProp> =>
        builder.Filter(static changed => changed.New.CompareTo(changed.Old) > 0);

    public static ValueSubscriptionBuilder<TEntity, TProp> Decreased<TEntity, TProp>(this ValueSubscriptionBuilder<TEntity, TProp> builder)
        where TEntity : class, IEntity
        where TProp : IComparable<TProp> =>
        builder.Filter(static changed => changed.New.CompareTo(changed.Old) < 0);

    /// <summary>Accepts only changes from false to true.</summary>
    public static ValueSubscriptionBuilder<TEntity, bool> Pressed<TEntity>(this ValueSubscriptionBuilder<TEntity, bool> builder)
        where TEntity : class, IEntity =>
        builder.Filter(static changed => changed is { New: true, Old: false });

    /// <summary>Returns the current value of the rule, or the default value if something on its path is null.</summary>
    public static TProp? GetSafe<TEntity, TProp>(this ValueSubscriptionBuilder<TEntity, TProp> builder)
        where TEntity : class, IEntity =>
        builder.GetEntitySafe().GetSafe(builder.RuleDelegate);

    /// <summary>Returns the target of the subscription, or the match's singleton of its type.</summary>
    public static TEntity? GetEntitySafe<TEntity, TProp>(this ValueSubscriptionBuilder<TEntity, TProp> builder)
        where TEntity : class, IEntity
    {
        if (builder.TargetEntity is not null || !typeof(TEntity).IsDerivedFrom<ISingleton>())
            return builder.TargetEntity;
        return builder.ListenerContext.Domain.Get<TEntity>()
            ?? builder.ListenerContext.Container.GetSafe(static container => container.FindSingleton<TEntity>());
    }

    // A path to a signal may contain null, so its type argument comes with or without a question mark.
#nullable disable annotations
    /// <summary>Calls the action on each call of the signal.</summary>
    public static void Called<TEntity>(this ValueSubscriptionBuilder<TEntity, Signal> builder, Action action)
        where TEntity : class, IEntity =>
        builder.Subscribe<SignalEvent>(action, static (action, _) => ((Action)action)());

    /// <summary>Calls the action on each call of the signal, with its argument.</summary>
    public static void Called<TEntity, TArgs>(this ValueSubscriptionBuilder<TEntity, Signal<TArgs>> builder, Action<TArgs> action)
        where TEntity : class, IEntity =>
        builder.Subscribe<SignalEvent>(action, static (action, called) => ((Action<TArgs>)action)(((SignalEvent<TArgs>)called).Argument));
#nullable restore annotations
}
