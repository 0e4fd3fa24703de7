using System.Reflection;

namespace Game.Common.Fight;

/// <summary>Identifies the format of the records. Client and server can only play together if it is the same.</summary>
public static class BattleProtocol
{
    private static readonly Assembly[] Assemblies =
        [typeof(PlayerMessage).Assembly, typeof(BaseDataFacade).Assembly, typeof(BattleProtocol).Assembly];

    /// <summary>A hash of all record definitions. It is the same for every build of the same definitions.</summary>
    public static string Hash { get; } = string.Concat(Assemblies
        .SelectMany(static assembly => assembly.GetCustomAttributes<ProtoShapesAttribute>())
        .Select(static shapes => shapes.Hash)
        .Order(StringComparer.Ordinal));
}
