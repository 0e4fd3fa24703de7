/*
 * Lets event, activator and logic configs report their type code, which is looked up by reflection
 * in the ProtoSubtype attribute of the object's runtime class.
 */
using System.Reflection;
using Game.Common.Definitions.Models.Level.Activatable.Activator;
using Game.Common.Definitions.Models.Level.Activatable.Logic;
using Game.Common.Protocol;

// Stands in until the record generator declares these; then this file goes.
namespace Game.Common.Definitions.Models
{
    internal static class ClassTypes
    {
        /// <summary>
        /// The runtime class must carry the attribute, or this throws a NullReferenceException.
        /// </summary>
        public static T Of<T>(object member) => (T)member.GetType().GetCustomAttribute<ProtoSubtypeAttribute>()!.Code;
    }
}

namespace Game.Common.Definitions.Models.BattleEvent
{
    public abstract partial class BattleEventConfigBase
    {
        /// <summary>
        /// Equals and GetHashCode of events read this, so a LeaderHasChangedConfig never equals a
        /// FlagOwnerHasChangeConfig, although neither has members to compare.
        /// </summary>
        public BattleEventType ClassType => ClassTypes.Of<BattleEventType>(this);
    }
}

namespace Game.Common.Definitions.Models.Level.Activatable.Activator
{
    public abstract partial class ActivatorConfigBase
    {
        public ActivatorType ClassType => ClassTypes.Of<ActivatorType>(this);
    }
}

namespace Game.Common.Definitions.Models.Level.Activatable.Logic
{
    public abstract partial class LogicConfigBase
    {
        public LogicType ClassType => ClassTypes.Of<LogicType>(this);
    }
}
