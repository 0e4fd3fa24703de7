using Autofac;

namespace Client.Results;

/// <summary>
/// Registers the parts of the result screens, except for their models. Each screen gets new ones, because some read the match when they are created.
/// </summary>
public sealed class ResultsModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<AdvertisingBonusInfo>();
        builder.RegisterType<EnemyBonusInfo>();
        builder.RegisterType<MultiplierBonusInfo>();
        builder.RegisterType<MatchmakingBonusInfo>();
        // Their screen disposes them.
        builder.RegisterType<AdActivationBonusTemplate>().ExternallyOwned();
        builder.RegisterType<AdBonusTemplate>().ExternallyOwned();
        builder.RegisterType<AdVipBonusTemplate>().ExternallyOwned();
        builder.RegisterType<EnemyBonusTemplate>().ExternallyOwned();
        builder.RegisterType<MatchmakingBonusTemplate>().ExternallyOwned();
        builder.RegisterType<BattlePointsMultiplierBonusTemplate>().ExternallyOwned();
        builder.RegisterType<KroblesMultiplierBonusTemplate>().ExternallyOwned();
        builder.RegisterType<BonusTemplateProvider>().ExternallyOwned();
        builder.RegisterType<ResourceProgressBar>();
        builder.RegisterType<KroblesProgressBar>();
        builder.RegisterType<TreasuryPanel>().ExternallyOwned();
    }
}
