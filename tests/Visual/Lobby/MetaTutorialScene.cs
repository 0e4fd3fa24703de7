using Autofac;
using Client.Features;
using Game.Common.Entities.Profile;
using Lobby.Lessons;

namespace Visual.Lobby;

/// <summary>The lobby with its lesson about animals who can grow; with the number of another lesson, with that one.</summary>
public sealed class MetaTutorialScene : TitleScreenScene
{
    private ILifetimeScope _container = null!;

    public override float PictureTime => 2f;

    public override void Register(ContainerBuilder builder)
    {
        base.Register(builder);
        builder.RegisterBuildCallback(container => _container = container);
    }

    public override void Open(VisualStage stage)
    {
        base.Open(stage);
        _container.Resolve<IMetaTutorialManager>().Initialize();
    }

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        var lesson = int.TryParse(Detail, out var number) ? number : (int)MetaTutorialSteps.UpgradeCharacter;
        profile.IsMetaTutorialSkipped = false;
        profile.CompletedScenarios = [.. Enumerable.Range(1, (int)MetaTutorialSteps.FirstAbilityOptionSelect).Where(other => other < lesson).Select(static other => (byte)other)];
        foreach (var character in profile.Characters.Values)
            character.Cards = 200;
        return profile;
    }
}
