/*
 * Groups quest icons by inclusive ranges of enum values, so a new icon must be numbered within its
 * group's range.
 */
namespace Game.Common.Entities.Quest;

public static class QuestTagsExtensions
{
    public static bool IsCharacter(this QuestIcon icon) => icon is >= QuestIcon.Kid_1 and <= QuestIcon.Kid_Last;

    public static bool IsMode(this QuestIcon icon) => icon is >= QuestIcon.Mode_Solo and <= QuestIcon.Mode_Flag;
}
