using Core.Collections;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.BattleEvent;

[ProtoRecord]
public partial class SpawnTrigger : IDeepCloneable<SpawnTrigger>
{
    /// <summary>The delay between the event and its effect, in ticks.</summary>
    public int Delay;

    public BattleEventConfigBase? BattleEvent;

    /// <summary>The type code as it was read, even if the type is unknown.</summary>
    [NotSent(SubtypeOf = nameof(BattleEvent))]
    public BattleEventType BattleEventTypeCode;

    public SpawnTrigger DeepClone() =>
        new() { Delay = Delay, BattleEvent = BattleEvent?.DeepClone(), BattleEventTypeCode = BattleEventTypeCode };
}
