/*
 * Builds the fixed list of tools that the developer console can offer. Each entry has a name, an
 * access rule and a factory, and passes through three stages. Reading Entries for the first time
 * creates the entries without resolving anything. Running an entry's factory with a service
 * context resolves its services and creates the tool. Using the tool then runs the delegate that
 * holds those services. Buttons are made by the Button and Cheat helpers, and toggles by the
 * Family class in Switches, which ties them to one group of flags in the settings.
 */
using System.Runtime.CompilerServices;
using Autofac;
using Client.Platform;
using Client.RateUs;
using Game.Client.DevTools;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Account;
using Game.Common.Entities.Room;
using Lobby.Purchases;
using Screens.Formatting;
using Screens.Storage;

namespace Lobby.DevTools;

/// <summary>All tools of the console, in their order. They resolve their services separately, so that a missing one breaks only one tool.</summary>
internal static class DevToolCatalogue
{
    // The code of a team is appended.
    private const string TeamLink = "https://localhost/dl/teamfight/";

    /// <summary>
    /// These access rules must stay above Entries. Static initializers run from top to bottom, and
    /// the entries copy the references at once, so a rule declared further down would still be null
    /// in them.
    /// </summary>
    private static readonly DevToolAccess Language = For(DevToolCategory.Language, RoomTypeCode.Meta);
    private static readonly DevToolAccess Meta = For(DevToolCategory.Meta, RoomTypeCode.Meta);
    private static readonly DevToolAccess DevMode = For(DevToolCategory.DevMode, RoomTypeCode.Battle);
    private static readonly DevToolAccess GameMode = For(DevToolCategory.GameMode, RoomTypeCode.Meta);
    private static readonly DevToolAccess MapAndLvl = For(DevToolCategory.MapAndLvl, RoomTypeCode.Meta);
    /// <summary>
    /// Shares the Common category with TeamLinks but is also meant for battles, while the team
    /// links are limited to the meta room.
    /// </summary>
    private static readonly DevToolAccess Test = For(DevToolCategory.Common, RoomTypeCode.Battle, RoomTypeCode.Meta);
    private static readonly DevToolAccess TeamLinks = For(DevToolCategory.Common, RoomTypeCode.Meta);
    private static readonly DevToolAccess ServerApi = For(DevToolCategory.ServerApi, RoomTypeCode.Meta);

    /// <summary>
    /// The spreads run all the groups once, when the class is initialized, and the result is kept.
    /// The groups themselves are properties that build new entries on each read, so other code
    /// should use this list.
    /// </summary>
    public static IReadOnlyList<DevToolEntry> Entries { get; } =
    [
        .. Switches.Arena, .. Switches.DebugInfo, .. Languages, .. MetaButtons, .. Switches.Meta, .. Switches.Players, .. Switches.Enemies,
        .. DevModeCommands, .. GameModes, .. Locations, .. Leagues, .. Tests, .. ServerCommands,
    ];

    /// <summary>
    /// Created on first use, which is a click on one of the two logging buttons, so building the
    /// list doesn't need the log manager.
    /// </summary>
    private static ILogger Log => field ??= LogManager.GetLogger<IDevTool>();

    /// <summary>
    /// Choosing a language stores its name under the key of the overridden locale, and "Reset"
    /// deletes that key. The names must match those in the locale tables exactly, or Contains hides
    /// the button.
    /// </summary>
    private static IEnumerable<DevToolEntry> Languages =>
    [
        Button<ILocalPlayerPrefs>(Language, "Reset", static preferences => preferences.DeleteKey(Localizer.OverriddenLocaleKey)),
        .. new[] { "English", "Russian", "Spanish", "German", "French", "Portuguese", "Korean", "Japanese" }.Select(static language => Button(
            Language,
            language,
            services =>
            {
                var preferences = services.Resolve<ILocalPlayerPrefs>();
                return () => preferences.SetString(Localizer.OverriddenLocaleKey, language);
            },
            services =>
            {
                // The tables are resolved once for each tool, but the returned check runs whenever
                // IsOffered is read, so it sees the languages that the tables hold at that time.
                var texts = services.Resolve<ILocaleTables>();
                return () => texts.Languages.Contains(language);
            })),
    ];

