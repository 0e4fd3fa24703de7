/*
 * Provides the game definitions from the local copy or a download. The base class compares
 * versions, calls Load for a current copy, and otherwise downloads the file, calls Store and then
 * Load. The step's result is the hash of the loaded definitions.
 */
using Game.Common.Definitions;
using Screens.Resources;
using Screens.Storage;

namespace Client.App;

[InitStepOrder(1, typeof(InitStepCheckLocalDirs), typeof(InitStepCreateContentRuntimeConfig))]
public sealed class InitStepDefinitions(ILocalPlayerPrefs preferences, IDownloadManager downloadManager, IDefinitionsProtoFormatter formatter)
    : InitStepContent(preferences, downloadManager)
{
    protected override string VersionKey => "DefinitionsVersion";

    protected override string Address => "defs/data.raw";

    protected override string VersionParameter => "dv";

    /// <summary>
    /// The two attempts get 20 seconds each.
    /// </summary>
    protected override int? Timeout => 20;

    protected override AppExceptionCode DownloadFailed => AppExceptionCode.Definitions_DownloadFailed;

    protected override AppExceptionCode InitializationFailed => AppExceptionCode.Definitions_InitializationFailed;

    protected override int GetVersion(ContentRuntimeConfig config) => config.DefinitionsVersion;

    /// <summary>
    /// Any exception here makes the base class download the file if the copy was there before, or
    /// fail the step if it has just been downloaded. That is why a null result is turned into an
    /// exception.
    /// </summary>
    protected override object Load(ContentRuntimeConfig config)
    {
        var definitions = formatter.ReadDefinitions(File.ReadAllBytes(LocalDirs.DefinitionsLocalFilePath))
            ?? throw new InvalidDataException("The definitions are empty");
        // Fills the shared instance first, because the hash returned next is read from it.
        BaseDataFacade.Instance.InitFromDto(definitions);
        return new Result(BaseDataFacade.Instance.Hash);
    }

    protected override bool Store(byte[] data)
    {
        if (!DeleteFiles(LocalDirs.DefinitionsLocalFilePath))
            return false;
        File.WriteAllBytes(LocalDirs.DefinitionsLocalFilePath, data);
        return true;
    }

    /// <param name="Value">The hash of the definitions in use.</param>
    public sealed record Result(string Value);
}
