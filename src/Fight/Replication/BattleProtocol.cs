using System.Reflection;

namespace Game.Common.Fight;

/// <summary>Tells builds apart whose records differ: a client and a server must agree on it.</summary>
public static class BattleProtocol
{
    private static readonly Assembly[] Assemblies =
        [typeof(PlayerMessage).Assembly, typeof(BaseDataFacade).Assembly, typeof(BattleProtocol).Assembly];

    /// <summary>Equal for equal records, whoever builds them.</summary>
    public static string Hash { get; } = string.Concat(Assemblies
        .SelectMany(static assembly => assembly.GetCustomAttributes<ProtoShapesAttribute>())
        .Select(static shapes => shapes.Hash)
        .Order(StringComparer.Ordinal));
}
