/*
 * Keeps each subject's last health in a weak table, which doesn't hold the subject alive, and
 * restarts a short timer when health drops.
 */
using System.Runtime.CompilerServices;

namespace Client.LocalMatch;

/// <summary>Who has just lost health, to let it flash.</summary>
internal sealed class Hits
{
    private const float FlashSeconds = 0.12f;

    private readonly ConditionalWeakTable<object, Record> _records = [];

    public bool IsFresh(object subject, float health, float seconds)
    {
        var record = _records.GetValue(subject, _ => new Record { Health = health });
        // At first sight health is compared with itself, so nothing flashes; 80 to 70 sets 0.12,
        // which later calls run down.
        record.Flash = health < record.Health ? FlashSeconds : record.Flash - seconds;
        record.Health = health;
        return record.Flash > 0f;
    }

    private sealed class Record
    {
        public float Health;
        public float Flash;
    }
}
