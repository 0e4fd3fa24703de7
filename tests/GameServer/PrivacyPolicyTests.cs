using ContentBuilder;
using Game.Common.Protocol;
using GameServer.Serving;

namespace GameServer.Tests;

/// <summary>Tests the privacy policy that the players of a server have to accept.</summary>
public class PrivacyPolicyTests
{
    [Theory]
    // Players are asked once for each new policy, and never without one, even if there was one before.
    [InlineData(0, 0, false)]
    [InlineData(0, 3, false)]
    [InlineData(1, 0, true)]
    [InlineData(3, 3, false)]
    [InlineData(2, 3, true)]
    public void PlayersAreAskedOnceForEachPolicy(int policy, int accepted, bool isAsked)
    {
        using var player = new LobbyPlayer(DateTime.UtcNow, save => save.Profile.PrivacyPolicyVersion = accepted, new(policy));
        Assert.Equal(isAsked, IsAsked());
        // The policy may have changed while the player was reading it.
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
    // Some editors write a byte order mark.
    [InlineData("\uFEFF{}", true)]
    [InlineData("""{ "PrivacyPolicy": { "Version": 2 } }""", false)]
    [InlineData("""{ "PrivacyPolicy": { "Version": 2, "PolicyUrl": "policy.html" } }""", false)]
    [InlineData("""{ "PrivacyPolicy": { "Version": 2, "PolicyUrl": "https://example.org/policy", "TermsUrl": "terms.html" } }""", false)]
    [InlineData("""{ "PrivacyPolicy": null }""", false)]
    // If a misspelled setting were ignored, no player would be asked to accept the policy.
    [InlineData("""{ "PrivacyPolicy": { "Verison": 2, "PolicyUrl": "https://example.org/policy" } }""", false)]
    [InlineData("""{ "PrivacyPolcy": { "Version": 2, "PolicyUrl": "https://example.org/policy" } }""", false)]
    public void PoliciesWithoutAValidUrlAreRejected(string settings, bool isFine)
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        File.WriteAllText(Path.Combine(folder, "services.json"), settings);
        Assert.Equal(isFine ? null : typeof(ContentException), Record.Exception(() => ServerSettings.Read(folder))?.GetType());
        Directory.Delete(folder, recursive: true);
    }
}