    private static IEnumerable<DevToolEntry> MetaButtons =>
    [
        Button<ILocalPlayerPrefs>(Meta, "Reset Rate Us Player Prefs", static preferences =>
        {
            // Clears all three keys. The next button touches only AllowedNextTime, and it writes
            // the current local time there instead of deleting the key.
            preferences.DeleteKey(RateUsPreferences.NeverShow);
            preferences.DeleteKey(RateUsPreferences.AllowedNextTime);
            preferences.DeleteKey(RateUsPreferences.WasLastNegative);
        }),
        Button<ILocalPlayerPrefs>(Meta, "Reset Rate Us Next Time Show Cooldown", static preferences =>
            preferences.SetString(RateUsPreferences.AllowedNextTime, DateTime.Now.ToStringInvariant())),
        Button(Meta, "Reset Offer Popup Cooldown", static services =>
        {
            // The short form of Button resolves a single service, so a tool with two of them uses
            // the factory form: resolve here, and return a delegate that holds both.
            var (preferences, offers) = (services.Resolve<ILocalPlayerPrefs>(), services.Resolve<IOfferStateModel>());
            return () =>
            {
                preferences.DeleteKey(IOfferStateModel.Key);
                offers.Reset();
            };
        }),
        Button(Meta, "Reset New Markers Info", static services =>
        {
            var (profile, seenEntities) = (services.Resolve<IUserProfileController>(), services.Resolve<ISeenEntitiesManager>());
            return () =>
            {
                // Goes through the whole enum, so a category added later is reset too without a
                // change here.
                foreach (var category in Enum.GetValues<Category>())
                    seenEntities.Reset(category);
                // Comes after the loop, so that the calculator runs when the categories have
                // already been reset.
                Revalidate(profile);
            };
        }),
        Button(Meta, "Delete Seen New Markers Info", static services =>
        {
            var profile = services.Resolve<IUserProfileController>();
            var seenEntities = services.Resolve<ISeenEntitiesManager>();
            var preferences = services.Resolve<ILocalPlayerPrefs>();
            var quests = services.Resolve<IQuestManager>();
            return () =>
            {
                // Deletes the stored key before the markers are validated again, so that the
                // calculator doesn't run with the old entry still in the preferences.
                preferences.DeleteKey(AttentionMarkerTypeCalculator.ProfileKey);
                Revalidate(profile);
                // Only quests are marked as seen here, one by one by their ids. A quest whose type
                // has any other number than the three categories below is skipped.
                foreach (var quest in quests.Quests)
                {
                    // The types of quests have the same numbers as their categories.
                    if ((Category)quest.Type is Category.DailyQuest or Category.SeasonQuest or Category.Task)
                        seenEntities.MarkAsSeen((Category)quest.Type, quest.Id);
                }
            };
        }),
    ];

    /// <summary>
    /// Makes a button for each member of the enum, labelled with the member's name, so a new
    /// command appears in the console by itself.
    /// </summary>
    private static IEnumerable<DevToolEntry> DevModeCommands => Enum.GetValues<DevModeGameToolCommandCode>().Select(static command => Button(
        DevMode,
        command.ToString(),
        services =>
        {
            var match = services.Resolve<IDevModeToolApi>();
            return () => match.DevModeCommand(command);
        },
        static services =>
        {
            // Matches in other modes ignore these commands.
            var rooms = services.Resolve<IRoomController>();
            // Evaluated on each read of IsOffered, so the buttons follow a change of room. Without
            // a room the left side is null, which doesn't equal DevMode, and the commands aren't
            // offered.
            return () => rooms.Room?.GameMode == GameModeCode.DevMode;
        }));

    /// <summary>
    /// A chosen list rather than the whole enum, unlike the commands above: a new mode must be
    /// added here to get a button. A click only sends the mode to the server and doesn't start a
    /// match.
    /// </summary>
    private static IEnumerable<DevToolEntry> GameModes =>
        new[]
        {
            GameModeCode.BattleNewbieLocation0, GameModeCode.BattleNewbieLocation1, GameModeCode.BattleNewbieLocation2, GameModeCode.BattleForKrobles,
            GameModeCode.FlagCapture, GameModeCode.BattleForKroblesHardcore, GameModeCode.CoopHotSpot, GameModeCode.CoopLama, GameModeCode.DevMode,
        }.Select(static mode => Button<IDebugApiTool>(GameMode, mode.ToString(), next => next.ChangeGameMode(mode)));

