using Game.Common.Fight.Generated;

namespace Game.Common.Fight;

/// <summary>A pool of event records, since every tick needs about the same ones.</summary>
public sealed class UsedEventRecords
{
    private readonly Dictionary<NetEventTypeCode, Stack<NetEventDtoBase>> _records = [];

    public NetEventDtoBase? Take(NetEventTypeCode code) => _records.TryGetValue(code, out var used) && used.TryPop(out var record) ? record : null;

    /// <summary>Returns the records to the pool and clears the list.</summary>
    public void TakeBack(List<NetEventDtoBase> records)
    {
        foreach (var record in records)
        {
            if (!_records.TryGetValue(record.ClassType, out var used))
                _records.Add(record.ClassType, used = []);
            used.Push(record);
        }
        records.Clear();
    }
}
