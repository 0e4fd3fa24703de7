using System.Globalization;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Stuff.Conditions;

/// <summary>A configurable condition for a player's profile. The game server checks it.</summary>
[ProtoFamily(50, typeof(UserProfileConditionType))]
public abstract partial class UserProfileConditionBase : ICloneable
{
    public object Clone() => MemberwiseClone();

    /// <summary>Overwrites members by their position. Members without a parameter stay unchanged.</summary>
    public abstract void SubstituteParameters(object?[] parameters);

    protected static void SubstituteParameter<T>(int index, object?[] parameters, ref T field, Func<object?, T>? converter = null)
    {
        if (index >= parameters.Length)
            return;
        try
        {
            field = converter is not null
                ? converter(parameters[index])
                : (T)Convert.ChangeType(parameters[index], typeof(T), CultureInfo.InvariantCulture)!;
        }
        catch (Exception exception)
        {
            throw new ArgumentException($"Cannot convert parameter [{index}] to type {typeof(T).FullName}", exception);
        }
    }
}

/// <summary>A condition for what has happened in the last days.</summary>
public abstract partial class EventUserProfileCondition : UserProfileConditionBase
{
    /// <summary>How many days ago it may have happened at most. With 0, the condition is never met.</summary>
    public float Days;
}