    /// <summary>
    /// Range takes a start and a count, so this gives the six indexes from -1 to 4. The button for
    /// -1 is offered regardless of the data; the others are offered only if the definitions have a
    /// location with that index.
    /// </summary>
    private static IEnumerable<DevToolEntry> Locations => Enumerable.Range(-1, 6).Select(static index => Button(
        MapAndLvl,
        index < 0 ? "USE DEFAULT location (RND)" : $"Next location index {index}",
        services =>
        {
            var next = services.Resolve<IDebugApiTool>();
            return () => next.ChangeLocationIndex(index);
        },
        _ => () => index < 0 || BaseDataFacade.Instance.Location.HasIndex(index)));

    /// <summary>
    /// Gives the leagues -1, 0, 1 and 2. The label counts from 1 but the value sent counts from 0,
    /// so "Set league 3" sends 2. No check is passed, so all four are offered.
    /// </summary>
    private static IEnumerable<DevToolEntry> Leagues => Enumerable.Range(-1, 4).Select(static league => Button<IDebugApiTool>(
        MapAndLvl, league < 0 ? "USE DEFAULT league (RND)" : $"Set league {league + 1}", next => next.ChangeLeague(league)));

    /// <summary>
    /// The logging and exception buttons need no service: the outer lambda ignores the context, and
    /// the inner one is the action. The exception is therefore thrown on a click and not while the
    /// tool is being created.
    /// </summary>
    private static IEnumerable<DevToolEntry> Tests =>
    [
        Button<IGameStateMachine>(Test, "Disconnect From Server", static connection => connection.SetDisconnectState(DisconnectCodes.AUTH_CHANGE_ACCOUNT)),
        Button(Test, "Debug!", static _ => static () => Log.Debug("debug tools debug test text")),
        Button(Test, "Warning!", static _ => static () => Log.Warn("debug tools warning test text")),
        Button(Test, "Exception!!!", static _ => static () => throw new DebugException("Special test exception to crush game")),
        Button(Test, "Stack Overflow!!!", static _ => static () => { }),
        Button<IVellumAppAdapter>(
            For(DevToolCategory.Common, RoomTypeCode.Battle, RoomTypeCode.Meta, RoomTypeCode.Tutorial),
            "Fake DeepLink",
            static app => app.DebugDeepLinkInject(TeamLink + "debug")),
        Button(TeamLinks, "DeepLink Set [LPP]", static services =>
        {
            // The clipboard is read on the click, not when the tool is created, so the team's code
            // can be copied while the console is open. With "abc" copied, the stored link is
            // TeamLink followed by "abc".
            var (preferences, app) = (services.Resolve<ILocalPlayerPrefs>(), services.Resolve<IVellumAppAdapter>());
            return () => preferences.SetString(DeepLinkProvider.TestLink, TeamLink + app.SystemCopyBuffer);
        }),
        Button<ILocalPlayerPrefs>(TeamLinks, "DeepLink Unset [LPP]", static preferences => preferences.DeleteKey(DeepLinkProvider.TestLink)),
        Button(TeamLinks, "DeepLink Force", static services =>
        {
            // Passes the clipboard on as it is, without putting TeamLink in front, so here the
            // text to copy is the whole argument of ForceDeeplink and not just a team's code.
            var (links, app) = (services.Resolve<IDeepLinkProvider>(), services.Resolve<IVellumAppAdapter>());
            return () => links.ForceDeeplink(app.SystemCopyBuffer);
        }),
    ];

