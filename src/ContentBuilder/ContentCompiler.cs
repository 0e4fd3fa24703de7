using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using ContentBuilder.Checks;
using ContentBuilder.Pictures;
using Engine.Storage;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Inventory;
using Game.Server.Definitions;

namespace ContentBuilder;

/// <summary>Compiles the game design and the texts for players into the data that the game loads.</summary>
public static class ContentCompiler
{
    private const string DesignFolder = "design";
    private const string TextsFolder = "texts";
    private const string ViewsFolder = "views";

    // The settings are files in the content folder itself.
    private const string SettingsFolder = "";
    private const string StampFile = "content.stamp";
    private const string DraftPrefix = "draft-";
    private const float ArenaMargin = 4f;

    private static readonly TimeSpan MaxDraftAge = TimeSpan.FromHours(1);

    /// <summary>Reads and checks the design, the texts and the syntax of the settings. Mistakes throw a <see cref="ContentException"/>.</summary>
    /// <param name="contentFolder">The folder "content", or another one with the subfolders "design", "texts" and "views".</param>
    public static GameContent Compile(string contentFolder) => CompileAll(contentFolder).Content;

    /// <summary>Returns the missing translations. The game shows these texts in English.</summary>
    public static IReadOnlyList<string> FindMissingTexts(string contentFolder) =>
        [.. TextTable.Read(GetFolder(contentFolder, TextsFolder), new Faults()).FindMissing()];

    /// <summary>Compiles into a folder, unless it already contains the same content, and loads the result.</summary>
    public static GameContent CompileTo(string contentFolder, string output)
    {
        // The result also depends on the compiler and on the records.
        Type[] compilers = [typeof(ContentCompiler), typeof(DefinitionsDto)];
        var versions = compilers.Select(static type => type.Module.ModuleVersionId);
        var stamp = $"{Digest(contentFolder, DesignFolder, TextsFolder, ViewsFolder, SettingsFolder)} {string.Join(' ', versions)}";
        var stampPath = Path.Combine(output, StampFile);
        if (!File.Exists(stampPath) || File.ReadAllText(stampPath) != $"{stamp} {DigestOutput(output)}")
        {
            var (content, texts) = CompileAll(contentFolder);
            // Other programs may be loading the old files, so each file is replaced as a whole, and the stamp last.
            var fresh = Directory.CreateDirectory(Path.Combine(output, DraftPrefix + Path.GetRandomFileName())).FullName;
            // Deletes the drafts of programs that were killed.
            foreach (var old in new DirectoryInfo(output).EnumerateDirectories(DraftPrefix + "*")
                .Where(static old => DateTime.UtcNow - old.CreationTimeUtc > MaxDraftAge))
            {
                old.Delete(recursive: true);
            }
            try
            {
                content.Save(fresh);
                texts.Save(Path.Combine(fresh, GameContent.TextsFile));
                // The stamp includes the output, so that damaged files are compiled again.
                File.WriteAllText(Path.Combine(fresh, StampFile), $"{stamp} {DigestOutput(fresh)}");
                foreach (var file in GameContent.Files.Append(StampFile))
                    SharedFile.Replace(Path.Combine(output, file), Path.Combine(fresh, file));
            }
            finally
            {
                // Also after an error, since a full disk would stay full.
                Directory.Delete(fresh, recursive: true);
            }
        }
        return GameContent.Load(output);
    }

    /// <summary>Returns the first folder "content" with a design in the given folder or above it.</summary>
    public static string FindFolder(string start)
    {
        for (var folder = new DirectoryInfo(start); folder is not null; folder = folder.Parent)
        {
            var content = Path.Combine(folder.FullName, "content");
            if (Directory.Exists(Path.Combine(content, DesignFolder)))
                return content;
        }
        throw new ContentException($"There is no content folder above {start}");
    }

    private static (GameContent Content, TextTable Texts) CompileAll(string contentFolder)
    {
        var faults = new Faults();
        var source = ContentSource.Read(GetFolder(contentFolder, DesignFolder), faults);
        CustomSortToolByAxis.Apply(source, faults);
        var texts = TextTable.Read(GetFolder(contentFolder, TextsFolder), faults);
        // Reports malformed JSON in the settings now, instead of when the game reads them. Only the game checks their names and values.
        SourceFiles.Read(contentFolder, faults, SearchOption.TopDirectoryOnly);
        // Files that can't be read would cause an error wherever their templates or texts are used.
        faults.ThrowIfAny();
        texts.Compare(faults);
        ViewTexts.Check(GetFolder(contentFolder, ViewsFolder), texts, faults);
        var reader = new RecordReader(source, faults);
        var definitions = reader.ReadTables(new DefinitionsDto { Version = 1, Hash = Digest(contentFolder, DesignFolder) });
        var rules = reader.ReadTables(new HostTable());
        foreach (var (table, rows) in source.Tables)
            faults.Add(source.Describe(table, rows is JsonArray { Count: > 0 } list ? list[0] : rows), "there is no such table");
        faults.ThrowIfAny();

        ShareTexts(definitions, texts);
        ShareWeaponLooks(definitions);
        MeasureGrounds(definitions);
        ContentChecks.Run(new CheckedContent(definitions, rules, texts, reader.Mentions, reader.DescribeSource, faults)
        {
            ObjectDrawings = PictureSource.FindObjectDrawings(contentFolder),
        });
        faults.ThrowIfAny();
        return (LoadBack(new GameContent(definitions, rules)), texts);
    }

