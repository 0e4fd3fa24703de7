/*
 * Breaks the game's content in one place at a time and checks what the compiler says about it. The
 * table Mistakes feeds the last test, which replaces a piece of one file, compiles, and looks for
 * the expected message. The other tests cover what a replaced piece of text can't show: encodings,
 * the length of the error list, damaged or blocked output, and input that must be accepted.
 * Changes are made in a ContentFolder of the test's own, while ContentFolder.Original serves as
 * correct input and is only read.
 */
using System.Text;

namespace ContentBuilder.Tests;

/// <summary>Tests that mistakes of authors are reported with their place and reason.</summary>
public class BrokenContentTests
{
    /// <summary>
    /// The path within the content folder, as Replace needs it. Messages name files of the design
    /// folder without that first part, so the rows below expect "characters/nappo.json".
    /// </summary>
    private const string Nappo = "design/characters/nappo.json";

    /// <summary>Templates that each use the previous one twice.</summary>
    private static string Doubling => "\"t0\": {}, " + string.Concat(Enumerable.Range(1, 30).Select(static level =>
        $"\"t{level}\": {{ \"A\": {{ \"$template\": \"t{level - 1}\" }}, \"B\": {{ \"$template\": \"t{level - 1}\" }} }}, "));

    /// <summary>
    /// Each row has a file, a piece of its text, what to put in its place, and a part of the
    /// expected message. The pieces must match the files exactly, with spaces and line breaks, so a
    /// change to the layout of a content file can require a change here. The row with Doubling
    /// checks a limit: t1 uses t0 twice, t2 four times, and t30 would use it 2^30 times, over a
    /// billion. The compiler has to stop at 10000 templates instead of running out of time or
    /// memory.
    /// </summary>
    public static TheoryData<string, string, string, string> Mistakes => new()
    {
        { Nappo, "\"Difficulty\"", "\"Dificulty\"", "characters/nappo.json: CharacterDefs nappo, Dificulty: there is no such field" },
        { Nappo, "\"Simple\"", "\"-1\"", "CharacterDefs nappo, Difficulty: \"-1\" is not one of Simple" },
        { Nappo, "\"Velocity\": 15", "\"Velocity\": \"fast\"", "WeaponDefs water_pistol, Bullet.Velocity: \"fast\" is neither a number" },
        { Nappo, "\"Velocity\": 15", "\"Velocity\": 1,5", "Numbers are written with a point: 1.5" },
        { Nappo, "\"WeaponDamage\": 9", "\"WeaponHarm\": 9", "AttributeBaseValues.WeaponHarm: \"WeaponHarm\" is not one of WeaponDamage" },
        { Nappo, "@PerkDefs/lullaby", "@PerkDefs/lulaby", "CharacterDefs nappo, DefaultItems.Perk: there is no @PerkDefs/lulaby" },
        { Nappo, "@PerkDefs/lullaby", "@PerkDefs/ink_blot", "CharacterDefs nappo: DefaultItems.Perk must be one of its own items" },
        { Nappo, "\"Id\": 101,\n      \"Name\"", "\"Id\": 102,\n      \"Name\"", "102 is taken by characters/blotta.json: WeaponDefs ink_balloon" },
        {
            Nappo, "\"Id\": 1001,\n      \"Name\"", "\"Id\": 101,\n      \"Name\"",
            "PerkDefs lullaby: the id 101 is taken by characters/nappo.json: WeaponDefs water_pistol"
        },
        { Nappo, "\"$template\": \"perk\"", "\"$template\": \"perc\"", "characters/nappo.json: PerkDefs: there is no template \"perc\"" },
        {
            "design/characters/borrowed.json", "\"$like\": \"bubble_storm\"", "\"$like\": \"bubbles\"",
            "WeaponDefs bubble_storm of nappo: there is no row \"bubbles\""
        },
        {
            "design/characters/borrowed.json", "\"Id\": 401, \"CharacterId\": \"@CharacterDefs/nappo\"",
            "\"Id\": 401, \"CharacterId\": \"@CharacterDefs/knotty\"",
            "CharacterDefs nappo: a level unlocks the slot for RageWeapon, but there is only one item for it"
        },
        { "design/traps.json", "\"puddle\": {", "\"puddle\": { \"$template\": \"puddle\",", "traps.json: TrapDefs: the template \"puddle\" uses itself" },
        { "design/traps.json", "\"puddle\": {", $"{Doubling}\"puddle\": {{ \"$template\": \"t30\",", "traps.json: TrapDefs: uses more than 10000 templates" },
        {
            "design/attributes.json", "\"$templates\"", "\"WeaponDefs\": {}, \"$templates\"",
            "WeaponDefs: is a list here and a single record in attributes.json"
        },
        { "design/traps.json", "{ \"puddle\": { \"Pivot\": [0.5, 0.5] } }", "[]", "traps.json: $templates must be an object" },
        { Nappo, "\"PerkSkinDefs\": [", "\"PerkSkinDef\": [", "characters/nappo.json: PerkSkinDef 1001: there is no such table" },
        { Nappo, "\"Id\": 1,", "\"Id\": 1", "characters/nappo.json, line 8" },
        { Nappo, "\"Attack\": 3", "\"Vitality\": 3", "characters/nappo.json, line 11: Vitality is defined twice" },
        {
            "design/loot.json", "{ \"$name\": \"nothing\", \"Id\": 1000", "{ \"$name\": \"nothing\", \"Id\": 1000, \"Items\": null",
            "PickupTableDefs nothing, Items: is empty"
        },
        { "design/enemies/teddy.json", "@PickupTableDefs/enemy\"", "@PickupTableDefs/foe\"", "LootTableDefId: there is no @PickupTableDefs/foe" },
        { "design/levels/obstacles.json", "\"Id\": 2, \"Name\": \"toybox\"", "\"Name\": \"toybox\"", "levels/obstacles.json: ObstacleDefs toybox: has no id" },
        { "design/enemies/teddy.json", "[\"teddy\"]", "[\"bear\"]", "EnemyViewDefs Teddy: the tag \"bear\" is missing in EnemyTags" },
        { "design/enemies/tags.json", "\"bomb\": 14", "\"bomb\": 14, \"robot\": 14", "enemies/tags.json: EnemyTags: bomb and robot have the same number 14" },
        { "design/enemies/waves.json", "\"DamagePerHit\": 8", "\"DamagePerHit\": -8", "BasicEnemyStats.DamagePerHit: -8 is not between 0 and" },
        { "design/enemies/teddy.json", "\"CommonEnemies\": [\"Teddy\"],", "", "EnemyViewDefs Teddy: \"Teddy\" is not a behaviour" },
        { "design/traps.json", "\"Name\": \"FirePuddle\"", "\"Name\": \"Campfire\"", "TrapDefs: \"FirePuddle\" is missing" },
        {
            "design/levels/sandpit.json", "\"sandcastle\", \"Position\": [0, 0]", "\"sandcastle\", \"Position\": [0, 4]",
            "the enemy zone at (-2.5, 3) overlaps an obstacle"
        },
        {
            "design/levels/roundabout.json", "\"EnemySubTypesId\": [3]", "\"EnemySubTypesId\": [9]",
            "InteractiveObjectSettings 80200: there is no enemy 2:9 here"
        },
        {
            "design/levels/obstacles.json", "[[-0.75, -0.6], [-0.75, 0.6], [0.75, 0.6], [0.75, -0.6]]", "[]",
            "ObstacleDefs toybox: its Polygon needs three points"
        },
        { "design/levels/obstacles.json", "\"@PickupTableDefs/flag\"", "\"@PickupTableDefs/rage\"", "Modes Keep the flag: there is no flag" },
        {
            "design/levels/obstacles.json", "{ \"Is\": \"NextState\" }", "{ \"Is\": \"Collider\", \"Siez\": [1, 1] }",
            "States.2.Logic.Siez: there is no such field"
        },
        { "design/levels/meadow.json", "\"TransferPackSize\": 1,", "", "InteractiveObjectSettings 80400: the collector 1 takes nothing" },
        { "design/levels/meadow.json", "\"ActivationDistance\": 2.5,", "", "the collector 1 follows nobody" },
        { "design/levels/obstacles.json", "\"JackpotDropRndWeights\"", "// \"JackpotDropRndWeights\"", "JackpotDropRndWeights is missing" },
        { "design/levels/obstacles.json", ", \"SortingLayer\": \"Main\"", "", "each figure needs a SortingLayer, such as Main or Traps" },
        { "design/levels/obstacles.json", ", \"ResourceId\": \"ActivatableLotteryBox\"", "", "each of the SubViews needs a ResourceId" },
        {
            "design/attributes.json", "\"PlayerArmor\",\n      \"LevelValues\"", "\"PlayerMovementSpeed\",\n      \"LevelValues\"",
            "Modes Keep the flag: FlagOwnerBuffs: PlayerMovementSpeed can't be changed"
        },
        { "design/modes/teams.json", "\"TargetScore\": 150", "\"TargetScore\": 500", "Modes Hot spots: TargetScore is more than the hot spots hold" },
        {
            "design/modes/krobles_battle.json", "\"FirstLocationId\": 80102", "\"FirstLocationId\": 79000",
            "Modes Krobles battle: FirstLocationId: its location needs Collectors"
        },
        { "design/modes/flag.json", "[12, 6, 4]", "[12, 6, 5]", "Modes Keep the flag: TicksForOneKroble: the first must be a multiple of each" },
        {
            "design/levels/first_match.json", "[-3.2, -0.2, 0.4, 0.4]", "[-24.2, -0.2, 0.4, 0.4]",
            "InteractiveObjectSettings 79100: the player must start between"
        },
        { "design/levels/first_match.json", "[[-6.25, -5], [-6.25, 5], [-5.25, 5], [-5.25, -5]]", "[]", "TutorialDef: SecondDoorCollider needs three points" },
        { "design/levels/first_match.json", "\"fingertooltipult\"", "\"fingertooltiprage\"", "MapAnimationSettings: \"fingertooltipult\" is missing" },
        { "design/meta/items.json", "\"MaxLevel\": 1", "\"MaxLevel\": 2", "PedestalDefs plain: its UpgradeLevelsDefId has too few levels" },
        { "design/meta/quests.json", "@stuff/BattlePointsBP", "@GoodDefs/VIP", "Quests 1, RewardStuffId: 81 isn't the id of a row" },
        { "design/meta/quests.json", "[0, 3, 0, 0, 0, 0, 0]", "[0, 0, 0, 0, 0, 0, 0]", "QuestRolling: DailyCount and SeasonCountFree need a day with quests" },
        { "design/meta/passes.json", "\"Id\": 102,", "\"Id\": 101,", "BattlePassDef: the tier 101 of season 1 has the id of another one" },
        {
            "design/meta/passes.json", "@stuff/Krobles\", \"Amount\": 100", "@stuff/CharacterSkinDefs/pirate grabbo\", \"Amount\": 100",
            "BattlePassDef: the tier 102 gives several of something that players have only once"
        },
        {
            "design/meta/passes.json", "{ \"Id\": 102, \"$template\": \"pass tier 2\" }",
            "{ \"Id\": 102, \"$template\": \"pass tier 2\", \"FreeReward\": { \"StuffId\": \"@CharacterSkinDefs/grabbo\" } }",
            "meta/passes.json: BattlePassDef, Seasons.1.Tiers.2.FreeReward.StuffId: "
        },
        { "design/meta/passes.json", "\"2026-07-01\"", "\"2025-01-01\"", "BattlePassDef: the seasons 1 and 2 begin at the same time" },
        { "design/meta/passes.json", "\"2026-07-01\"", "\"2024-07-01\"", "BattlePassDef: a later season needs a higher id" },
        {
            "design/meta/passes.json", "\"$template\": \"pass tier 2\"", "\"$template\": \"pass teir 2\"",
            "meta/passes.json: BattlePassDef: there is no template \"pass teir 2\""
        },
        { "design/meta/rewards.json", "\"Level\": 2,", "\"Level\": 1,", "TreasuryDef: two of the MultiLevelBoosters have the same level" },
        { Nappo, "\"Velocity\": 15", "\"Velocity\": 1e999", "WeaponDefs water_pistol, Bullet.Velocity: 1e999 is not between 0 and 100" },
        { Nappo, "\"WeaponDamage\": 9", "\"WeaponDamage\": -9", "WeaponDefs water_pistol: WeaponDamage must be between 0 and 10000" },
        { Nappo, "\"PlayerMovementSpeed\": 3.5", "\"PlayerMovementSpeed\": 1000", "CharacterDefs nappo: PlayerMovementSpeed must be between 1 and 20" },
        { Nappo, "\"PlayerMaxHealth\": 100,", "", "CharacterDefs nappo: PlayerMaxHealth is missing" },
        { "design/characters/templates.json", "\"WeaponType\": \"Rage\",", "", "WeaponDefs bubble_storm: WeaponType is missing" },
        { "design/characters/slurp.json", "\"WeaponTrapId\": 11", "\"WeaponTrapId\": 99", "WeaponDefs dust_bag: WeaponTrapId: there is no trap 99" },
        { Nappo, "\"AimingType\": \"InPointRelease\",", "", "PerkDefs lullaby: AimingType must be InPointRelease" },
        {
            "design/characters/second_weapons.json", "\"@WeaponDefs/paint_roller\",\n      \"CharacterSkinId\": \"@CharacterSkinDefs/blotta\"",
            "\"@WeaponDefs/bubble_blower\",\n      \"CharacterSkinId\": \"@CharacterSkinDefs/nappo\"",
            "the weapon 301 has a look for the skin 6101 already"
        },
        { "design/enemies/black.json", "\"Weight\": 3", "\"Weight\": -3", "enemies/black.json: the template \"Black\", Weight: -3 is not between 0 and 10000" },
        {
            "design/enemies/fat.json", "\"MaxHealthMultiplier\"", "\"MaxHealthMultipler\"",
            "enemies/fat.json: the template \"Fat\", StatsMultipliers.MaxHealthMultipler: there is no such field"
        },
        {
            "design/enemies/black.json", "\"plain stats\"", "\"plain stat\"",
            "enemies/black.json: the template \"Black\", StatsMultipliers.$template: there is no template \"plain stat\""
        },
        {
            "design/enemies/waves.json", "\"ColliderRadius\": 0.42", "\"ColliderRadius\": 1e9",
            "waves.json: the template \"big enemy\", ColliderRadius: 1e9 is not between"
        },
        { "design/enemies/waves.json", "\"crowd\": {\n      \"Id\": 1", "\"crowd\": {\n      \"Id\": 2", "EnemySettings 80100: two EnemyTypes have the id 2" },
        { "design/levels/obstacles.json", "\"tube\": { \"Capacity\": 60", "\"tube\": { \"Capacity\": 0", "the collector 1 has no Capacity" },
        {
            "design/levels/first_match.json", "\"BigRageChargePickupTableId\": \"@PickupTableDefs/big rage charge\",", "",
            "TutorialDef: BigRageChargePickupTableId: there is no such loot table"
        },
        { "design/meta/championships.json", "\"StuffId\": \"@stuff/GraveDefs/laurels\"", "\"Amount\": 1", "StuffId: is missing" },
        { "design/meta/profile.json", "[1, 2, 3, ", "[1, 2, 2, ", "meta/profile.json: AvatarsDef: an AvatarId is listed twice" },
        { "design/meta/chests.json", "\"Id\": 1,", "\"Id\": 10001,", "10001 is not between 0 and 9999" },
        { "design/levels/toy_train.json", "\"MovePerKroble\": 0.14,", "", "it needs one pushed collector with a path" },
        { "themes.json", "\"Texts\": {", "\"Texts\": ", "themes.json, line " },
        { Nappo, "\"Simple\"", "77", "CharacterDefs nappo, Difficulty: 77 is invalid, expected " },
        { Nappo, "\"Simple\"", "\"Simple, Hard\"", "CharacterDefs nappo, Difficulty: \"Simple, Hard\" is not one of Simple" },
        {
            "design/levels/sandpit.json", "\"sandcastle\", \"Position\": [0, 0]", "\"sandcastle\", \"Position\": [1e30, 0]",
            "Position.1: 1e30 is not between -100 and 100"
        },
        { "design/levels/crossing.json", "\"kite\", ", "\"kite\", \"$center\": 2, ", "LevelDefs 801: $center needs two numbers" },
        { "design/modes/teams.json", "\"TeamCount\": 2", "\"TeamCount\": 2147483647", "TeamCount: 2147483647 is not between 0 and 16" },
        {
            "design/meta/passes.json", "\"PremiumGoodId\": \"@GoodDefs/second season pass\",", "",
            "meta/passes.json: BattlePassDef: season 2 needs a PremiumGoodId"
        },
        {
            "design/meta/shop.json", "\"SoftCurrencyGameStoreGoodIds\": [", "\"SoftCurrencyGameStoreGoodIds\": [0, ",
            "meta/shop.json: CurrencyDef, SoftCurrencyGameStoreGoodIds: 0 isn't the id of a row"
        },
        {
            "design/meta/shop.json", "\"Amount\": 80, \"CurrencyAmount\": 1200", "\"Amount\": 80, \"CurrencyAmount\": 0",
            "meta/shop.json: GoodDefs gold 80: it needs a CurrencyAmount, or IsFree"
        },
        {
            "design/meta/shop.json", "\"gold\": { \"Currency\": \"Krobles\", ", "\"gold\": { ",
            "meta/shop.json: GoodDefs gold 80: its Currency must be Krobles or GoldKrobles"
        },
        { "design/meta/shop.json", "\"MarkerParams\": [\"25\"],", "", "the sticker Benefit needs its number in MarkerParams" },
        {
            "design/meta/shop.json", "\"DiscountPercents\": 30", "\"DiscountPercents\": 35",
            "GoodDefs jitters offer: its sticker says 30 %, and its DiscountPercents 35"
        },
        { "design/meta/shop.json", "\"DiscountPercents\": 30,", "", "GoodDefs jitters offer: IsOnSale requires DiscountPercents between 1 and 99" },
        { "design/meta/shop.json", "\"Amount\": 80, ", "\"Amount\": 0, ", "GoodDefs gold 80, Amount: 0 is not between 1 and 1000000" },
        {
            "design/meta/passes.json", "\"VIP\", \"Id\": 2, \"Flags\": [\"Vip\", \"ModSubscription1\"], \"Duration\": \"30.",
            "\"VIP\", \"Id\": 2, \"Flags\": [\"Vip\", \"ModSubscription1\"], \"Duration\": \"14.",
            "VipPassDef: a plan promises 30 days, and its good brings 14"
        },
        {
            "design/meta/passes.json", "{ \"GoodId\": \"@GoodDefs/VIP\", \"Days\": 30 },", "",
            "VipPassSubscriptionPlans needs a plan with the season's pass and one without"
        },
        {
            "design/meta/passes.json", "\"VIP\", \"Id\": 2, \"Flags\": [\"Vip\", \"ModSubscription1\"],", "\"VIP\", \"Id\": 2,",
            "LicenceDefs VIP: it needs Flags and a Duration"
        },
        { "design/meta/passes.json", "\"BattlePoints\": 20,", "", "a tier of season 1 has no BattlePoints" },
        {
            "design/meta/passes.json", "\"PremiumGoodId\": \"@GoodDefs/second season pass\"", "\"PremiumGoodId\": \"@GoodDefs/first season pass\"",
            "BattlePassDef: the good 71 doesn't sell the pass of season 2"
        },
        {
            "design/meta/passes.json", "\"VIP\", \"Id\": 2,",
            "\"VIP for a week\", \"Id\": 3, \"Flags\": [\"Vip\"], \"Duration\": \"7.00:00:00\" }, { \"$name\": \"VIP\", \"Id\": 2,",
            "LicenceDefs VIP for a week: there is no text 3"
        },
        {
            "design/meta/shop.json", "\"GroupType\": \"DailyReward\", \"GoodIds\": [",
            "\"GroupType\": \"DailyReward\", \"GoodIds\": [\"@GoodDefs/small chest\", ",
            "GoodDefs small chest: the GoodType of goods in DailyReward must be DailyReward"
        },
        { "design/meta/items.json", "@GoodDefs/balloons", "@GoodDefs/cake", "GraveDefs balloons: its DirectBuyGoodId sells something else" },
        { "design/meta/profile.json", "\"FallbackId\": 1", "\"FallbackId\": 99", "AvatarsDef: FallbackId must be one of the avatars" },
        {
            "design/meta/chests.json", "\"@stuff/WeaponDefs/corn_cob\", \"Group\": 2, \"Weight\": 1", "\"@stuff/WeaponDefs/corn_cob\", \"Group\": 2",
            "ChestDefs big, Items.23.Weight: is missing"
        },
        { "design/meta/quests.json", "\"Amount\": 75,", "", "Quests 1, Amount: is missing" },
        { "design/meta/quests.json", "\"Type\": \"Daily\", \"Amount\": 1,", "\"Amount\": 1,", "Quests 31: Type is missing" },
        { "design/meta/quests.json", "{ \"GameMode\": 102 }", "{ \"GameMode\": 120 }", "ModeSlots never offer the mode 120" },
        { "design/meta/quests.json", "\"Id\": 1,", "", "Quests Daily: has no id" },
        { "design/meta/quests.json", "\"ClientTextId\": \"Win\",", "", "Quests 3: ClientTextId is missing" },
        { "design/meta/quests.json", "\"Relations\": { \"Character\": \"@CharacterDefs/nappo\" }", "\"IsVip\": false", "needs a Character in Relations" },
        {
            "design/meta/progress.json", "{ \"To\": 0.99, \"Text\": \"VALUE_SLOW\" }", "{ \"To\": 0.95, \"Text\": \"VALUE_SLOW\" }",
            "AttributeValueTextRepresentationDef: Speed: each From must be the To before it"
        },
        { "design/meta/progress.json", "\"Id\": 1, \"Reputation\": 10", "\"Id\": 1, \"Reputation\": 9", "TrophyRoadDef: the first goal must be above 9" },
        { "texts/en.json", "\"Bobble hat\"", "\"Flurry\"", "CUSTOMIZE_ITEM_6103_NAME is \"Flurry\" as CHARACTER_3_NAME" },
        { "design/meta/progress.json", "VALUE_SLOW", "VALUE_SLUGGISH", "there is no text VALUE_SLUGGISH" },
        {
            "design/meta/chests.json", "{ \"Type\": \"Epic\", \"ChestSkinName\": \"epic\" },", "",
            "meta/chests.json: ChestDefs epic: ChestTypeDefs has no Epic"
        },
        {
            "design/meta/progress.json", "{ \"CardsAmount\": 2, \"KroblesAmount\": 100 },", "",
            "CharacterDefs nappo: UpgradesByLevels has 10 levels, and CharacterUpgradeDefs prices for 9"
        },
        {
            "design/meta/shop.json", "\"$name\": \"gold 80\",", "\"$name\": \"gold 80\", \"StoreProductId\": \"gold.80\",",
            "GoodDefs gold 80: nothing is sold for real money"
        },
        {
            "design/meta/shop.json", "\"$name\": \"jitters offer\",", "\"$name\": \"jitters offer\", \"Size\": \"Large\",",
            "SpecialOfferDefs @GoodDefs/jitters offer: a Large good needs two or three things"
        },
        {
            "design/meta/shop.json", "\"$name\": \"gift of krobles\", \"Id\": 51, ",
            "\"$name\": \"gift of krobles\", \"Id\": 51, \"StuffId\": \"@stuff/Krobles\", \"GoodType\": \"SpecialOffer\" }, { \"Id\": 59999, ",
            "GoodDefs gift of krobles: none of the SpecialOfferDefs offers it"
        },
        {
            "design/meta/shop.json", "{ \"Is\": \"LostNTimesInARow\", \"Days\": 1, \"N\": 4 }", "{ \"Is\": \"IsSlotUnlocked\" }",
            "the server can't check whether IsSlotUnlocked is met"
        },
        { "design/meta/rewards.json", "[25, 20, 15, 10]", "[25, 20, 15, 30]", "meta/rewards.json: MatchPay: BattlePoints: a better place must not bring less" },
        {
            "design/meta/rewards.json", "\"KroblesPercentLvl1\": 2", "\"KroblesPercentLvl1\": 3",
            "BattleBoostersDef: BonusValues: KroblesPercentLvl1 must be 2"
        },
        {
            "design/meta/rewards.json", "\"RefillTimeout\": \"03:00:00\"", "\"RefillTimeout\": \"00:00:00\"",
            "meta/rewards.json: TreasuryDef: RefillTimeout must be at least 00:01:00"
        },
        {
            "design/meta/passes.json", "{ \"From\": 11, \"GoodId\"", "{ \"From\": 11, \"To\": 60, \"GoodId\"",
            "BattlePassDef: TierGoods: the last one can't have a To"
        },
        { "design/modes/schedule.json", "{ \"Modes\": [\"BattleForKrobles\"] },", "", "modes/schedule.json: ModeSlots: must begin with BattleForKrobles" },
        { "design/modes/schedule.json", "\"CoopLama\"", "\"CoopLama\", \"Tutorial\"", "Modes First steps: there is no text GAMEMODE_MAP_790_NAME" },
        { "design/modes/schedule.json", "\"CoopLama\"", "\"Coop\"", "modes/schedule.json: ModeSlots: there is no mode Coop" },
        { "design/meta/championships.json", "\"LeastOfMatch\": 40", "\"LeastOfMatch\": 400", "LeastOfMatch must be below MostOfMatch" },
        {
            "design/meta/championships.json", "\"Leagues\": [", "\"Leagues\": [{ \"$template\": \"league\" },",
            "meta/championships.json: Leagues: there is no text LEAGUE_9_HEADER"
        },
        {
            "design/meta/championships.json", "@stuff/GraveDefs/laurels", "@stuff/GraveDefs/balloons",
            "GraveDefs laurels: its WayOfReceiving is Championship, but it isn't found there"
        },
        {
            "design/meta/items.json", "\"WayOfReceiving\": \"KroblePass\"", "\"WayOfReceiving\": \"TrophyRoad\"",
            "its WayOfReceiving is TrophyRoad, but it isn't found there"
        },
        {
            "design/meta/chests.json", "@stuff/BattlePassPremium/1\"", "@stuff/StuffSetDefs/first season pass with tiers\"",
            "meta/chests.json: StuffSetDefs first season pass with tiers: it contains itself"
        },
        { "design/meta/chests.json", "@stuff/CharacterDefs/tinka", "@stuff/ChestDefs/epic", "meta/chests.json: ChestDefs epic: it contains itself" },
        {
            "design/meta/items.json", "\"CollectionId\": \"@CustomizationCollectionDefs/pirate\"",
            "\"CollectionId\": \"@CustomizationCollectionDefs/party\"",
            "meta/items.json: CustomizationCollectionDefs party: nappo can wear more than 3 things of it"
        },
        {
            "design/meta/chests.json", "\"AmountInterval\": [60, 100]", "\"AmountInterval\": [-60, 100]",
            "ChestDefs small, Items.1.AmountInterval.1: -60 is not between 1 and 1000000"
        },
        {
            "design/meta/rewards.json", "\"03:00:00\"", "\"24:00:00\"",
            "TreasuryDef, RefillTimeout: \"24:00:00\" is not a time such as 12:00:00, or 1.12:00:00"
        },
        { "design/meta/passes.json", "\"2026-07-01\"", "\"01.07.2026\"", "Seasons.2.StartedAt: \"01.07.2026\" is not a date such as 2027-01-25" },
        { "texts/en.json", "\"English\": {", "\"English\": { \"X\": \"\\uD83D\",", "en.json: English, X" },
        {
            "design/meta/items.json", "\"party\", \"Id\": 1,", "\"party\", \"Id\": 9,",
            "CustomizationCollectionDefs party: there is no text CUSTOMIZE_COLLECTION_9_NAME"
        },
        { "texts/en.json", "\"English\": {", "\"Dutch\": [], \"English\": {", "texts/en.json: Dutch: an object is expected" },
        {
            "texts/en.json", "\"English\": {", "\"Dutch\": { \"CANCEL\": \"{0}\", \"CNACEL\": \"\" }, \"English\": {",
            "texts: Dutch, CNACEL: there is no such text in English"
        },
        { "texts/de.json", "\"German\"", "\"Germann\"", "texts/de.json: Germann: is not one of Afrikaans, " },
        { "texts/en.json", "\"English\": {", "\"Dutch\": { \"CANCEL\": \"\" }, \"English\": {", "Dutch, CANCEL: is empty; missing texts are shown in English" },
        {
            "texts/en.json", "\"English\": {", "\"Dutch\": { \"LINE_KROBLES\": \"{1}\" }, \"English\": {",
            "Dutch, LINE_KROBLES: has other numbers in braces than in English"
        },
        {
            "texts/en.json", "\"English\": {", "\"Dutch\": { \"LINE_KROBLES\": \"{0} <br>\" }, \"English\": {",
            "Dutch, LINE_KROBLES: has other tags or line breaks than in English"
        },
        {
            "texts/en.json", "\"English\": {", "\"Dutch\": { \"LINE_KROBLES\": \"<plural={0}|x>\" }, \"English\": {",
            "Dutch, LINE_KROBLES: a plural needs a number in braces"
        },
        {
            "texts/en.json", "\"English\": {", "\"Dutch\": { \"LINE_KROBLES\": \"<plural={0}|x|y\" }, \"English\": {",
            "Dutch, LINE_KROBLES: has a tag without its >"
        },
        { "texts/en.json", "<key=Q>", "<key=Qu>", "English, TUTORIAL_HINT_STICK_TAP_RAGE: there is no key Qu" },
        { "views/TitleScreen/TitleScreen.view", "{TITLE_SCREEN_PLAY}", "\"PLAY!\"", "\"PLAY!\" belongs in texts/en.json, and its key in braces here" },
        { "views/TitleScreen/TitleScreen.view", "{TITLE_SCREEN_PLAY}", "{PLAY}", "there is no text PLAY" },
    };