    /// <summary>
    /// The cheats share the ServerApi rule and so belong to the meta room. "Skip Tutorial" has a
    /// rule of its own in the same category, because it is for players who are still in a tutorial
    /// or a battle.
    /// </summary>
    private static IEnumerable<DevToolEntry> ServerCommands =>
    [
        Cheat("Reset Tutorial", CheatMetaGameCommandCode.ResetTutorial),
        Cheat("Hand All Chars", CheatMetaGameCommandCode.HandAllCharacters),
        Cheat("Hand All Inventory", CheatMetaGameCommandCode.HandAllInventory),
        Cheat("Hand All Equip", CheatMetaGameCommandCode.HandAllEquip),
        Cheat("Reset Hand All", CheatMetaGameCommandCode.ResetHandAll),
        Button(For(DevToolCategory.ServerApi, RoomTypeCode.Tutorial, RoomTypeCode.Battle), "Skip Tutorial", static services =>
        {
            // The room is changed in the callback of Send rather than right after the call, so
            // joining the meta room waits for the request that marks the tutorial as shown.
            var (rooms, server) = (services.Resolve<IRoomController>(), services.Resolve<IGameServerApi>());
            return () => server.Request(new PlayerMessage.SetTutorialShownC2S()).SetBlocking(true).Send(_ => rooms.RoomJoin(RoomTypeCode.Meta));
        }),
        Cheat("Boost Resources", CheatMetaGameCommandCode.BoostResources),
        Cheat("Boost Characters", CheatMetaGameCommandCode.BoostCharacters),
        Cheat("Reset Characters", CheatMetaGameCommandCode.ResetCharacters),
        Button<IRoomController>(ServerApi, "Start Replay", static rooms => rooms.RoomJoin(RoomTypeCode.BattleReplay)),
    ];

    /// <summary>
    /// Gives every tool of the catalogue the same role, Moderator, and a single category. Only the
    /// category and the rooms vary, so a tool for another role would have to create its access rule
    /// itself.
    /// </summary>
    private static DevToolAccess For(DevToolCategory category, params RoomTypeCode[] rooms) => new(UserRoleCode.Moderator, [category], rooms);

    /// <summary>
    /// Sends the command alone and leaves Value unset. Commands that need a number, such as the
    /// next location or league, go through IDebugApiTool, which fills in both.
    /// </summary>
    private static DevToolEntry Cheat(string name, CheatMetaGameCommandCode command) =>
        Button<IGameServerApi>(ServerApi, name, server => server.Message(new PlayerMessage.CheatMetaGameC2S { Command = command }));

    /// <summary>
    /// The short form for tools with a single service. It is resolved when the tool is created, so
    /// if it is missing the factory fails and not the click. There is no way to pass a check here,
    /// so such a tool is offered whenever its access rule allows it.
    /// </summary>
    private static DevToolEntry Button<TService>(DevToolAccess access, string name, Action<TService> action)
        where TService : notnull => Button(access, name, services =>
        {
            var service = services.Resolve<TService>();
            return () => action(service);
        });

    /// <summary>
    /// Both delegates work in two steps: the outer one gets the context and runs once for each
    /// tool, and the inner one runs on each click or each read of IsOffered. Services should be
    /// resolved in the outer step, as the inner one no longer gets the context.
    /// </summary>
    private static DevToolEntry Button(
        DevToolAccess access, string name, Func<IComponentContext, Action> createAction, Func<IComponentContext, Func<bool>>? isOffered = null) =>
        new(name, access, services => new DevToolAction(name, createAction(services), isOffered?.Invoke(services)));

    /// <summary>
    /// Reads the profile at the time of the call, so the markers are validated against the items
    /// and characters that the player has then.
    /// </summary>
    private static void Revalidate(IUserProfileController profile) => profile.AttentionMarkersCalculator.ValidateNewAttentionMarkersForProfileData(
        profile.ProfileId, profile.SelectedItems, profile.Characters, profile.CustomizationItems);

    private sealed class DevToolAction(string name, Action action, Func<bool>? isOffered) : IDevToolAction
    {
        public string Name => name;

        /// <summary>
        /// A tool without a check counts as offered. This is separate from the access rule, which
        /// is kept in the entry and not in the tool.
        /// </summary>
        public bool IsOffered => isOffered?.Invoke() ?? true;

        public void Use() => action();
    }

    /// <summary>
    /// Thrown only by the exception button, so that its type tells a deliberate failure from a real
    /// one in a log.
    /// </summary>
    private sealed class DebugException(string message) : Exception(message);

