using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Identifies the asset of a decoration object.</summary>
/// <param name="Failure">
/// The error message if the asset can't be loaded, with {0} for the subtype, {1} level, {2} season, {3} snow and {4} path type.
/// </param>
internal readonly record struct PieceAsset(
    int MainType, int SubType, string Failure, int Level = 0, int Season = 0, bool HasSnow = false, int PathType = 0)
{
    public void LogFailure() => GameLogger.Error(Failure, SubType, Level, Season, HasSnow, PathType);
}
