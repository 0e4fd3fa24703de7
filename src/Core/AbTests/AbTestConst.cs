namespace Game.Common.ABTest;

public static class AbTestConst
{
    public const string GroupNameA = "a";
    public const string GroupNameB = "b";
    public const string GroupNameC = "c";

    /// <summary>Who isn't in a test sees what its first group sees.</summary>
    public const string DefaultGroup = GroupNameA;

    public static readonly string[] Groups = [GroupNameA, GroupNameB, GroupNameC];
}