    /// <summary>Toggles for all flags in the settings that have an effect.</summary>
    private static class Switches
    {
        public static IEnumerable<DevToolEntry> Arena
        {
            get
            {
                // The family carries what these switches have in common: the access rule and the
                // way from the settings to the object with the flags. The getter and setter of a
                // switch must name the same flag, since nothing here compares them.
                var family = new Family<DevToolCommonState>(
                    For(DevToolCategory.Common, RoomTypeCode.Battle, RoomTypeCode.Tutorial), static settings => settings.CommonState);
                return
                [
                    family.Switch("Grid", static state => state.ShowGrid, static (state, value) => state.ShowGrid = value),
                    family.Switch("Obstacles", static state => state.ShowObstacles, static (state, value) => state.ShowObstacles = value),
                    family.Switch(
                        "Path Obstacles", static state => state.ShowPathfindingObstacles, static (state, value) => state.ShowPathfindingObstacles = value),
                    family.Switch("Traps", static state => state.ShowTraps, static (state, value) => state.ShowTraps = value),
                    family.Switch("Enemy Spawn Zones", static state => state.ShowEnemySpawns, static (state, value) => state.ShowEnemySpawns = value),
                ];
            }
        }

        public static IEnumerable<DevToolEntry> DebugInfo
        {
            get
            {
                // Unlike the arena switches, these are for the meta room as well as for battles.
                var family = new Family<DevToolDebugInfo>(
                    For(DevToolCategory.DebugInfo, RoomTypeCode.Battle, RoomTypeCode.Meta), static settings => settings.DebugInfo);
                return
                [
                    family.Switch("Server API", static state => state.ShowGameServerAPI, static (state, value) => state.ShowGameServerAPI = value),
                    family.Switch("FPS", static state => state.ShowFPS, static (state, value) => state.ShowFPS = value),
                    family.Switch("Enemy Count", static state => state.ShowEnemyCount, static (state, value) => state.ShowEnemyCount = value),
                    family.Switch("Build Info", static state => state.ShowBuildInfo, static (state, value) => state.ShowBuildInfo = value),
                    family.Switch("Ping", static state => state.ShowPing, static (state, value) => state.ShowPing = value),
                ];
            }
        }

        public static IEnumerable<DevToolEntry> Meta
        {
            get
            {
                // The class name is needed: within Switches, plain Meta would mean this property
                // and not the access rule.
                var family = new Family<DevToolMetaSettings>(DevToolCatalogue.Meta, static settings => settings.MetaSettings);
                return
                [
                    family.Switch("Debug Info(Good|Stuff)", static state => state.ShowDebugInfo, static (state, value) => state.ShowDebugInfo = value),
                    family.Switch("Quest Id", static state => state.ShowQuestsId, static (state, value) => state.ShowQuestsId = value),
                ];
            }
        }

        public static IEnumerable<DevToolEntry> Players
        {
            get
            {
                // Three families, because the flags lie in three objects of the settings and
                // appear under three categories. Labels are only unique within a family: "Perk
                // Radius" exists for both the player and the shape, and each switches its own
                // flag, so a tool can't be identified by its name alone.
                var equipment = new Family<DevToolPlayerEquipmentState>(
                    For(DevToolCategory.PlayerEquipment, RoomTypeCode.Battle), static settings => settings.PlayerEquipmentState);
                var player = new Family<DevToolPlayerState>(For(DevToolCategory.Player, RoomTypeCode.Battle), static settings => settings.PlayerState);
                var shape = new Family<DevToolPlayerShapeState>(
                    For(DevToolCategory.PlayerShape, RoomTypeCode.Battle), static settings => settings.PlayerShapeState);
                return
                [
                    equipment.Switch("Player Id", static state => state.ShowPlayerId, static (state, value) => state.ShowPlayerId = value),
                    player.Switch("Health", static state => state.ShowHealth, static (state, value) => state.ShowHealth = value),
                    player.Switch("Damage", static state => state.ShowDamage, static (state, value) => state.ShowDamage = value),
                    player.Switch("Speed", static state => state.ShowSpeed, static (state, value) => state.ShowSpeed = value),
                    player.Switch("Hits", static state => state.ShowHits, static (state, value) => state.ShowHits = value),
                    player.Switch("Perk cd", static state => state.ShowPerkCooldown, static (state, value) => state.ShowPerkCooldown = value),
                    player.Switch("Perk Radius", static state => state.ShowPerkRadius, static (state, value) => state.ShowPerkRadius = value),
                    player.Switch("Perk Distance", static state => state.ShowPerkDistance, static (state, value) => state.ShowPerkDistance = value),
                    player.Switch(
                        "Other Perk Duration", static state => state.ShowOtherPerkDuration, static (state, value) => state.ShowOtherPerkDuration = value),
                    shape.Switch("Client Pos", static state => state.ShowClientPosition, static (state, value) => state.ShowClientPosition = value),
                    shape.Switch("Server Pos", static state => state.ShowServerPosition, static (state, value) => state.ShowServerPosition = value),
                    shape.Switch("Radius", static state => state.ShowRadius, static (state, value) => state.ShowRadius = value),
                    shape.Switch("Move Direction", static state => state.ShowMoveDirection, static (state, value) => state.ShowMoveDirection = value),
                    shape.Switch("Attack Radius", static state => state.ShowAttackRadius, static (state, value) => state.ShowAttackRadius = value),
                    shape.Switch("Attack Cone", static state => state.ShowAttackCone, static (state, value) => state.ShowAttackCone = value),
                    shape.Switch("Agr Areas", static state => state.ShowAgrAreas, static (state, value) => state.ShowAgrAreas = value),
                    shape.Switch("Perk Radius", static state => state.ShowPerkRadius, static (state, value) => state.ShowPerkRadius = value),
                    shape.Switch("Body Rect", static state => state.ShowBodySize, static (state, value) => state.ShowBodySize = value),
                ];
            }
        }

