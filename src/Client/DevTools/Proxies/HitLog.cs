using System.Globalization;
using System.Text;

namespace Game.Client.DevTools;

/// <summary>The last hits that a player or an enemy has taken.</summary>
internal sealed class HitLog(float health)
{
    private const int LastDamages = 5;

    private readonly List<float> _hits = [];
    private float _lastHealth = health;

    /// <summary>Records a drop below the lowest health so far. Healing is ignored, so hits after it may appear smaller than they were.</summary>
    public void Update(float health)
    {
        var damage = _lastHealth - health;
        if (damage <= 0.1f)
            return;
        if (_hits.Count == LastDamages)
            _hits.RemoveAt(0);
        _hits.Add(damage);
        _lastHealth = health;
    }

    public void AppendTo(StringBuilder text)
    {
        text.Append("\nhits:");
        foreach (var hit in _hits)
            text.Append(CultureInfo.InvariantCulture, $"\n\t-{hit:N1}");
    }
}
