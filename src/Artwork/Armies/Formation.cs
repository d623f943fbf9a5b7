using GameEngine.CharaSLG;
using GameEngine.GameData;

namespace Artwork.Armies;

/// <summary>The positions of the soldiers in an army. They face +z. The general is in front of them, or behind them in an attack.</summary>
internal static class Formation
{
    private const float GeneralDistance = 1.9f;

    /// <summary>The distance between soldiers side by side in a marching column, which has to fit on roads and bridges.</summary>
    private const float MarchSpacing = 0.62f;

    public static ForcePosData[] Arrange(FORM_TYPE formationType, ArmyKind kind)
    {
        if (kind.Positions != null)
            return [.. kind.Positions.Append([0, 0]).Select(static position => CreatePosition(new Vector3(position[0], 0, position[1])))];

        // Marching armies are narrow, attacking ones are wide, and others are square.
        var count = kind.Count;
        var isColumn = formationType == FORM_TYPE.FORM_RETREAT;
        int[] ranks = isColumn
            ? [.. kind.Models.SelectMany(static model => GetRankSizes(model.Count, model.Files))]
            : [.. GetRankSizes(count,
                (int)Math.Ceiling(formationType is FORM_TYPE.FORM_ATTACK or FORM_TYPE.FORM_SERGE ? count / 2f : Math.Sqrt(count)))];
        var (space, depth) = (isColumn ? MarchSpacing : kind.Spacing, kind.Depth ?? kind.Spacing);
        var front = (ranks.Length - 1) * depth / 2;

        var positions = new List<ForcePosData>();
        for (var row = 0; row < ranks.Length; row++)
        {
            for (var column = 0; column < ranks[row]; column++)
                positions.Add(CreatePosition(new Vector3((column - (ranks[row] - 1) / 2f) * space, 0, front - row * depth)));
        }

        var general = front + GeneralDistance;
        positions.Add(CreatePosition(new Vector3(0, 0, formationType == FORM_TYPE.FORM_ATTACK ? -general : general)));
        return [.. positions];
    }

    /// <summary>The number of soldiers in each rank. The last rank gets the rest.</summary>
    private static IEnumerable<int> GetRankSizes(int soldierCount, int rankWidth)
    {
        for (; soldierCount > 0; soldierCount -= rankWidth)
            yield return Math.Min(soldierCount, rankWidth);
    }

    private static ForcePosData CreatePosition(Vector3 position) => new() { unit_pos = position, dist = (int)(100 * position.Length()) };
}