    /// <summary>
    /// The compiler has to notice bytes that aren't UTF-8 itself. A lenient reader would put
    /// replacement characters in their place, and players would see these in the text.
    /// </summary>
    [Fact]
    public void FilesInAnotherEncodingAreReported()
    {
        using var content = new ContentFolder();
        // In Latin-1 the letter ü is the single byte 0xFC, which can't occur in UTF-8. The other
        // characters are ASCII and have the same bytes in both encodings, so this one letter gives
        // the file away.
        File.WriteAllBytes(Path.Combine(content.Path, "texts", "de.json"), Encoding.Latin1.GetBytes("{ \"Dutch\": { \"CANCEL\": \"Zurück\" } }"));
        var message = Assert.Throws<ContentException>(() => ContentCompiler.Compile(content.Path)).Message;
        // The whole message is compared, not a part of it, so the wrong encoding must not lead to
        // further errors about the same file. The name stands here without its folder, unlike in
        // the messages about single texts.
        Assert.Equal("de.json: is not written in UTF-8", message);
    }

    /// <summary>A heart such as "&lt;3" is plain text, even next to a tag.</summary>
    [Theory]
    [InlineData("<3 {0} <icon=kroble>")]
    [InlineData("<icon=kroble> {0} </3")]
    public void HeartsInTextsAreNotTakenForTags(string text)
    {
        using var content = new ContentFolder();
        // Gives each language a different word but the same heart and tag, for example "<3 jouw
        // <icon=kroble>" and "<3 your <icon=kroble>". The placeholder {0} is gone before the texts
        // are written, so the rule about numbers in braces plays no part.
        var (dutch, english) = (text.Replace("{0}", "jouw", StringComparison.Ordinal), text.Replace("{0}", "your", StringComparison.Ordinal));
        // The key is added to both languages, because a Dutch text without an English one is a
        // mistake of its own. The piece ends with a comma, so that the existing English texts can
        // follow. Doubled braces become single ones in the interpolated string.
        content.Replace("texts/en.json", "\"English\": {", $"\"Dutch\": {{ \"HEART\": \"{dutch}\" }}, \"English\": {{ \"HEART\": \"{english}\",");
        // There is nothing to compare: the test passes if no ContentException is thrown. If "<3"
        // were taken for the start of a tag, the text would be reported, as a tag without its end
        // is in the table above.
        ContentCompiler.Compile(content.Path);
    }

