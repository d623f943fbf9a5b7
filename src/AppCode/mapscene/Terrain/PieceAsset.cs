using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The asset that a piece of decoration shows.</summary>
/// <param name="Failure">
/// The error for one that can't be had; {0} stands for the sub type, {1} level, {2} season, {3} snow and {4} the kind of object.
/// </param>
internal readonly record struct PieceAsset(
    int MainType, int SubType, string Failure, int Level = 0, int Season = 0, bool HasSnow = false, int PathType = 0)
{
    public void LogFailure() => GameLogger.Error(Failure, SubType, Level, Season, HasSnow, PathType);
}