        public static IEnumerable<DevToolEntry> Enemies
        {
            get
            {
                // Both families share this rule, so the shape and state switches appear together
                // under one category although their flags lie in different objects.
                var access = For(DevToolCategory.Zombie, RoomTypeCode.Battle);
                var shape = new Family<DevToolZombieShapeState>(access, static settings => settings.ZombieShapeState);
                var zombie = new Family<DevToolZombieState>(access, static settings => settings.ZombieState);
                return
                [
                    shape.Switch("Radius", static state => state.ShowRadius, static (state, value) => state.ShowRadius = value),
                    shape.Switch("Bullet Body", static state => state.ShowBulletBody, static (state, value) => state.ShowBulletBody = value),
                    shape.Switch("Move Direction", static state => state.ShowMoveDirection, static (state, value) => state.ShowMoveDirection = value),
                    shape.Switch("Attack Radius", static state => state.ShowAttackRadius, static (state, value) => state.ShowAttackRadius = value),
                    zombie.Switch("Health", static state => state.ShowHealth, static (state, value) => state.ShowHealth = value),
                    zombie.Switch("Damage", static state => state.ShowDamage, static (state, value) => state.ShowDamage = value),
                    zombie.Switch("Speed", static state => state.ShowSpeed, static (state, value) => state.ShowSpeed = value),
                    zombie.Switch("Hits", static state => state.ShowHits, static (state, value) => state.ShowHits = value),
                ];
            }
        }

        private sealed class Family<TState>(DevToolAccess access, Func<IDevToolSettings, TState> group)
            where TState : ReactiveObject<TState>
        {
            /// <summary>
            /// The compiler fills in property with the source text of the get argument; for "Grid"
            /// that is "static state =&gt; state.ShowGrid". Callers should therefore leave the
            /// parameter out and write the getter as a lambda on the spot, since a delegate from a
            /// variable would pass on the variable's name instead of the flag's.
            /// </summary>
            public DevToolEntry Switch(
                string name, Func<TState, bool> get, Action<TState, bool> set, [CallerArgumentExpression(nameof(get))] string property = "") =>
                new(name, access, services => new DevToolToggle<TState>(name, group(services.Resolve<IDevToolSettings>()), get, set, property));
        }

        /// <summary>
        /// Adds only the label. Reading, writing and reporting the flag are left to the base class,
        /// which gets the state object, both delegates and the getter's text.
        /// </summary>
        private sealed class DevToolToggle<TState>(string name, TState state, Func<TState, bool> get, Action<TState, bool> set, string property)
            : DevToolToggleBase<TState>(state, get, set, property)
            where TState : ReactiveObject<TState>
        {
            public override string Name => name;
        }
    }
}