    /// <summary>
    /// Runs the program's entry point as the command line would. It is static, so there is no
    /// target object, and its string array is the one element of the argument list. The result is
    /// the exit code, and 2 shows that "--mising" was refused instead of being used as the name of
    /// a folder.
    /// </summary>
    [Fact]
    public void MisspelledOptionsAreNotTakenForFolders() =>
        Assert.Equal(2, typeof(ContentCompiler).Assembly.EntryPoint!.Invoke(null, [new[] { ContentFolder.Original, "--mising" }]));

    /// <summary>Other characters have weapons from this file. They can't be found while a mistake makes it unreadable.</summary>
    [Fact]
    public void ConsequencesOfAMistakeAreNotReported()
    {
        using var content = new ContentFolder();
        // Takes away the comma after the first field, so that the file is no longer valid JSON and
        // none of its rows can be read. The table above has the same mistake and expects its line
        // number.
        content.Replace(Nappo, "\"Id\": 1,", "\"Id\": 1");
        Assert.Single(Assert.Throws<ContentException>(() => ContentCompiler.Compile(content.Path)).Message.Split('\n'));
    }

    /// <summary>
    /// Checks the order in which copies are made. Row "a" is like "b", which is like "c", and each
    /// source stands below the row that copies it. Going through the rows once from the top would
    /// copy "b" into "a" before "b" has got anything from "c".
    /// </summary>
    [Fact]
    public void RowsCanBeCopiedFromACopyFurtherDown()
    {
        using var content = new ContentFolder();
        // A folder of its own keeps the game's content out of this test, because Read is given
        // this folder and not the one around it.
        var folder = Directory.CreateDirectory(Path.Combine(content.Path, "rows")).FullName;
        // Only the last row has a Size, so the first one can get it only by way of the second.
        // Each row has its own Id and Name, which stay different while the Size is passed on.
        File.WriteAllText(Path.Combine(folder, "rows.json"), """
            { "Rows": [{ "Id": 1, "Name": "a", "$like": "b" }, { "Id": 2, "Name": "b", "$like": "c" }, { "Id": 3, "Name": "c", "Size": 7 }] }
            """);
        // Read adds the mistakes it finds to this object instead of throwing at the first one, so
        // that they can be reported together.
        var faults = new Faults();
        var rows = ContentSource.Read(folder, faults).Tables["Rows"]!.AsArray();
        // Must come before the rows are compared. If reading went wrong, this shows the reason,
        // and not just a difference in the values.
        faults.ThrowIfAny();
        // The numbers are compared as texts. A row without a Size would give an empty text here,
        // since null is formatted as nothing, so a copy that was left out shows up as a difference
        // and not as an exception.
        Assert.Equal(["7", "7", "7"], rows.Select(static row => $"{row!["Size"]}"));
    }

