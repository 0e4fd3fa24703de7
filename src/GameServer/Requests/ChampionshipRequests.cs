using Game.Common.Entities.Champ;
using Game.Common.Entities.Enums;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Requests;

/// <summary>How the championship of the week stands.</summary>
internal static class ChampionshipRequests
{
    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Answer((Player player, PlayerMessage.GetChampInfoC2S request) =>
        {
            var change = new ProfileChange(player);
            Championship.Update(change, world.Rules, world.Store, world.Now, world.Random);
            // Whoever looks at the ranking sees first how the last one has ended. Outside the lobby nobody would hear it.
            var finished = request.WithUsers && player.HasEntered ? Championship.Close(change, world.Rules, world.Now, world.Random) : null;
            // What he sees flies to its counter when he is back in the lobby.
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
                    Def = Championship.Describe(world.Leagues),
                    Rewards = finished.Rewards,
                });
            }
            return new PlayerMessage.GetChampInfoS2C
            {
                ChampUid = championship.Id,
                IsRunning = Championship.IsRunning(world.Now),
                TimeLeft = Championship.GetTimeLeft(world.Now),
                League = Championship.GetLeague(change.Save, world.Leagues),
                // The next group meets when the week begins.
                Users = request.WithUsers && Championship.IsRunning(world.Now) ? Championship.GetGroup(change.Save, world.Leagues, world.Store, world.Now) : [],
                Def = request.WithDefs ? Championship.Describe(world.Leagues) : null,
                TopLeague = (short)(world.Leagues.Count - 1),
            };
        });
    }

    /// <summary>Before he plays: what he brings home counts in the one that runs.</summary>
    public static void Update(Player player, GameWorld world)
    {
        var change = new ProfileChange(player);
        Championship.Update(change, world.Rules, world.Store, world.Now, world.Random);
        if (change.IsAccepted)
            world.Apply(change);
    }

    /// <summary>The player has come into the lobby. Since he was here last he may have climbed.</summary>
    public static void Tell(Player player, GameWorld world)
    {
        var change = new ProfileChange(player);
        Championship.Update(change, world.Rules, world.Store, world.Now, world.Random);
        if (change.Save.Championship is not { } championship)
            return;
        var users = Championship.GetGroup(change.Save, world.Leagues, world.Store, world.Now);
        var place = Array.FindIndex(users, user => user.UserId == player.Id);
        // Whoever has too little for a place hasn't climbed: he has overtaken those with nothing.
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
