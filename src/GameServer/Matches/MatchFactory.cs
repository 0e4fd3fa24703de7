using ContentBuilder;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Server.Definitions;
using Game.Server.Fight;
using Game.Server.Fight.Bot;
using Game.Server.Fight.GameModes;
using Game.Server.Fight.PathFinding;

namespace GameServer.Matches;

/// <summary>Creates matches in the modes of the game design.</summary>
public sealed class MatchFactory(HostTable rules)
{
    public const int MaxPlayers = 16;

    // Shared by all matches, because the walkable ground of a location never changes.
    private readonly PathWorldPool _pathWorldPool = new();

    /// <summary>Compiles the content folder of the program, and makes its definitions available to the whole process.</summary>
    public static MatchFactory Load()
    {
        var content = ContentCompiler.Compile(ContentCompiler.FindFolder(AppContext.BaseDirectory));
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        return new MatchFactory(content.Host);
    }

    /// <exception cref="ArgumentException">The mode doesn't exist, or no class implements it.</exception>
    public HostMode GetMode(long code)
    {
        var hostMode = rules.Modes.Find(mode => (long)mode.Mode == code)
            ?? throw new ArgumentException($"Unknown mode {code}; available modes: {string.Join(", ", ListModes())}");
        return GameModeAttribute.FindGameMode(hostMode.Mode) is not null
            ? hostMode
            : throw new ArgumentException($"The mode {code} has no rules: no class is marked [GameMode(GameModeCode.{hostMode.Mode})]");
    }

    /// <summary>Creates a match with the users first, and bots up to the number of players.</summary>
    public MatchHost Create(HostMode mode, int playerCount, long seed, params IReadOnlyList<MatchParticipant> users)
    {
        ArgumentNullException.ThrowIfNull(mode);
        ArgumentNullException.ThrowIfNull(users);
        var rnd = new Rnd(unchecked((int)seed));
        // Bots only get the same character if there is no unused one left that they may play.
        var characters = Shuffle(rnd, mode.Bot);
        var participants = new List<MatchParticipant>(users);
        for (var i = users.Count; i < playerCount; i++)
        {
            var bot = mode.Bot ?? rnd.GetAny(rules.Bots);
            if (!characters.Exists(character => MayPlay(bot, character)))
                characters.AddRange(Shuffle(rnd, bot));
            var character = characters.Find(character => MayPlay(bot, character))!;
            characters.Remove(character);
            participants.Add(CreateParticipant(-i - 1, mode.GetTeamId(i), character.Name, character) with { Bot = bot });
        }
        return CreateFor(participants, mode, mode.LocationId, seed);
    }

    /// <summary>Creates a match with exactly these participants, on the given location instead of that of the mode.</summary>
    public MatchHost CreateFor(IReadOnlyList<MatchParticipant> participants, HostMode mode, int locationId, long seed)
    {
        ArgumentNullException.ThrowIfNull(mode);
        var setup = new MatchSetup
        {
            GameMode = mode.Mode,
            LocationId = locationId,
            Config = mode.Config,
            DurationInSeconds = mode.DurationInSeconds,
            EnemyTags = rules.EnemyTags,
            Seed = seed,
            PathWorldPool = _pathWorldPool,
        };
        return new MatchHost(setup, participants);
    }

    /// <exception cref="ArgumentException">No character has this name.</exception>
    public static CharacterDef GetCharacter(IEnumerable<CharacterDef> characters, string name) =>
        characters.FirstOrDefault(character => character.Name == name)
        ?? throw new ArgumentException(
            $"Unknown character {name}; available characters: {string.Join(", ", characters.Select(static available => available.Name))}");

    /// <summary>Creates a participant with the default equipment of the character.</summary>
    public static MatchParticipant CreateParticipant(long playerId, byte teamId, string name, CharacterDef character)
    {
        ArgumentNullException.ThrowIfNull(character);
        var worn = character.DefaultItems;
        return new MatchParticipant
        {
            PlayerId = playerId,
            TeamId = teamId,
            Name = name,
            SkinId = worn.Skin,
            MainWeaponDefId = worn.MainWeapon,
            RageWeaponDefId = worn.RageWeapon,
            PerkDefId = worn.Perk,
            Grave = worn.Grave,
            Pedestal = worn.Pedestal,
        };
    }

    private IEnumerable<string> ListModes() => rules.Modes
        .Where(static mode => mode.Slot == GameModeConfigSlot.Default)
        .OrderBy(static mode => mode.Mode)
        .Select(static mode => $"{(int)mode.Mode} {mode.Name}");

    private static List<CharacterDef> Shuffle(Rnd rnd, BotParameters? bot) =>
    [
        .. BaseDataFacade.Instance.CharacterDefs.Values
            .Where(character => bot is null || MayPlay(bot, character))
            .OrderBy(character => character.Id != bot?.Guest)
            .ThenBy(_ => rnd.Value),
    ];

    private static bool MayPlay(BotParameters bot, CharacterDef character) =>
        bot.Characters.Length == 0 || bot.Characters.Contains(character.Id) || character.Id == bot.Guest;
}