    [Fact]
    public void DecorationsWithoutADrawingAreReported()
    {
        using var content = new ContentFolder();
        // The new folder is empty, so no decoration can have its drawing. The folder itself
        // matters: the test about hearts compiles without this step and must get no error, so
        // missing drawings are reported only where there is a folder for them.
        Directory.CreateDirectory(Path.Combine(content.Path, "pictures", "arenas", "obstacles"));
        var message = Assert.Throws<ContentException>(() => ContentCompiler.Compile(content.Path)).Message;
        // Looks for one decoration only, because others without a drawing may be listed in the
        // same message. It must name the file and the level as well as the folder in which the
        // drawing is expected.
        Assert.Contains("levels/crossing.json: LevelDefs 801: there is no drawing \"chalk\" in pictures/arenas/obstacles", message);
    }

    /// <summary>A translator has copied the English file, but not changed the language in it.</summary>
    [Fact]
    public void OnlyTheFirstOfManyMistakesAreListed()
    {
        using var content = new ContentFolder();
        var texts = Path.Combine(content.Path, "texts");
        // The copy still calls its language English, so each of its texts is there for a second
        // time. That makes hundreds of mistakes with a single cause.
        File.Copy(Path.Combine(texts, "en.json"), Path.Combine(texts, "it.json"));
        var lines = Assert.Throws<ContentException>(() => ContentCompiler.Compile(content.Path)).Message.Split('\n');
        // The first line must blame the copy and not en.json, because it.json is the file that has
        // to be changed.
        Assert.StartsWith("texts/it.json: English, ", lines[0]);
        // The last line counts what was left out, with at least three digits: "and 250 more" fits,
        // "and 99 more" doesn't. The test therefore relies on en.json having far more texts than
        // the list has lines.
        Assert.Matches("^and [0-9]{3,} more$", lines[^1]);
        // The limits include the closing line. Two lines are the least that make sense, one
        // mistake and the count of the others, and 50 keep the message readable.
        Assert.InRange(lines.Length, 2, 50);
    }

