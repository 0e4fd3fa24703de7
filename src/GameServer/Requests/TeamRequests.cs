using System.Security.Cryptography;
using Game.Common.Definitions.Enums;
using Game.Common.Protocol;
using GameServer.Players;
using GameServer.Rooms;

namespace GameServer.Requests;

/// <summary>Founding a team, joining it by its code, and going to battle together.</summary>
internal static class TeamRequests
{
    // Read aloud and typed: without letters that look or sound alike.
    private const string TokenLetters = "ACDEFHJKMNPRTUVWXY34679";
    private const int TokenLength = 6;

    // As long as a match and a start of the game take.
    private static readonly TimeSpan TimeToComeBack = TimeSpan.FromMinutes(4);

    // Setting up a match costs more than anything else that can be asked for. Nobody is back from one sooner.
    private static readonly TimeSpan TimeBetweenStarts = TimeSpan.FromSeconds(5);

    // Clients let three seconds pass. On the way some of that may be lost.
    private static readonly TimeSpan TimeBetweenStickers = TimeSpan.FromSeconds(2);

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
            player.Team?.Tell();
        });
        requests.On((Player player, PlayerMessage.ShowStickerC2S message) => ShowSticker(world, player, message.StickerId));
    }

    /// <summary>The team ends with its leader.</summary>
    /// <returns>Whether there was a team to leave.</returns>
    public static bool Leave(GameWorld world, Player player)
    {
        if (player.Team is not { } team)
            return false;
        Player[] leaving = team.Leader == player ? [.. team.Members.Select(static member => member.Player)] : [player];
        foreach (var gone in leaving)
            team.Remove(gone);
        foreach (var gone in leaving)
        {
            CheckMembership(gone);
            if (gone.Room is LobbyRoom)
                gone.SendInRoom(new PlayerMessage.TeamInviteChangeS2C { TeamDescriptor = new() { State = TeamInviteState.NullTeam } });
            world.Forget(gone);
        }
        if (team.Members.Count == 0)
            world.Teams.Remove(team.Token);
        else
            team.Tell();
        return true;
    }

    /// <summary>His place is kept for a while: he may start the game again.</summary>
    public static void KeepPlace(GameWorld world, Player player)
    {
        if (player.Team is not { } team)
            return;
        var member = Find(team, player);
        var absence = member.Absence = new object();
        member.Status = TeamInviteMemberStatus.Inactive;
        // Or those who are ready would wait for him after all.
        team.Reconsider();
        team.Tell();
        world.Thread.PostLater(TimeToComeBack, () =>
        {
            if (player is { Session: null } && player.Team == team && member.Absence == absence)
                Leave(world, player);
        });
    }

    /// <summary>A member comes into the lobby, or goes from there.</summary>
    public static void LookAround(Player player)
    {
        if (player.Team is not { } team)
            return;
        Find(team, player).Status = TeamInviteMemberStatus.OffTeamScreen;
        team.Tell();
    }

    /// <summary>Teams don't outlive the server, and a full disk ends none. What has been stored of one with other things is put right here.</summary>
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
        // Copied out of a letter, it often has a blank beside it.
        token = token.Trim();
        if (token.Length != TokenLength)
            return new() { Code = TeamInviteJoinCode.InvalidToken };
        var address = player.Session!.Connection.Address;
        // Whoever tries many codes isn't told any more whether one is right.
        if (!world.WrongCodes.TryTake(address) || !world.Teams.TryGetValue(token.ToUpperInvariant(), out var team))
            return new() { Code = TeamInviteJoinCode.TeamNotExists };
        world.WrongCodes.GiveBack(address);
        if (player.Team == team)
            return new() { Code = TeamInviteJoinCode.TeamJoinSuccess, TeamInviteToken = team.Token };
        if (team.Members.Count >= Math.Min(Team.MostMembers, world.FindMode(team.Mode)!.PlayerCount))
            return new() { Code = TeamInviteJoinCode.TeamIsFull };
        Leave(world, player);
        return Join(team, TeamInviteJoinCode.TeamJoinSuccess);

        PlayerMessage.TeamInviteCreateOrJoinS2C Join(Team joined, TeamInviteJoinCode code)
        {
            joined.Add(player);
            CheckMembership(player);
            // All members hear of it after the reply.
            world.Thread.Post(() => joined.Tell());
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
        if (status == TeamInviteMemberStatus.OnTeamScreenReady && IsSoonAfter(world, player.StartedAt, TimeBetweenStarts / world.Speed))
            status = TeamInviteMemberStatus.OnTeamScreenNotReady;
        Find(team, player).Status = player.Room is LobbyRoom && status is TeamInviteMemberStatus.OnTeamScreenNotReady or TeamInviteMemberStatus.OnTeamScreenReady
            ? status
            : TeamInviteMemberStatus.OffTeamScreen;
        if (!team.IsReady)
        {
            team.Tell();
            return TeamInviteSetStatusCode.Success;
        }
        var fighters = team.Present.ToArray();
        world.StartBattle(world.FindMode(team.Mode)!, [.. fighters.Select(static member => member.Player)], team.Token);
        team.Tell(TeamInviteState.StartBattle);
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
        // He knows the old code, and could come back under another name.
        world.Teams.Remove(team.Token);
        team.Token = CreateToken(world);
        world.Teams.Add(team.Token, team);
        Leave(world, kicked.Player);
        return TeamInviteKickCode.Success;
    }

    /// <summary>A clock that was ahead keeps nobody waiting.</summary>
    private static bool IsSoonAfter(GameWorld world, DateTime last, TimeSpan time) => (world.Now - last).Duration() < time;

    private static void ShowSticker(GameWorld world, Player player, MatchmakingStickerCode sticker)
    {
        if (!Enum.IsDefined(sticker) || IsSoonAfter(world, player.StickerShownAt, TimeBetweenStickers))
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
