using System.ComponentModel.DataAnnotations;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Protocol;
using Game.Server.Fight.Bot;

namespace Game.Server.Definitions;

/// <summary>What a match host needs beyond the definitions that clients load too.</summary>
[ProtoRecord]
public sealed partial class HostTable
{
    public List<HostMode> Modes = [];

    /// <summary>The ids by which results name the tags of enemies.</summary>
    public Dictionary<string, int> EnemyTags = [];

    /// <summary>The views of enemies that do nothing special. Any other name of a view must be that of a behaviour.</summary>
    public List<string> CommonEnemies = [];

    /// <summary>Kinds of bots, to choose from.</summary>
    public List<BotParameters> Bots = [];

    /// <summary>Whom players meet until they have won as often as there are rows here: one kind for each win.</summary>
    public List<BotParameters> FirstBots = [];

    public HostGifts Gifts = new();

    public HostShop Shop = new();

    public HostMatchPay MatchPay = new();

    public HostDoubles Doubles = new();

    /// <summary>The first one is open to everybody.</summary>
    public List<HostModeSlot> ModeSlots = [];

    /// <summary>Of the championships, the lowest one first.</summary>
    public List<HostLeague> Leagues = [];

    public HostMode? FindMode(GameModeIdent ident) => Modes.Find(mode => mode.Ident == ident);
}

/// <summary>What players get for nothing.</summary>
[ProtoRecord]
public sealed partial class HostGifts
{
    /// <summary>So long nobody has seen the player when he is given something for coming back.</summary>
    [Range(1, 365)] public int DaysAway = 7;

    public StuffRewardDescription? Comeback;

    /// <summary>For the first matches.</summary>
    public StuffRewardDescription? Lessons;

    /// <summary>For a friend who plays with the player's code.</summary>
    public StuffRewardDescription? Friend;

    /// <summary>For the friend himself.</summary>
    public StuffRewardDescription? Invited;

    [Range(0, 100)] public int FriendsPerWeek;

    /// <summary>For looking at what can be played.</summary>
    public StuffRewardDescription? Click;

    /// <summary>Until it can be taken again.</summary>
    public TimeSpan ClickPause = TimeSpan.FromHours(12);
}

/// <summary>What changes in the shop by itself.</summary>
[ProtoRecord]
public sealed partial class HostShop
{
    /// <summary>Things to wear that are sold on a day, out of those that the player lacks.</summary>
    [Range(0, 50)] public int LooksPerDay = 3;

    /// <summary>Between two offers of one group.</summary>
    public TimeSpan OfferPause = TimeSpan.FromHours(12);

    /// <summary>So long an offer can still be taken when its time is up.</summary>
    public TimeSpan LastChance = TimeSpan.FromDays(1);
}

/// <summary>Whom players compete with in a championship, and for what.</summary>
[ProtoRecord]
public sealed partial class HostLeague
{
    /// <summary>Nobody falls below it.</summary>
    public bool IsFrozen;

    /// <summary>Of a group.</summary>
    [Range(2, 100)] public byte PlayerCount = 20;

    /// <summary>How many win, how many are just behind them, and how many get something for having been there.</summary>
    public byte[] Places = [1, 3, 8];

    /// <summary>Krobles with which one is ranked.</summary>
    [Range(0, 100000)] public int ScoreThreshold;

    /// <summary>Matches that the busiest rivals play in a week.</summary>
    [Range(1, 1000)] public int MostMatches = 25;

    /// <summary>Krobles that rivals bring home from a match.</summary>
    [Range(1, 1000)] public int LeastOfMatch = 40;

    [Range(1, 1000)] public int MostOfMatch = 170;

    /// <summary>For leaving it upwards the first time.</summary>
    public StuffRewardDescription? Promotion;

    public StuffRewardDescription? Winner;

    public StuffRewardDescription? Awardee;

    public StuffRewardDescription? Participant;
}

/// <summary>How one game mode is played, in one of its configurations.</summary>
[ProtoRecord]
public sealed partial class HostMode
{
    public GameModeCode Mode;
    public GameModeConfigSlot Slot;
    public string Name = "";

    /// <summary>What to do, in a sentence. {target} stands for the score that it takes.</summary>
    public string Goal = "";

    /// <summary>The full id.</summary>
    public int LocationId;

    /// <summary>Where those play it who still meet the first bots. 0 where that makes no difference.</summary>
    public int FirstLocationId;

    [Range(0, 3600)] public int DurationInSeconds;

    /// <summary>Of a full match.</summary>
    [Range(0, 16)] public int PlayerCount;

    /// <summary>0 when everyone plays alone.</summary>
    [Range(0, 16)] public int TeamCount;

    public GameModeConfigBase? Config;

    /// <summary>The kind of bots that play here; without one, any kind does.</summary>
    public BotParameters? Bot;

    public GameModeIdent Ident => new(Mode, Slot);

    public int PlayersPerTeam => TeamCount == 0 ? 1 : PlayerCount / TeamCount;

    /// <summary>The team of the participant at this place, from 1.</summary>
    public byte GetTeamId(int index) => (byte)((TeamCount == 0 ? index : index % TeamCount) + 1);
}
