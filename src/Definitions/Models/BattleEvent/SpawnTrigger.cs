using Core.Collections;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.BattleEvent;

[ProtoRecord]
public partial class SpawnTrigger : IDeepCloneable<SpawnTrigger>
{
    /// <summary>Ticks between the event and its effect.</summary>
    public int Delay;

    public BattleEventConfigBase? BattleEvent;

    /// <summary>As read, also when there is no such event.</summary>
    [NotSent(SubtypeOf = nameof(BattleEvent))]
    public BattleEventType BattleEventTypeCode;

    public SpawnTrigger DeepClone() =>
        new() { Delay = Delay, BattleEvent = BattleEvent?.DeepClone(), BattleEventTypeCode = BattleEventTypeCode };
}
