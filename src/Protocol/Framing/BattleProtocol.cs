namespace Game.Common.Protocol;

/// <summary>Tells builds apart whose messages differ: a client and a server must agree on it.</summary>
public static class BattleProtocol
{
    // The compiler makes it from all that is compiled: equal for equal records, whoever builds them.
    public static string Hash { get; } = typeof(BattleProtocol).Module.ModuleVersionId.ToString("N");
}
