/*
 * Adds modifiers to the attributes of enemies and removes them after a number of ticks.
 * StartNewBoost only queues a request, and Tick applies the queue, ends the boosts that are due
 * and then advances the frame number. StopAt is the one place that undoes a boost, whether it has
 * expired or was stopped by force.
 */
using Game.Common.Fight.AttributeSystem;
using Game.Server.Fight.Actors.Enemies;

namespace Game.Server.Fight.AttributeBoosters;

/// <summary>Changes the attributes of enemies temporarily.</summary>
public interface IAttributeBoosterSystem
{
    /// <summary>Starts a boost with the next tick. Its duration is in ticks.</summary>
    void StartNewBoost(Enemy enemy, int boostId, int level, int duration);

    void ForceStopBoostsForHolder(Enemy enemy);
}

public sealed class AttributeBoosterSystem : IAttributeBoosterSystem, ITickable
{
    private readonly List<Boost> _requested = [];
    private readonly List<Boost> _active = [];
    /// <summary>
    /// Boosts with the same id and level share one array, so it must not be changed. A null value
    /// remembers that the id has no definition.
    /// </summary>
    private readonly Dictionary<(int BoostId, int Level), AttributeModifier[]?> _modifiers = [];
    private int _frameNumber;

    public void StartNewBoost(Enemy enemy, int boostId, int level, int duration)
    {
        if (!_modifiers.TryGetValue((boostId, level), out var modifiers))
            _modifiers.Add((boostId, level), modifiers = CreateModifiers(boostId, level));
        // A request in frame 10 with a duration of 3 finishes in frame 13: the ticks 10, 11 and 12
        // leave it active, and tick 13 removes it.
        if (modifiers is not null)
            _requested.Add(new Boost(enemy, modifiers, _frameNumber + duration));
    }

    public void ForceStopBoostsForHolder(Enemy enemy)
    {
        // Runs backwards, because StopAt removes the entry at the index and moves the later ones.
        for (var i = _active.Count - 1; i >= 0; i--)
        {
            if (_active[i].Target == enemy)
                StopAt(i);
        }
    }

    public void Tick()
    {
        foreach (var boost in _requested)
        {
            // A target that was disabled since the request gets no boost, and the request is
            // dropped.
            if (!boost.Target.IsEnabled)
                continue;
            boost.Target.AttributeSet.AddModifiers(boost.Modifiers);
            boost.Target.UpdateWeaponParameters();
            _active.Add(boost);
        }
        _requested.Clear();
        for (var i = _active.Count - 1; i >= 0; i--)
        {
            if (_frameNumber >= _active[i].FinishFrame)
                StopAt(i);
        }
        _frameNumber++;
    }

    private static AttributeModifier[]? CreateModifiers(int boostId, int level)
    {
        var definitions = BaseDataFacade.Instance;
        // An unknown boost gives null. Unknown modifier ids are skipped, so the array can be
        // empty.
        return definitions.AttributeBoosterDefs.TryGetValue(boostId, out var boosterDef)
            ?
            [
                .. boosterDef.AttributeModifiers
                    .Where(definitions.AttributeModifiers.ContainsKey)
                    .Select(id => new AttributeModifier(level, definitions.AttributeModifiers[id])),
            ]
            : null;
    }

    private void StopAt(int index)
    {
        var boost = _active[index];
        _active.RemoveAt(index);
        boost.Target.AttributeSet.RemoveModifiers(boost.Modifiers);
        // The weapon parameters are refreshed after the modifiers have changed, as they are when a
        // boost starts.
        boost.Target.UpdateWeaponParameters();
    }

    private readonly record struct Boost(Enemy Target, AttributeModifier[] Modifiers, int FinishFrame);
}
