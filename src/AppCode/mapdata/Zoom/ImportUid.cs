namespace GameEngine.GameData;

/// <summary>
/// UIDs of the detail objects for zooming. They combine import type, main type, subtype, level and variant for buildings, and import type,
/// direction and variant for terrain and borders.
/// </summary>
public static class ImportUid
{
    internal const int BuildingType = 3;
    private const int ImportTypeFactor = 100_000_000;
    private const int MainTypeFactor = 1_000_000;
    private const int SubTypeFactor = 10_000;
    private const int VariantLimit = 100;

    public static int GetImportUID(int import_type, int dir_uid) => dir_uid + import_type * ImportTypeFactor;

    public static int GetTBDirUID(int dir_type, int rand_value) => rand_value + dir_type * VariantLimit;

    public static int GetBuildDirUID(int main_type, int sub_type, int level, int rand_value) =>
        main_type * MainTypeFactor + sub_type * SubTypeFactor + level * VariantLimit + rand_value;

    /// <summary>Returns five parts for a building and three for anything else.</summary>
    public static int[] GetUIDSplit(int import_uid)
    {
        var (type, rest) = (import_uid / ImportTypeFactor, import_uid % ImportTypeFactor);
        return type == BuildingType
            ? [type, rest / MainTypeFactor, rest % MainTypeFactor / SubTypeFactor, rest % SubTypeFactor / VariantLimit, rest % VariantLimit]
            : [type, rest / VariantLimit, rest % VariantLimit];
    }

    public static int GetImportUIDBySplit(int[] parts) => GetImportUID(
        parts[0], parts.Length == 5 ? GetBuildDirUID(parts[1], parts[2], parts[3], parts[4]) : GetTBDirUID(parts[1], parts[2]));
}
