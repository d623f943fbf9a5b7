using GameEngine.CharaSLG;
using GameEngine.GameData;

namespace Artwork.Armies;

/// <summary>Where the figures of an army stand: they look along +z, and the general is before them.</summary>
internal static class Formation
{
    private const float BeforeTheFirst = 1.6f;

    public static ForcePosData[] Stand(FORM_TYPE form, int figures, float space)
    {
        // Marching armies are narrow, attacking ones wide; one that stands is neither.
        var columns = form switch
        {
            FORM_TYPE.FORM_ATTACK or FORM_TYPE.FORM_SERGE => (int)Math.Ceiling(figures / 2f),
            FORM_TYPE.FORM_RETREAT => 3,
            _ => (int)Math.Ceiling(Math.Sqrt(figures)),
        };
        columns = Math.Clamp(columns, 1, Math.Max(figures, 1));
        var rows = Math.Max((figures + columns - 1) / columns, 1);
        var front = (rows - 1) * space / 2;

        var places = new ForcePosData[figures + 1];
        for (var i = 0; i < figures; i++)
        {
            var (row, column) = (i / columns, i % columns);
            var width = Math.Min(columns, figures - row * columns);
            places[i] = Put(new Vector3((column - (width - 1) / 2f) * space, 0, front - row * space));
        }

        places[figures] = Put(new Vector3(0, 0, figures == 0 ? 0 : front + BeforeTheFirst * space));
        return places;
    }

    private static ForcePosData Put(Vector3 place) => new() { unit_pos = place, dist = (int)(100 * place.Length()) };
}
