using Game.Common.Fight.Generated;

namespace Game.Common.Fight;

/// <summary>Records of events that nobody needs any more. Every tick brings about the same ones again.</summary>
public sealed class UsedEventRecords
{
    private readonly Dictionary<NetEventTypeCode, Stack<NetEventDtoBase>> _records = [];

    public NetEventDtoBase? Take(NetEventTypeCode code) => _records.TryGetValue(code, out var used) && used.TryPop(out var record) ? record : null;

    /// <summary>Empties the list.</summary>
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
