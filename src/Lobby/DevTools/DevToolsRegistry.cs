using Autofac;
using Game.Client.DevTools;
using Game.Common.Entities.Account;
using Game.Common.Entities.Room;

namespace Lobby.DevTools;

/// <summary>The console shows these names.</summary>
public enum DevToolCategory
{
    None = 0,
    DebugInfo = 1,
    Common = 2,
    ServerApi = 3,
    DevMode = 4,
    MapAndLvl = 5,
    GameMode = 6,
    Player = 7,
    PlayerShape = 8,
    PlayerEquipment = 9,
    Zombie = 10,
    Meta = 11,
    Language = 12,
}

/// <summary>The minimum role for a tool, its categories in the console, and the rooms in which it is available.</summary>
public sealed record DevToolAccess(UserRoleCode MinimumUserRole, IReadOnlyList<DevToolCategory> Categories, IReadOnlyList<RoomTypeCode> RoomTypeCodes);

/// <param name="Name">The name for the log, in case the tool can't be created.</param>
/// <param name="Create">Creates the tool, and resolves its services.</param>
public sealed record DevToolEntry(string Name, DevToolAccess Access, Func<IComponentContext, IDevTool> Create);

public sealed record CommandInfo(
    IDevTool Tool, UserRoleCode MinimalRoleForAccess, IReadOnlyList<DevToolCategory> CategoryList, IReadOnlyList<RoomTypeCode> RoomList);

public interface IDevToolsRegistry
{
    /// <summary>Returns all tools, which are created on the first call.</summary>
    IReadOnlyList<CommandInfo> GetCommandInfos();
}

public sealed class DevToolsRegistry(ILifetimeScope services, IReadOnlyList<DevToolEntry> entries, ILogger log) : IDevToolsRegistry
{
    private List<CommandInfo>? _infos;

    public IReadOnlyList<CommandInfo> GetCommandInfos() => _infos ??= GenerateCommandsInfo();

    private List<CommandInfo> GenerateCommandsInfo()
    {
        var infos = new List<CommandInfo>(entries.Count);
        foreach (var (name, access, create) in entries)
        {
            try
            {
                infos.Add(new CommandInfo(create(services), access.MinimumUserRole, access.Categories, access.RoomTypeCodes));
            }
            catch (Exception exception)
            {
                // Continue with the other tools.
                log.Error($"Unable to create the console tool \"{name}\"", exception);
            }
        }
        return infos;
    }
}

public sealed record CommandGroup(DevToolCategory DevToolCategory, IReadOnlyList<IDevTool> Tools);

public interface IDevToolsCommandsFilter
{
    IReadOnlyList<CommandGroup> GetCommandGroups(RoomTypeCode roomTypeCode, UserRoleCode userRoleCode);
}

public sealed class DevToolsCommandsFilter(IDevToolsRegistry registry) : IDevToolsCommandsFilter
{
    /// <summary>Returns categories and tools in the order of the registry.</summary>
    public IReadOnlyList<CommandGroup> GetCommandGroups(RoomTypeCode roomTypeCode, UserRoleCode userRoleCode)
    {
        var groups = new OrderedDictionary<DevToolCategory, List<IDevTool>>();
        foreach (var info in registry.GetCommandInfos().Where(info => IsCommandAvailable(info, roomTypeCode, userRoleCode)))
        {
            foreach (var category in info.CategoryList)
            {
                if (!groups.TryGetValue(category, out var tools))
                    groups[category] = tools = [];
                tools.Add(info.Tool);
            }
        }
        return [.. groups.Select(static group => new CommandGroup(group.Key, group.Value))];
    }

    public static bool IsCommandAvailable(CommandInfo info, RoomTypeCode roomTypeCode, UserRoleCode userRoleCode)
    {
        ArgumentNullException.ThrowIfNull(info);
        return userRoleCode >= info.MinimalRoleForAccess && info.RoomList.Contains(roomTypeCode) && info.Tool.IsOffered;
    }
}
