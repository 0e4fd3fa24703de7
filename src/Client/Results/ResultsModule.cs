using Autofac;

namespace Client.Results;

/// <summary>What the screens after a match are made of, besides their models. Each of them reads the match as it is created.</summary>
public sealed class ResultsModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<AdvertisingBonusInfo>();
        builder.RegisterType<EnemyBonusInfo>();
        builder.RegisterType<MultiplierBonusInfo>();
        builder.RegisterType<MatchmakingBonusInfo>();
        // Their screen ends them.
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
