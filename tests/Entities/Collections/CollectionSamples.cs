/*
 * Declares the entities of the collection tests: a profile whose collections differ in being
 * synced, tracked or owning, items that show the id, index or key their collection gave them, and
 * a view that reaches the lists of a profile through its properties.
 */
using Game.Common.Entities;
using Game.Common.Entities.Collections;

namespace Entities.Tests.Collections;

public partial class Perk : Entity
{
    [ItemId] public int ItemId { get; set; }

    [Index] public int Place { get; set; }
}

public partial class Effect : Entity, IManagedLifetime
{
    public int Finished { get; private set; }

    [Key] public string? Key { get; set; }

    public void OnStart()
    {
    }

    /// <summary>
    /// Counts instead of setting a flag, so that a second finish would show.
    /// </summary>
    public void OnFinish() => Finished++;
}

public partial class Profile : Entity
{
    [Sync] public partial MList<Perk> Perks { get; set; }

    [Tracked] public partial MList<string> Notes { get; set; }

    [Sync] public partial MList<int> Places { get; set; }

    [Sync, Owns] public partial MDictionary<string, Effect> Effects { get; set; }

    [Sync] public partial MSet<string> Names { get; set; }
}

public partial class ProfileView : Entity
{
    [Tracked] public partial Profile? Model { get; set; }

    [Tracked] public partial Profile? Guest { get; set; }
}
