using ContentBuilder;
using Game.Common.Protocol;
using GameServer.Serving;

namespace GameServer.Tests;

/// <summary>What the players of a server have to agree to, if there is anything.</summary>
public class PrivacyPolicyTests
{
    [Theory]
    // Nobody is asked where there is no policy, also when there was one; everybody is asked for a new one, once.
    [InlineData(0, 0, false)]
    [InlineData(0, 3, false)]
    [InlineData(1, 0, true)]
    [InlineData(3, 3, false)]
    [InlineData(2, 3, true)]
    public void AConsentIsAskedForOnceForEachPolicy(int policy, int accepted, bool isAsked)
    {
        using var player = new LobbyPlayer(DateTime.UtcNow, save => save.Profile.PrivacyPolicyVersion = accepted, new(policy));
        Assert.Equal(isAsked, IsAsked());
        // What he agrees to may have changed while he was reading.
        player.Ask(new PlayerMessage.AcceptPrivacyPolicyC2S { PolicyVersion = policy + 1 });
        Assert.Equal(isAsked, IsAsked());
        if (isAsked)
            player.Ask(new PlayerMessage.AcceptPrivacyPolicyC2S { PolicyVersion = policy });
        Assert.False(IsAsked());

        bool IsAsked() => player.Ask(new PlayerMessage.InitialStateC2S()).PrivacyPolicyVersion
            != player.Ask(new PlayerMessage.GetProfileC2S()).Profile!.PrivacyPolicyVersion;
    }

    [Theory]
    [InlineData("""{ "Feedback": { "LinkHost": "" }, /* none */ }""", true)]
    [InlineData("""{ "PrivacyPolicy": { "Version": 2, "PolicyUrl": "https://example.org/policy" } }""", true)]
    // Some editors write a mark before the first letter.
    [InlineData("\uFEFF{}", true)]
    [InlineData("""{ "PrivacyPolicy": { "Version": 2 } }""", false)]
    [InlineData("""{ "PrivacyPolicy": { "Version": 2, "PolicyUrl": "policy.html" } }""", false)]
    [InlineData("""{ "PrivacyPolicy": { "Version": 2, "PolicyUrl": "https://example.org/policy", "TermsUrl": "terms.html" } }""", false)]
    [InlineData("""{ "PrivacyPolicy": null }""", false)]
    // Or nobody would be asked, and nobody would notice.
    [InlineData("""{ "PrivacyPolicy": { "Verison": 2, "PolicyUrl": "https://example.org/policy" } }""", false)]
    public void NobodyIsAskedToAgreeToWhatHeCannotRead(string settings, bool isFine)
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        File.WriteAllText(Path.Combine(folder, "services.json"), settings);
        Assert.Equal(isFine ? null : typeof(ContentException), Record.Exception(() => ServerSettings.Read(folder))?.GetType());
        Directory.Delete(folder, recursive: true);
    }
}
