using System.Text.Json.Serialization;

namespace Game.Server.Definitions;

/// <summary>The policy that players have to accept before they enter the lobby of a server.</summary>
/// <param name="Version">0 if there is nothing to accept. When it changes, all players are asked again.</param>
/// <param name="PolicyUrl">The address of the privacy policy.</param>
/// <param name="TermsUrl">The address of the terms of use, if there are any.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record PrivacyPolicyConfig(int Version = 0, string PolicyUrl = "", string TermsUrl = "");
