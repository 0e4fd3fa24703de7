using System.Security.Cryptography;
using Game.Common.Entities.Account;
using Game.Common.Entities.Profile;
using Game.Common.Helpers;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Requests;

/// <summary>Requests to link accounts, to sign in on another device, and to delete a player.</summary>
internal static class AccountRequests
{
    // The account of desktop clients, which create it and keep its secret. Accounts of other services aren't supported, because only those services
    // could verify them.
    private const AccountTypeCode DesktopAccount = AccountTypeCode.Unknown;
    private const string UserIdParameter = "provider_account_id";

    // Far longer than any token of a client.
    private const int MaxTokenLength = 1024;

    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Answer((Player _, PlayerMessage.UserInfoC2S request) =>
            new PlayerMessage.UserInfoS2C { Profile = FindOwner(world, request.AccountType, request.Token).ToStats() });
        requests.Answer((Player player, PlayerMessage.AccountLinkC2S request) => Link(world, player, request));
        requests.Answer((Player player, PlayerMessage.AccountSignInC2S request) => SignIn(world, player, request));
        requests.On((Player player, PlayerMessage.AccountDeleteC2S request) =>
        {
            var session = player.Session!;
            world.Delete(player);
            session.Connection.Send(new PlayerMessage.AccountDeleteS2C { RequestId = request.RequestId });
        });
    }

    public static bool IsToken(string? token) => token is { Length: > 0 and <= MaxTokenLength };

    /// <summary>
    /// Lists the player's accounts, including an empty one: clients keep accounts that aren't listed, even those of another player.
    /// </summary>
    public static PlayerMessage.AccountChangeS2C Describe(GameWorld world, Player player) => new()
    {
        Accounts = [new() { AccountType = DesktopAccount, UserId = player.Save.Accounts.GetValueOrDefault(DesktopAccount, "") }],
        DateFromStart = DateOnly.FromDateTime(world.Now).DayNumber - player.Save.FirstDay.DayNumber,
    };

    private static UserProfileEntry? FindOwner(GameWorld world, AccountTypeCode type, string? token) =>
        type == DesktopAccount && IsToken(token) && world.Store.Find(type, token!) is { } owner ? owner.Save.Profile : null;

    private static PlayerMessage.AccountLinkS2C Link(GameWorld world, Player player, PlayerMessage.AccountLinkC2S request)
    {
        var userId = request.Parameters?.GetValueOrDefault(UserIdParameter);
        if (request.AccountType != DesktopAccount || !IsToken(request.Token) || !IsToken(userId))
            return new() { Status = AccountOperationResultCode.InvalidTokenOrAccountType };
        if (FindOwner(world, request.AccountType, request.Token) is { } owner)
        {
            return owner.Id == player.Id
                ? new() { Status = AccountOperationResultCode.ErrorAccountSame }
                : new() { Status = AccountOperationResultCode.ErrorAccountLinked, LinkedProfile = owner.ToStats() };
        }
        if (player.Save.Accounts.ContainsKey(request.AccountType))
            return new() { Status = AccountOperationResultCode.ErrorAccountTypeExists };
        var save = player.Save.Copy();
        save.Accounts[request.AccountType] = userId!;
        world.Store.Link(request.AccountType, request.Token!, save);
        player.Save = save;
        player.Send(Describe(world, player));
        return new();
    }

    /// <summary>Creates a token that signs this device in as the owner of the account. Their other devices keep their own.</summary>
    private static PlayerMessage.AccountSignInS2C SignIn(GameWorld world, Player player, PlayerMessage.AccountSignInC2S request)
    {
        if (FindOwner(world, request.AccountType, request.Token) is not { } owner)
            return new() { Status = AccountOperationResultCode.UserNotExists };
        if (!world.NewAccounts.TryTake(player.Session!.Connection.Address))
            return new() { Status = AccountOperationResultCode.FatalError };
        var token = RandomNumberGenerator.GetHexString(32);
        world.Store.Link(AccountTypeCode.Device, token, owner.Id);
        return new() { AccountType = AccountTypeCode.Device, Token = token };
    }
}
