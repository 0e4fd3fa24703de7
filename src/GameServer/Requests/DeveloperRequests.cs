/*
 * Runs the commands with which developers change their own player. The handler first rejects
 * everyone else, then deals with the two wishes for matches, which are kept on the Player, and
 * passes the remaining commands to Run as a ProfileChange. Run edits the profile, fills in default
 * items, and the handler applies the result.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Requests;

/// <summary>Commands that change a developer's own profile. Other clients that send them are disconnected.</summary>
internal static class DeveloperRequests
{
    /// <summary>
    /// Passed to Add for each boosted resource by one BoostResources command.
    /// </summary>
    private const int PlentyOfResources = 10000;

    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.On((Player player, PlayerMessage.CheatMetaGameC2S message) =>
        {
            // The pattern also fails for a player without a session. Then there is no connection
            // to close, and the message is just dropped.
            if (player.Session is not { IsDeveloper: true } session)
            {
                player.Session?.Connection.Close(ServerErrorCode.BadBehavior);
                return;
            }
            // Both wishes are set directly on the player and return early, so no profile change is
            // created. A negative value removes the wish: -1 gives null, while 0 and 3 are kept as
            // they are.
            if (message.Command == CheatMetaGameCommandCode.ChangeBattleLeague)
            {
                player.WantedLeague = message.Value < 0 ? null : message.Value;
                return;
            }
            if (message.Command == CheatMetaGameCommandCode.ChangeBattleLocation)
            {
                player.WantedLocation = message.Value < 0 ? null : message.Value;
                return;
            }
            // Applied without looking at IsAccepted, so Run doesn't have to call Accept.
            var change = new ProfileChange(player);
            Run(change, message.Command, world);
            world.Apply(change);
        });
        // The connection passes these commands of developers straight to their match, so the sender is no developer.
        requests.On(static (Player player, PlayerMessage.CheatDevModeCommandC2S _) => player.Session?.Connection.Close(ServerErrorCode.BadBehavior));
    }

    /// <summary>
    /// The switch has no default case: a command that it doesn't know changes nothing itself, but
    /// still reaches AddDefaultItems at the end.
    /// </summary>
    private static void Run(ProfileChange change, CheatMetaGameCommandCode command, GameWorld world)
    {
        var (profile, definitions) = (change.Profile, BaseDataFacade.Instance);
        switch (command)
        {
            case CheatMetaGameCommandCode.ResetTutorial:
                profile.CompletedScenarios.Clear();
                profile.IsMetaTutorialSkipped = false;
                break;
            case CheatMetaGameCommandCode.HandAllCharacters:
                Hand(definitions.CharacterDefs.Keys, StuffTypeCode.Character);
                break;
            case CheatMetaGameCommandCode.HandAllInventory:
                Hand(definitions.InventoryModel.UpgradableInventoryItems.Keys, StuffTypeCode.Inventory);
                break;
            case CheatMetaGameCommandCode.HandAllEquip:
                Hand([.. definitions.WeaponDefs.Keys, .. definitions.PerkDefs.Keys], StuffTypeCode.Inventory);
                break;
            case CheatMetaGameCommandCode.ResetCharacters or CheatMetaGameCommandCode.ResetHandAll:
                // A complete new player is created just for these two values; the rest of the
                // profile stays. They are replaced together, so that the selection doesn't name a
                // character that is gone.
                var fresh = NewPlayers.Create(world.Now, world.Random).Profile;
                profile.Characters = fresh.Characters;
                profile.InventorySlot = fresh.InventorySlot;
                if (command == CheatMetaGameCommandCode.ResetHandAll)
                    profile.CustomizationItems.Clear();
                break;
            case CheatMetaGameCommandCode.BoostResources:
                ResourceType[] spent = [ResourceType.Krobles, ResourceType.GoldKrobles, ResourceType.KrobleMultipliers, ResourceType.BpMultipliers];
                foreach (var resource in spent)
                    change.Add(resource, PlentyOfResources);
                break;
            case CheatMetaGameCommandCode.BoostCharacters:
                // The last index of the price list is the top level, the same limit as in
                // ArsenalRequests.Upgrade: 10 entries give level 9.
                foreach (var character in profile.Characters.Values)
                    character.Level = (byte)(definitions.CharacterUpgradeRequirementsDefs.Count - 1);
                // Needs the new levels, so it follows the loop.
                ProfileUpkeep.SellUselessCards(profile, world.Rules.Doubles);
                break;
        }
        // The commands may have added characters or removed their items.
        NewPlayers.AddDefaultItems(profile);

        // Grants one stuff per id through the same Grant as regular rewards. The ids come from the
        // definitions and not from the profile, so granting doesn't alter the collection that is
        // being enumerated.
        void Hand(IEnumerable<int> ids, StuffTypeCode type)
        {
            foreach (var id in ids)
            {
                var stuff = definitions.StuffModel.GetStuffDef(type, SlotCode.InventorySelf, id);
                change.Grant(new() { StuffId = stuff.Id }, world);
            }
        }
    }
}
