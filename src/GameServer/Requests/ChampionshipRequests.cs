using Game.Common.Entities.Champ;
using Game.Common.Entities.Enums;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Requests;

/// <summary>Requests for the weekly championship.</summary>
internal static class ChampionshipRequests
{
    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Answer((Player player, PlayerMessage.GetChampInfoC2S request) =>
        {
            var change = new ProfileChange(player);
            Championship.Update(change, world.Rules, world.Store, world.Now, world.Random);
            // Players see the result of the last championship before the new ranking. Clients only receive it in a room that they have loaded.
            var finished = request.WithUsers && player.HasEntered ? Championship.Close(change, world.Rules, world.Now, world.Random) : null;
            // With this type, the client shows the gained krobles when the player returns to the title screen.
            if (finished is not null)
                change.Type = UserProfileChangeType.Champ;
            if (change.IsAccepted)
                world.Apply(change);
            if (change.Save.Championship is not { } championship)
                return new PlayerMessage.GetChampInfoS2C { IsLocked = true, Users = [] };
            if (finished is not null)
            {
                player.SendInRoom(new PlayerMessage.ChampFinishedS2C
                {
                    ChampUid = finished.Id,
                    League = finished.League,
                    Users = finished.Users,
                    // Clients show the reward for the promotion to everybody who was promoted.
                    Def = Championship.Describe(world.Leagues, finished.IsPromotedAgain ? finished.League : null),
                    Rewards = finished.Rewards,
                });
            }
            return new PlayerMessage.GetChampInfoS2C
            {
                ChampUid = championship.Id,
                IsRunning = Championship.IsRunning(world.Now),
                TimeLeft = Championship.GetTimeLeft(world.Now),
                League = Championship.GetLeague(change.Save, world.Leagues),
                // The next groups are formed when the week begins.
                Users = request.WithUsers && Championship.IsRunning(world.Now) ? Championship.GetGroup(change.Save, world.Leagues, world.Store, world.Now) : [],
                Def = request.WithDefs ? Championship.Describe(world.Leagues) : null,
                TopLeague = (short)(world.Leagues.Count - 1),
            };
        });
    }

    /// <summary>Enters the player into the current championship before a match, so that the match counts for it.</summary>
    public static void Update(Player player, GameWorld world)
    {
        var change = new ProfileChange(player);
        Championship.Update(change, world.Rules, world.Store, world.Now, world.Random);
        if (change.IsAccepted)
            world.Apply(change);
    }

    /// <summary>Tells a player who enters the lobby if they have moved up in the ranking since their last visit.</summary>
    public static void SendPlaceChange(Player player, GameWorld world)
    {
        var change = new ProfileChange(player);
        Championship.Update(change, world.Rules, world.Store, world.Now, world.Random);
        if (change.Save.Championship is not { } championship)
            return;
        var users = Championship.GetGroup(change.Save, world.Leagues, world.Store, world.Now);
        var place = Array.FindIndex(users, user => user.UserId == player.Id);
        // Players who have fewer krobles than their league requires have no place yet.
        var isRanked = users[place].Status != UserChampResultStatus.None;
        if (isRanked && place != championship.Place)
        {
            change.Save.Championship = championship with { Place = place };
            change.Accept();
        }
        if (change.IsAccepted)
            world.Apply(change);
        if (isRanked && place < championship.Place && Championship.IsRunning(world.Now))
        {
            player.SendInRoom(new PlayerMessage.ChampPlaceChangedS2C
            {
                ChampUid = championship.Id,
                PlaceOld = championship.Place,
                PlaceNew = place,
                League = Championship.GetLeague(change.Save, world.Leagues),
                Users = users,
                ClientDef = Championship.Describe(world.Leagues),
            });
        }
    }
}
