using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.MatchResult;
using GameServer.Players;

namespace Benchmarks.GameServer;

/// <summary>What an <see cref="EconomyPlayer"/> has received, paid and achieved. Days and matches count from 1.</summary>
internal sealed class EconomyDiary
{
    private long _krobles;
    private long _kroblesLost;
    private long _points;
    private long _pointsLost;
    private int _matches;
    private int _taken;
    private int _takenToday;
    private int _seasonStart;
    private int _fullSince;

    /// <summary>Received amounts by source.</summary>
    public Dictionary<string, (int Krobles, int Gold, int Cards)> Gains { get; } = [];

    /// <summary>Paid amounts by purpose.</summary>
    public Dictionary<string, (int Krobles, int Gold, int Cards)> Payments { get; } = [];

    /// <summary>When the player got each character.</summary>
    public List<(int Match, int Day)> Friends { get; } = [];

    /// <summary>The number of the match after which the player made the first upgrade, or 0.</summary>
    public int FirstUpgrade { get; private set; }

    /// <summary>When the favourite character reached the highest level, and what was left then.</summary>
    public (int Match, int Day, int Krobles, int Cards)? Top { get; private set; }

    public int? DayOfAllAtTop { get; private set; }

    /// <summary>The number of things that were taken or bought after each match.</summary>
    public List<int> Taken { get; } = [];

    /// <summary>The state at the end of each day. The lost shares are those of all days so far.</summary>
    public List<(int Krobles, int Gold, double KroblesLost, double PointsLost, int Taken, int UselessCards)> Days { get; } = [];

    /// <summary>For each past season, the day of the season on which its last tier was reached, or else the number of reached tiers.</summary>
    public List<string> Seasons { get; } = [];

    public List<(int League, int Place)> Championships { get; } = [];

    private int Today => Days.Count + 1;

    public void AddMatch(PlayerMatchRewardDto reward)
    {
        _matches++;
        var (got, whole) = (reward.DetailedActual!, reward.DetailedCollected!);
        _krobles += whole.Krobles!.Total;
        _kroblesLost += whole.Krobles.Total - got.Krobles!.Total;
        _points += whole.Bp!.Total;
        _pointsLost += whole.Bp.Total - got.Bp!.Total;
    }

    public void AddTaken() => _taken++;

    public void AddUpgrade()
    {
        if (FirstUpgrade == 0)
            FirstUpgrade = _matches;
    }

    public static void Add(Dictionary<string, (int Krobles, int Gold, int Cards)> amounts, string name, int krobles, int gold, int cards)
    {
        var previous = amounts.GetValueOrDefault(name);
        amounts[name] = (previous.Krobles + krobles, previous.Gold + gold, previous.Cards + cards);
    }

    public void EndMatch(PlayerSave save, int favourite)
    {
        var (friends, levels) = (save.Profile.Characters, BaseDataFacade.Instance.CharacterUpgradeRequirementsDefs.Count);
        while (Friends.Count < friends.Count)
            Friends.Add((_matches, Today));
        if (Top is null && friends.TryGetValue(favourite, out var character) && character.Level + 1 == levels)
            Top = (_matches, Today, save.Profile.Resources[ResourceType.Krobles], character.Cards);
        if (friends.Count == BaseDataFacade.Instance.CharacterDefs.Count && friends.Values.All(friend => friend.Level + 1 == levels))
            DayOfAllAtTop ??= Today;
        Taken.Add(_taken);
        (_takenToday, _taken) = (_takenToday + _taken, 0);
    }

    public void EndDay(PlayerSave save)
    {
        var (profile, levels) = (save.Profile, BaseDataFacade.Instance.CharacterUpgradeRequirementsDefs.Count);
        var season = BaseDataFacade.Instance.BattlePassDef.SeasonsByIds[profile.LastBpSeasonId];
        if (_fullSince == 0 && season.Tiers.TrueForAll(tier => profile.BpTiers.ContainsKey(tier.Id)))
            _fullSince = Today;
        Days.Add((
            profile.Resources[ResourceType.Krobles], profile.Resources[ResourceType.GoldKrobles],
            _kroblesLost / (double)_krobles, _pointsLost / (double)_points,
            _takenToday, profile.Characters.Values.Where(friend => friend.Level + 1 == levels).Sum(static friend => friend.Cards)));
        _takenToday = 0;
    }

    public void EndSeason(int tiers)
    {
        Seasons.Add(_fullSince > 0 ? $"{_fullSince - _seasonStart}" : $"({tiers} tiers)");
        (_seasonStart, _fullSince) = (Days.Count, 0);
    }
}
