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
            if (player.Profile.IsTeamMember != player.Team is not null)
                SetMembership(world, player);
            player.Team?.Tell();
        });
        requests.On(static (Player player, PlayerMessage.ShowStickerC2S message) => ShowSticker(player, message.StickerId));
    }

    /// <summary>Whether there was a team to leave.</summary>
    public static bool Leave(GameWorld world, Player player)
    {
        if (player.Team is not { } team)
            return false;
        team.Remove(player);
        SetMembership(world, player);
        if (team.Members.Count == 0)
            world.Teams.Remove(team.Token);
        else
            team.Tell();
        return true;
    }

    private static PlayerMessage.TeamInviteCreateOrJoinS2C CreateOrJoin(GameWorld world, Player player, string? token)
    {
        if (player.Team is not null)
            Leave(world, player);
        if (string.IsNullOrEmpty(token))
        {
            var founded = new Team(RandomNumberGenerator.GetString(TokenLetters, TokenLength), world.GetMode(player).Mode);
            world.Teams.Add(founded.Token, founded);
            return Join(founded, TeamInviteJoinCode.TeamCreateSuccess);
        }
        if (token.Length != TokenLength)
            return new() { Code = TeamInviteJoinCode.InvalidToken };
        if (!world.Teams.TryGetValue(token.ToUpperInvariant(), out var team))
            return new() { Code = TeamInviteJoinCode.TeamNotExists };
        return team.Members.Count >= world.FindMode(team.Mode)!.PlayerCount
            ? new() { Code = TeamInviteJoinCode.TeamIsFull }
            : Join(team, TeamInviteJoinCode.TeamJoinSuccess);

        PlayerMessage.TeamInviteCreateOrJoinS2C Join(Team joined, TeamInviteJoinCode code)
        {
            joined.Add(player);
            SetMembership(world, player);
            // After the reply, by which the client learns that it is in a team.
            world.Thread.Post(() => joined.Tell());
            return new() { Code = code, TeamInviteToken = joined.Token };
        }
    }

    private static TeamInviteSetStatusCode SetStatus(GameWorld world, Player player, TeamInviteMemberStatus status)
    {
        if (player.Team is not { } team)
            return TeamInviteSetStatusCode.TeamNotExists;
        team.Members.First(member => member.Player == player).Status = status;
        if (!team.IsReady)
        {
            team.Tell();
            return TeamInviteSetStatusCode.Success;
        }
        world.StartBattle(team);
        team.Tell(TeamInviteState.StartBattle);
        foreach (var member in team.Members)
        {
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
        Leave(world, kicked.Player);
        return TeamInviteKickCode.Success;
    }

    private static void SetMembership(GameWorld world, Player player)
    {
        var change = new ProfileChange(player);
        change.Profile.IsTeamMember = player.Team is not null;
        world.Apply(change);
    }

    private static void ShowSticker(Player player, MatchmakingStickerCode sticker)
    {
        if (!Enum.IsDefined(sticker))
            return;
        if (player.Room is QueueRoom queue)
            queue.ShowSticker(player.Id, sticker);
        foreach (var member in player.Team?.Members ?? [])
            member.Player.SendInRoom(new PlayerMessage.ShowStickerS2C { UserId = player.Id, StickerId = sticker });
    }
}
