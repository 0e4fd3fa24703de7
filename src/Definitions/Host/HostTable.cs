using System.ComponentModel.DataAnnotations;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Protocol;
using Game.Server.Fight.Bot;

namespace Game.Server.Definitions;

/// <summary>The definitions that only the server's code needs: for matches, rewards, the shop and championships.</summary>
[ProtoRecord]
public sealed partial class HostTable
{
    public List<HostMode> Modes = [];

    /// <summary>The ids of enemy tags in match results.</summary>
    public Dictionary<string, int> EnemyTags = [];

    /// <summary>The views of enemies without a special behavior. The name of any other view must be that of a behavior.</summary>
    public List<string> CommonEnemies = [];

    /// <summary>The types of bots that matches can choose.</summary>
    public List<BotParameters> Bots = [];

    /// <summary>The opponents of new players: one type of bot for each number of wins, starting at 0.</summary>
    public List<BotParameters> FirstBots = [];

    public HostGifts Gifts = new();

    public HostShop Shop = new();

    public HostMatchPay MatchPay = new();

    public HostDoubles Doubles = new();

    /// <summary>The first one is unlocked for all players.</summary>
    public List<HostModeSlot> ModeSlots = [];

    /// <summary>The leagues of the championships, starting with the lowest one.</summary>
    public List<HostLeague> Leagues = [];

    public HostMode? FindMode(GameModeIdent ident) => Modes.Find(mode => mode.Ident == ident);
}

/// <summary>Rewards that players get for free.</summary>
[ProtoRecord]
public sealed partial class HostGifts
{
    /// <summary>The minimum number of days since the last login for which a player gets a reward for coming back.</summary>
    [Range(1, 365)] public int DaysAway = 7;

    public StuffRewardDescription? Comeback;

    /// <summary>The reward for completing the first matches.</summary>
    public StuffRewardDescription? Lessons;

    /// <summary>The player's reward for a friend who uses their code.</summary>
    public StuffRewardDescription? Friend;

    /// <summary>The reward of a player who uses a friend's code.</summary>
    public StuffRewardDescription? Invited;

    /// <summary>How many friends can use a player's code in a week, which begins on Monday (UTC). With 0, nobody can be invited.</summary>
    [Range(0, 100)] public int FriendsPerWeek;

    /// <summary>The reward for looking at a slot of the mode selection.</summary>
    public StuffRewardDescription? Click;

    /// <summary>The time until the reward for looking at a slot can be claimed again.</summary>
    public TimeSpan ClickPause = TimeSpan.FromHours(12);
}

/// <summary>How the shop changes over time.</summary>
[ProtoRecord]
public sealed partial class HostShop
{
    /// <summary>The number of customization items that the shop offers each player per day, out of those that the player doesn't have.</summary>
    [Range(0, 50)] public int LooksPerDay = 3;

    /// <summary>The pause between two offers of the same group.</summary>
    public TimeSpan OfferPause = TimeSpan.FromHours(12);

    /// <summary>How long an expired offer can still be bought.</summary>
    public TimeSpan LastChance = TimeSpan.FromDays(1);
}

/// <summary>A league of the championships, with its rewards.</summary>
[ProtoRecord]
public sealed partial class HostLeague
{
    /// <summary>Whether players can't be relegated from this league.</summary>
    public bool IsFrozen;

    /// <summary>The number of players in a group.</summary>
    [Range(2, 100)] public byte PlayerCount = 20;

    /// <summary>
    /// The number of winners, of awardees right behind them, and of participants with a reward. Winners and awardees move up a league, these
    /// participants stay, and all others move down unless <see cref="IsFrozen"/>.
    /// </summary>
    public byte[] Places = [1, 3, 8];

    /// <summary>The minimum number of krobles for one of the <see cref="Places"/>.</summary>
    [Range(0, 100000)] public int ScoreThreshold;

    /// <summary>The maximum number of matches that simulated rivals play in a week.</summary>
    [Range(1, 1000)] public int MostMatches = 25;

    /// <summary>The minimum number of krobles that simulated rivals get for a match.</summary>
    [Range(1, 1000)] public int LeastOfMatch = 40;

    /// <summary>Simulated rivals get fewer krobles than this for a match.</summary>
    [Range(1, 1000)] public int MostOfMatch = 170;

    /// <summary>The reward for the first promotion from this league. In the highest one, players get it each time they would be promoted.</summary>
    public StuffRewardDescription? Promotion;

    public StuffRewardDescription? Winner;

    public StuffRewardDescription? Awardee;

    public StuffRewardDescription? Participant;
}

/// <summary>The settings of a game mode in one of its configurations.</summary>
[ProtoRecord]
public sealed partial class HostMode
{
    public GameModeCode Mode;

    /// <summary>Only modes with Default are offered to players.</summary>
    public GameModeConfigSlot Slot;

    /// <summary>Only for developers. Players see a name from the texts.</summary>
    public string Name = "";

    /// <summary>The full location id.</summary>
    public int LocationId;

    /// <summary>The location for new players, who still meet the <see cref="HostTable.FirstBots"/>; 0 for <see cref="LocationId"/>.</summary>
    public int FirstLocationId;

    /// <summary>The time to reach the goal. A match that is still running 10 minutes later ends in any case.</summary>
    [Range(0, 3600)] public int DurationInSeconds;

    /// <summary>The number of participants in a full match.</summary>
    [Range(0, 16)] public int PlayerCount;

    /// <summary>0 if everyone plays alone.</summary>
    [Range(0, 16)] public int TeamCount;

    /// <summary>The goal and further rules. Their kind must fit <see cref="Mode"/>.</summary>
    public GameModeConfigBase? Config;

    /// <summary>The type of bots for this mode. If missing, new players meet the <see cref="HostTable.FirstBots"/>, and others any type.</summary>
    public BotParameters? Bot;

    public GameModeIdent Ident => new(Mode, Slot);

    public int PlayersPerTeam => TeamCount == 0 ? 1 : PlayerCount / TeamCount;

    /// <summary>Returns the team of the participant with this index. Teams start at 1.</summary>
    public byte GetTeamId(int index) => (byte)((TeamCount == 0 ? index : index % TeamCount) + 1);
}