    /// <summary>Copies the texts of weapons and perks that several characters have. They are only written for the first one.</summary>
    private static void ShareTexts(DefinitionsDto definitions, TextTable texts)
    {
        foreach (var same in definitions.WeaponDefs.GroupBy(static weapon => weapon.Name))
            Share(same.First().GetName(), same.Skip(1).Select(static weapon => weapon.GetName()), "", "_DESCRIPTION");
        foreach (var same in definitions.PerkDefs.GroupBy(static perk => perk.Name))
            Share(same.First().GetName(), same.Skip(1).Select(static perk => perk.GetName()), "", "_DESCRIPTION", "_DESCRIPTION_SHORT");

        void Share(string first, IEnumerable<string> others, params string[] endings)
        {
            foreach (var other in others)
                Array.ForEach(endings, ending => texts.Share(first + ending, other + ending));
        }
    }

    /// <summary>
    /// Adds the missing looks of weapons. A weapon without any takes the look of another one with the same name. With skins for which it has no row,
    /// a weapon keeps its first look.
    /// </summary>
    private static void ShareWeaponLooks(DefinitionsDto definitions)
    {
        var names = definitions.WeaponDefs.ToDictionary(static weapon => weapon.Id, static weapon => weapon.Name);
        var rows = definitions.WeaponSkinIdOverrides;
        (int Weapon, int Look)[] firsts =
        [
            .. from character in definitions.CharacterDefs
               join skin in definitions.CharacterSkinDefs on character.DefaultItems.Skin equals skin.Id
               from look in new[]
                   { (character.DefaultItems.MainWeapon, skin.MainWeaponSkinDefId), (character.DefaultItems.RageWeapon, skin.RageWeaponSkinDefId) }
               select look,
        ];
        var looks = rows.Select(static row => (Weapon: row.WeaponId, Look: row.WeaponSkinId)).Concat(firsts)
            .ToLookup(look => names.GetValueOrDefault(look.Weapon), static look => look.Look);
        var borrowed = from weapon in definitions.WeaponDefs.ExceptBy(
                           rows.Select(static row => row.WeaponId).Concat(firsts.Select(static look => look.Weapon)), static weapon => weapon.Id)
                       where looks.Contains(weapon.Name)
                       join character in definitions.CharacterDefs on weapon.CharacterId equals character.Id
                       select new WeaponSkinDefIdOverride
                       {
                           WeaponId = weapon.Id,
                           CharacterSkinId = character.DefaultItems.Skin,
                           WeaponSkinId = looks[weapon.Name].First(),
                       };
        definitions.WeaponSkinIdOverrides = [.. rows.Concat(borrowed).GroupBy(static row => row.WeaponId).SelectMany(same =>
        {
            var owner = Array.Find(definitions.WeaponDefs, weapon => weapon.Id == same.Key)?.CharacterId;
            return same.Concat(definitions.CharacterSkinDefs
                .Where(skin => skin.CharacterId == owner && same.All(row => row.CharacterSkinId != skin.Id))
                .Select(skin => new WeaponSkinDefIdOverride { WeaponId = same.Key, CharacterSkinId = skin.Id, WeaponSkinId = same.First().WeaponSkinId }));
        })];
    }

    /// <summary>Calculates the missing sizes of ground drawings, in pixels. The drawings extend beyond the arena on each side.</summary>
    private static void MeasureGrounds(DefinitionsDto definitions)
    {
        foreach (var level in definitions.LevelDefs.Where(static level => level.HugeBackgroundOriginalSize == default))
            level.HugeBackgroundOriginalSize = (level.Rect.size + Vector2.one * ArenaMargin * 2f) * definitions.CommonSettings.SpritePixelsPerUnit;
    }

    private static string GetFolder(string contentFolder, string name)
    {
        var folder = Path.Combine(contentFolder, name);
        return Directory.Exists(folder) ? folder : throw new ContentException($"There is no folder \"{name}\" in {contentFolder}");
    }

    /// <summary>Checks the definitions with the game's own writer and loader.</summary>
    private static GameContent LoadBack(GameContent content)
    {
        try
        {
            var formatter = new DefinitionsProtoFormatter();
            BaseDataFacade.Check(formatter.ReadDefinitions(formatter.Format(content.Definitions))!);
            return content;
        }
        catch (Exception exception)
            when (exception is ArgumentException or InvalidOperationException or InvalidDataException or KeyNotFoundException)
        {
            throw new ContentException($"The game cannot load this design: {exception.Message}", exception);
        }
    }

    private static string DigestOutput(string output)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var path in GameContent.Files.Select(file => Path.Combine(output, file)).Where(File.Exists))
            hash.AppendData(File.ReadAllBytes(path));
        return Convert.ToHexString(hash.GetHashAndReset())[..16];
    }

    private static string Digest(string contentFolder, params ReadOnlySpan<string> subfolders)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var subfolder in subfolders)
        {
            var depth = subfolder == SettingsFolder ? SearchOption.TopDirectoryOnly : SearchOption.AllDirectories;
            foreach (var path in SourceFiles.Enumerate(GetFolder(contentFolder, subfolder), subfolder == ViewsFolder ? "*.view" : "*.json", depth))
            {
                hash.AppendData(Encoding.UTF8.GetBytes(Path.GetRelativePath(contentFolder, path)));
                hash.AppendData(File.ReadAllBytes(path));
            }
        }
        return Convert.ToHexString(hash.GetHashAndReset())[..16];
    }
}
