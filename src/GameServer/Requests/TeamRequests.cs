using System.Security.Cryptography;
using Game.Common.Definitions.Enums;
using Game.Common.Protocol;
using GameServer.Players;
using GameServer.Rooms;

namespace GameServer.Requests;

/// <summary>Requests to create a team, to join one by its code, and to start a match together.</summary>
internal static class TeamRequests
{
    // Codes are often typed from a screen, so letters and digits that look alike are left out.
    private const string TokenLetters = "ACDEFHJKMNPRTUVWXY34679";
    private const int TokenLength = 6;

    // Enough to restart the game. Most matches are over by then, too.
    private static readonly TimeSpan ReconnectTimeout = TimeSpan.FromMinutes(4);

    // Creating a match is the most expensive request. No match is over sooner.
    private static readonly TimeSpan MinTimeBetweenStarts = TimeSpan.FromSeconds(5);

    // Clients wait for 3 s between stickers, but the network may deliver them closer together.
    private static readonly TimeSpan MinTimeBetweenStickers = TimeSpan.FromSeconds(2);

    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Answer((Player player, PlayerMessage.TeamInviteCreateOrJoinC2S request) => CreateOrJoin(world, player, request.TeamInviteToken));
        requests.Answer((Player player, PlayerMessage.TeamInviteLeaveC2S _) =>
            new PlayerMessage.TeamInviteLeaveS2C { Code = Leave(world, player) ? TeamInviteLeaveCode.TeamLeft : TeamInviteLeaveCode.TeamNotExists });
        requests.Answer((Player player, PlayerMessage.TeamInviteSetStatusC2S request) =>
            new PlayerMessage.TeamInviteSetStatusS2C { Code = SetStatus(world, player, request.Status) });
        requests.Answer((Player player, PlayerMessage.TeamInviteKickC2S request) =>
            new PlayerMessage.TeamInviteKickS2C { Code = Kick(world, player, request.UserId) });
        requests.On((Player player, PlayerMessage.TeamInviteCheckIsTeamMemberStatusC2S _) =>
        {
            CheckMembership(player);
            player.Team?.SendUpdate();
        });
        requests.On((Player player, PlayerMessage.ShowStickerC2S message) => ShowSticker(world, player, message.StickerId));
    }

    /// <summary>Removes a player from their team, which is dissolved if they are its leader.</summary>
    /// <returns>Whether the player had a team.</returns>
    public static bool Leave(GameWorld world, Player player)
    {
        if (player.Team is not { } team)
            return false;
        Player[] leaving = team.Leader == player ? [.. team.Members.Select(static member => member.Player)] : [player];
        foreach (var member in leaving)
            team.Remove(member);
        foreach (var member in leaving)
        {
            CheckMembership(member);
            if (member.Room is LobbyRoom)
                member.SendInRoom(new PlayerMessage.TeamInviteChangeS2C { TeamDescriptor = new() { State = TeamInviteState.NullTeam } });
            world.Forget(member);
        }
        if (team.Members.Count == 0)
            world.Teams.Remove(team.Token);
        else
            team.SendUpdate();
        return true;
    }

    /// <summary>Keeps a disconnected player in the team for a while, since they may restart the game.</summary>
    public static void KeepMembership(GameWorld world, Player player)
    {
        if (player.Team is not { } team)
            return;
        var member = Find(team, player);
        var absence = member.Absence = new object();
        member.Status = TeamInviteMemberStatus.Inactive;
        // The others have to confirm again, because the match only starts when somebody does.
        team.ResetReadiness();
        team.SendUpdate();
        world.Thread.PostLater(ReconnectTimeout, () =>
        {
            if (player is { Session: null } && player.Team == team && member.Absence == absence)
                Leave(world, player);
        });
    }

    /// <summary>Marks a team member who enters or leaves the lobby, or returns to a match, as away from the team screen.</summary>
    public static void LeaveTeamScreen(Player player)
    {
        if (player.Team is not { } team)
            return;
        Find(team, player).Status = TeamInviteMemberStatus.OffTeamScreen;
        team.SendUpdate();
    }

    /// <summary>
    /// Corrects the profile if its flag for team members is wrong. It may have been stored with other changes, but teams don't survive a restart of
    /// the server. The correction isn't stored, so that teams work with a full disk, too.
    /// </summary>
    public static void CheckMembership(Player player)
    {
        if (player.Profile.IsTeamMember == player.Team is not null)
            return;
        var change = new ProfileChange(player);
        change.Profile.IsTeamMember = player.Team is not null;
        player.Save = change.Save;
        player.Send(change.ToMessage());
    }

    private static Team.Member Find(Team team, Player player) => team.Members.First(member => member.Player == player);

    private static PlayerMessage.TeamInviteCreateOrJoinS2C CreateOrJoin(GameWorld world, Player player, string? token)
    {
        if (string.IsNullOrEmpty(token))
        {
            Leave(world, player);
            var founded = new Team(world, CreateToken(world), player);
            world.Teams.Add(founded.Token, founded);
            return Join(founded, TeamInviteJoinCode.TeamCreateSuccess);
        }
        // Codes that are copied from a message often contain spaces at the ends.
        token = token.Trim();
        if (token.Length != TokenLength)
            return new() { Code = TeamInviteJoinCode.InvalidToken };
        var address = player.Session!.Connection.Address;
        // After too many wrong codes, correct ones are rejected as well, so that nobody can guess codes.
        if (!world.WrongCodes.TryTake(address) || !world.Teams.TryGetValue(token.ToUpperInvariant(), out var team))
            return new() { Code = TeamInviteJoinCode.TeamNotExists };
        world.WrongCodes.GiveBack(address);
        if (player.Team == team)
            return new() { Code = TeamInviteJoinCode.TeamJoinSuccess, TeamInviteToken = team.Token };
        if (team.Members.Count >= Math.Min(Team.MaxMembers, world.FindMode(team.Mode)!.PlayerCount))
            return new() { Code = TeamInviteJoinCode.TeamIsFull };
        Leave(world, player);
        return Join(team, TeamInviteJoinCode.TeamJoinSuccess);

        PlayerMessage.TeamInviteCreateOrJoinS2C Join(Team joined, TeamInviteJoinCode code)
        {
            joined.Add(player);
            CheckMembership(player);
            // Posted, so that the members are notified after the reply.
            world.Thread.Post(() => joined.SendUpdate());
            return new() { Code = code, TeamInviteToken = joined.Token };
        }
    }

    private static string CreateToken(GameWorld world)
    {
        string token;
        do
            token = RandomNumberGenerator.GetString(TokenLetters, TokenLength);
        while (world.Teams.ContainsKey(token));
        return token;
    }

    private static TeamInviteSetStatusCode SetStatus(GameWorld world, Player player, TeamInviteMemberStatus status)
    {
        if (player.Team is not { } team)
            return TeamInviteSetStatusCode.TeamNotExists;
        if (status == TeamInviteMemberStatus.OnTeamScreenReady && IsSoonAfter(world, player.StartedAt, MinTimeBetweenStarts / world.Speed))
            status = TeamInviteMemberStatus.OnTeamScreenNotReady;
        Find(team, player).Status =
            player.Room is LobbyRoom && status is TeamInviteMemberStatus.OnTeamScreenNotReady or TeamInviteMemberStatus.OnTeamScreenReady
                ? status
                : TeamInviteMemberStatus.OffTeamScreen;
        if (!team.IsReady)
        {
            team.SendUpdate();
            return TeamInviteSetStatusCode.Success;
        }
        var fighters = team.Present.ToArray();
        world.StartBattle(world.FindMode(team.Mode)!, [.. fighters.Select(static member => member.Player)], team.Token);
        team.SendUpdate(TeamInviteState.StartBattle);
        foreach (var member in fighters)
        {
            member.Player.StartedAt = world.Now;
            member.Player.SendInRoom(new PlayerMessage.StartMatchS2C());
            member.Status = TeamInviteMemberStatus.OffTeamScreen;
        }
        return TeamInviteSetStatusCode.Success;
    }

    private static TeamInviteKickCode Kick(GameWorld world, Player player, long userId)
    {
        if (player.Team is not { } team)
            return TeamInviteKickCode.TeamNotExists;
        if (team.Leader != player)
            return TeamInviteKickCode.NotALeader;
        if (userId == player.Id)
            return TeamInviteKickCode.CannotKickYourself;
        if (team.Members.FirstOrDefault(member => member.Player.Id == userId) is not { } kicked)
            return TeamInviteKickCode.UserIsNotInTeam;
        // The removed player knows the old code, and could return with another account.
        world.Teams.Remove(team.Token);
        team.Token = CreateToken(world);
        world.Teams.Add(team.Token, team);
        Leave(world, kicked.Player);
        return TeamInviteKickCode.Success;
    }

    /// <summary>
    /// Whether less than the given time has passed since the last event. An event far in the future doesn't count, because the clock was ahead then.
    /// </summary>
    private static bool IsSoonAfter(GameWorld world, DateTime last, TimeSpan time) => (world.Now - last).Duration() < time;

    private static void ShowSticker(GameWorld world, Player player, MatchmakingStickerCode sticker)
    {
        if (!Enum.IsDefined(sticker) || IsSoonAfter(world, player.StickerShownAt, MinTimeBetweenStickers))
            return;
        player.StickerShownAt = world.Now;
        if (player.Room is QueueRoom queue)
            queue.ShowSticker(player.Id, sticker);
        if (player.Room is not LobbyRoom)
            return;
        foreach (var member in player.Team?.Members.Where(static member => member.Player.Room is LobbyRoom) ?? [])
            member.Player.SendInRoom(new PlayerMessage.ShowStickerS2C { UserId = player.Id, StickerId = sticker });
    }
}
