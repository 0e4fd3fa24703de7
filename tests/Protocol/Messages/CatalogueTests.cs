using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Quest;
using Game.Common.Entities.Room;
using Game.Common.Protocol;

namespace Protocol.Tests.Messages;

public class CatalogueTests
{
    private readonly PlayerMessageProtoFormatter _formatter = new();

    public static TheoryData<Type> Messages => new(PlayerMessage.Children.OrderBy(static message => message.Name));

    [Theory]
    [MemberData(nameof(Messages))]
    public void EveryMessageSurvivesARoundTrip(Type type)
    {
        var random = new Random(type.Name.Length);
        foreach (var content in Enum.GetValues<Filler.Content>())
        {
            var message = (PlayerMessage)Filler.Fill(type, content == Filler.Content.Nil ? Filler.Content.Full : content, random)!;
            if (content == Filler.Content.Nil)
            {
                foreach (var field in type.GetFields().Where(static field => !field.FieldType.IsValueType))
                    field.SetValue(message, null);
            }

            var (code, read) = Assert.Single(_formatter.ReadMessages(_formatter.Format(message)));
            Assert.Equal(message.ClassType, code);
            Assert.Equal(Filler.Dump(message), Filler.Dump(read));
            // Messages are logged, and their texts can be tokens or names.
            Assert.DoesNotContain(Filler.Text, message.ToString(), StringComparison.Ordinal);
        }
    }

    public static TheoryData<string, PlayerMessage> Payloads => new()
    {
        { "C7 05 1E 4E 93 05 07 0C", new PlayerMessage.SetAvatarC2S { PacketId = 5, RequestId = 7, AvatarId = 12 } },
        { "C7 03 1E 53 91 01", new PlayerMessage.StartMatchS2C { PacketId = 1 } },
        { "D6 1E CC 9C 91 02", new PlayerMessage.TeamInviteCheckIsTeamMemberStatusC2S { PacketId = 2 } },
        {
            "C7 07 1E 5C 92 01 93 07 02 0A",
            new PlayerMessage.QuestUpdatedS2C { PacketId = 1, UserQuest = new() { Id = 7, State = UserQuestState.Completed, Counter = 10 } }
        },
        { "C7 06 1E CC C9 93 01 0A 03", new PlayerMessage.CheatMetaGameC2S { PacketId = 1, Command = CheatMetaGameCommandCode.ChangeBattleLeague, Value = 3 } },
        { "C7 05 1E 29 93 05 09 C0", new PlayerMessage.GetProfileS2C { PacketId = 5, RequestId = 9 } },
        { "C7 05 1E 07 93 01 90 C3", new PlayerMessage.ReadyMsg { PacketId = 1, NetControllersEventDtos = [], IsReadyForState = true } },
        {
            "C7 0D 1E 1F 92 01 C7 07 28 04 91 94 04 14 03 C0",
            new PlayerMessage.JoinRoomS2C
            {
                PacketId = 1,
                Descriptor = new RoomExtendDescriptor.Meta { Descriptor = new(null, RoomTypeCode.Meta, new GameModeIdent(20), 3) },
            }
        },
    };

    [Theory]
    [MemberData(nameof(Payloads))]
    public void PayloadsHaveTheExpectedBytes(string bytes, PlayerMessage message) =>
        Assert.Equal(bytes.Replace(" ", ""), Convert.ToHexString(_formatter.Format(message)[PrefixedProtocol.PrefixLength..]));

    [Fact]
    public void DamagedMessagesOnlyThrowDocumentedExceptions()
    {
        var input = new HostileInput(1);
        input.CutEverywhere();
        Assert.InRange(input.Damage(20_000), 1, 19_999);
        input.DamagePackets(2_000);
    }

    [Fact]
    public void LobbyIsAllowedWhenTheTutorialIsCompleted()
    {
        Assert.Equal((true, false), Of(null));
        Assert.Equal((false, true), Of([(GameModeCode.Undefined, 1)]));
        Assert.Equal((true, true), Of([(GameModeCode.Undefined, 0), (GameModeCode.BattleNewbieLocation0, 2)]));

        static (bool, bool) Of((GameModeCode Mode, int Count)[]? counts)
        {
            var profile = new UserProfileEntry { OnboardBattleCount = counts is null ? null : new(counts.ToDictionary(c => c.Mode, c => c.Count)) };
            return (profile.IsMetaRoomAllowed, profile.IsOnboardInProgress);
        }
    }

    [Fact]
    public void CopiedProfileSharesNoCharacters()
    {
        var profile = new UserProfileEntry { Characters = { [7] = new() { Level = 3 } }, InventorySlot = new() { Character = 7 } };
        var copy = profile.DeepClone();
        copy.Characters[7].Level = 9;
        Assert.Equal(3, profile.Characters[7].Level);
        var visibleProfile = profile.ToProtect<UserProfileBattleEntry>();
        Assert.Equal(("UNDEFINED", (byte)3), (visibleProfile.Name, visibleProfile.Character!.Level));
    }

    [Fact]
    public void NewProfileHasTheExpectedBytes()
    {
        const string noTime = "D7010000000000000000";
        string[] members =
        [
            "00", "00", "A9554E444546494E4544", "00", "00", "FF", noTime, "9100", "80", "80", "80", "80", "80", "80", "C0", "80", "90", "C2",
            "80", "90", "00", "FF", "90", "C0", $"9400C2{noTime}00", "C0", "C2", "00", "80", "90", "90", $"9380{noTime}00", "9400000000",
            $"93{noTime}9090", "90", "C2", "80", $"9400C2{noTime}00", "00", "C0", $"93{noTime}C200", "92C280", "96000000000000", "9400000000", "C0", "00",
        ];
        Assert.Equal("DC002E" + string.Concat(members), Convert.ToHexString(Proto.ToBytes(new UserProfileEntry())));
    }

    [Fact]
    public void RoomDescriptorsAreConvertedFromAndToText()
    {
        var room = RoomDescriptor.FromDescriptor("6_20_3_a_b");
        Assert.Equal((RoomTypeCode.Battle, 20, 3, "a"), (room.RoomType, room.GameModeIdent.Encoded, room.LocationId, room.RoomInstanceId));
        Assert.Equal("6_20_3_a", room.ToDescriptor());
    }
}
