namespace Game.Common.ABTest;

public static class AbTestConst
{
    public const string GroupNameA = "a";
    public const string GroupNameB = "b";
    public const string GroupNameC = "c";

    /// <summary>The group of players who aren't part of a test.</summary>
    public const string DefaultGroup = GroupNameA;

    public static readonly string[] Groups = [GroupNameA, GroupNameB, GroupNameC];
}
