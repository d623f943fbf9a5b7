using GameEngine.CharaSLG;
using GameEngine.GameData;

namespace Artwork.Armies;

/// <summary>Where the figures of an army stand: they look along +z. The general is before them, but behind them in a fight.</summary>
internal static class Formation
{
    private const float FromTheRanks = 2.4f;

    public static ForcePosData[] Stand(FORM_TYPE form, ArmyKind kind)
    {
        if (kind.Places != null)
            return [.. kind.Places.Append([0, 0]).Select(static place => Put(new Vector3(place[0], 0, place[1])))];

        // Marching armies are narrow, attacking ones wide; one that stands is neither.
        var figures = kind.Count;
        var columns = form switch
        {
            FORM_TYPE.FORM_ATTACK or FORM_TYPE.FORM_SERGE => (int)Math.Ceiling(figures / 2f),
            FORM_TYPE.FORM_RETREAT => 3,
            _ => (int)Math.Ceiling(Math.Sqrt(figures)),
        };
        columns = Math.Clamp(columns, 1, Math.Max(figures, 1));
        var depth = kind.Depth ?? kind.Space;
        var rows = Math.Max((figures + columns - 1) / columns, 1);
        var front = (rows - 1) * depth / 2;

        var places = new ForcePosData[figures + 1];
        for (var i = 0; i < figures; i++)
        {
            var (row, column) = (i / columns, i % columns);
            var width = Math.Min(columns, figures - row * columns);
            places[i] = Put(new Vector3((column - (width - 1) / 2f) * kind.Space, 0, front - row * depth));
        }

        var general = figures == 0 ? 0 : front + FromTheRanks;
        places[figures] = Put(new Vector3(0, 0, form == FORM_TYPE.FORM_ATTACK ? -general : general));
        return places;
    }

    private static ForcePosData Put(Vector3 place) => new() { unit_pos = place, dist = (int)(100 * place.Length()) };
}
