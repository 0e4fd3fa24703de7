using System.Text.Json.Serialization;

namespace Game.Server.Definitions;

/// <summary>What the players of a server agree to before they come into its lobby.</summary>
/// <param name="Version">0 while there is nothing to agree to. With another number everybody is asked again.</param>
/// <param name="PolicyUrl">Tells what happens with their data.</param>
/// <param name="TermsUrl">The rules of the game, if there are any.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record PrivacyPolicyConfig(int Version = 0, string PolicyUrl = "", string TermsUrl = "");
