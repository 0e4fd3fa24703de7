/*
 * Compares the rules of matches with the definitions and with factors fixed in code. Run goes
 * through match pay, krobles boosters, mode slots, quests, bots and leagues in one pass and keeps
 * no state. Slots are checked from two sides: their modes must exist in Rules.Modes, and the mode
 * that a quest asks for must be in some slot.
 */
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Quest;

namespace ContentBuilder.Checks;

/// <summary>Checks the rewards of matches, krobles boosters, the modes that players can choose, bots, and leagues.</summary>
internal static class RuleChecks
{
    public static void Run(CheckedContent content)
    {
        var pay = content.Rules.MatchPay;
        var slots = content.Rules.ModeSlots;
        var modes = content.Rules.Modes;
        foreach (var (name, values) in new[] { (nameof(pay.BattlePoints), pay.BattlePoints), (nameof(pay.Reputation), pay.Reputation) })
        {
            content.Require(values.Length > 0, pay, $"{name} needs a value for each place");
            // Equal neighbours are fine: 10, 8, 8 passes and 8, 10 fails. CheckRoad in
            // ProgressChecks relies on this when it takes the first value as the most that a match
            // can bring.
            content.Require(values.SequenceEqual(values.OrderDescending()), pay, $"{name}: a better place must not bring less");
        }
        var boosters = content.Definitions.BattleBoostersDef;
        foreach (var booster in BattleBoosterExtensions.AllBoosterTypes.Where(BattleBoosterExtensions.IsKroblePercent))
        {
            var factor = booster.ConvertToMultiplierValue();
            // A booster without an entry reads as the default value, so leaving it out doesn't
            // excuse it from the comparison.
            content.Require(
                boosters.BonusValues.GetValueOrDefault(booster) == factor,
                boosters,
                $"BonusValues: {booster} must be {factor}, because players are paid by this factor in the code");
        }
        // The pattern needs a first slot with exactly one mode and no required reputation, and
        // accepts any slots after it. It also fails on an empty list, where no slot exists to
        // describe, hence the fixed text as the source.
        content.Faults.Require(
            slots is [{ Reputation: 0, Modes: [GameModeCode.BattleForKrobles] }, ..],
            slots.Count > 0 ? content.DescribeSource(slots[0]) : "design: ModeSlots",
            "must begin with BattleForKrobles, which is open to everybody at any time");
        foreach (var slot in slots)
        {
            content.Require(slot.Modes.Length > 0, slot, "Modes is empty");
            foreach (var mode in slot.Modes)
                content.Require(modes.Exists(hostMode => hostMode.Mode == mode), slot, $"there is no mode {mode}");
        }
        foreach (var quest in content.Definitions.Quests)
        {
            if (quest.Relations?.TryGetValue(QuestRelation.GameMode, out var mode) == true)
                content.Require(slots.Any(slot => slot.Modes.Contains((GameModeCode)mode)), quest, $"ModeSlots never offer the mode {mode}");
        }
        content.Faults.Require(content.Rules.Bots.Count > 0, "design: Bots", "at least one is needed to replace missing players");
        foreach (var league in content.Rules.Leagues)
            content.Require(league.LeastOfMatch < league.MostOfMatch, league, "LeastOfMatch must be below MostOfMatch");
    }
}