    /// <summary>
    /// Each of the three files is damaged in a run of its own, so that a check of just one of them
    /// can't hide that another isn't looked at.
    /// </summary>
    [Theory]
    [InlineData("definitions.bin")]
    [InlineData("host.bin")]
    [InlineData("LocaleStrings.json")]
    public void TruncatedOutputIsCompiledAgain(string file)
    {
        // Only serves as a place for the output here; the input is the original content, which
        // stays the same in both runs.
        using var output = new ContentFolder();
        var folder = Path.Combine(output.Path, "out");
        ContentCompiler.CompileTo(ContentFolder.Original, folder);
        var path = Path.Combine(folder, file);
        // Kept in memory as the pattern for the end of the test, before the file is cut.
        var whole = File.ReadAllBytes(path);
        // Keeps the first half of the bytes, such as 50 of 101. The file still exists and begins
        // correctly, so neither its presence nor its first bytes show that it is damaged.
        File.WriteAllBytes(path, whole[..(whole.Length / 2)]);
        // The sources haven't changed since the first run. A compiler that only asked whether they
        // are newer than the output would have nothing to do and would leave the half file in
        // place.
        ContentCompiler.CompileTo(ContentFolder.Original, folder);
        // Each byte must be the same again, so the same input must lead to the same output. A time
        // or a random number in one of these files would break this test.
        Assert.Equal(whole, File.ReadAllBytes(path));
    }

    [Fact]
    public void FailedBuildsLeaveNoTemporaryFiles()
    {
        using var output = new ContentFolder();
        var folder = Path.Combine(output.Path, "out");
        // Puts a folder in the place of a file that the compiler has to write. Because there is
        // something in it, it can't simply be replaced. This call also creates the output folder
        // around it.
        Directory.CreateDirectory(Path.Combine(folder, "host.bin", "taken"));
        // The content is correct, so the build gets as far as writing and fails there. ThrowsAny
        // also accepts derived types, because the kind of error depends on the platform.
        var exception = Assert.ThrowsAny<Exception>(() => ContentCompiler.CompileTo(ContentFolder.Original, folder));
        // Both types are errors of the file system. A ContentException would be wrong here, since
        // it tells authors about mistakes in their files. The second argument shows the whole
        // exception if another one arrives.
        Assert.True(exception is IOException or UnauthorizedAccessException, exception.ToString());
        // The blocking folder must be the only one left. These are folders and not files, so the
        // check finds a working folder that the build created next to host.bin and didn't delete
        // after the error.
        Assert.Equal([Path.Combine(folder, "host.bin")], Directory.GetDirectories(folder));
    }

    /// <summary>
    /// Runs once for each row of Mistakes. To add a mistake, add a row there; this method needs no
    /// change as long as one replaced piece of text is enough to cause it.
    /// </summary>
    [Theory]
    [MemberData(nameof(Mistakes))]
    public void MistakesAreReportedAndNothingIsWritten(string file, string text, string by, string message)
    {
        // Each row starts from unbroken content, so the mistakes of different rows never meet, and
        // a message can only come from the row's own change.
        using var content = new ContentFolder();
        content.Replace(file, text, by);
        // The folder isn't there yet and isn't created here, which is what makes the last check of
        // this test meaningful.
        var output = Path.Combine(content.Path, "out");
        // Assert.Throws wants exactly this type. If a mistake got past the checks and caused, say,
        // a NullReferenceException or a JsonException further on, the test would fail, even if the
        // text of that exception were helpful.
        var exception = Assert.Throws<ContentException>(() => ContentCompiler.CompileTo(content.Path, output));
        // The rows hold just the part that matters, so the message may have more before and after
        // it. For example, "themes.json, line " leaves the number open, and the row for 77 ends
        // after "expected ", where the possible values would follow.
        Assert.Contains(message, exception.Message);
        // Not even an empty folder may be left. The compiler must therefore finish all of its
        // checks before it creates the output, so that broken content never replaces or mixes with
        // the result of an earlier build.
        Assert.False(Directory.Exists(output));
    }
}
