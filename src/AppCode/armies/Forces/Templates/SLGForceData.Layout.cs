using System.Globalization;
using GameEngine.CharaSLG;
using GameEngine.Utils;

namespace GameEngine.GameData;

// Lays formations out: on a grid, or as an editor has placed the figures.
public sealed partial class SLGForceData
{
    private const float Width = 2.5f;
    private const int LeftLast = 10000;
    private const int LeftLate = 5000;

    /// <summary>The editor's figures have numbers from here on, its general one of his own.</summary>
    private const ulong FirstFigure = 1000;
    private const ulong GeneralFigure = 1101;

    /// <summary>No army has so many; a mistaken number would fill the memory.</summary>
    private const int MostPlaces = 10_000;

    public void ResetForms()
    {
        max_group = Ones();
        forms = [.. new ForcePosData[FORM_COUNT][]];
        for (var form = 0; form < FORM_COUNT; form++)
            InitPosByCount(unit_count[form], form, Vector3.Zero, true);
    }

    /// <param name="reset">Whether the figures stand on a grid, or as they are placed around the army.</param>
    public void InitPosByCount(int count, int form_type, Vector3 force_pos, bool reset)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(count, MostPlaces);
        unit_count[form_type] = count;
        if (reset)
        {
            forms[form_type] = LayOut(count, Vector3.UnitZ);
            if (count == 0)
                forms[form_type][0] = new ForcePosData();
        }
        else
        {
            forms[form_type] = NewPlaces(count);
            for (var i = 0; i <= count; i++)
            {
                if (FindPlaced(i, count) is { } figure)
                    Capture(forms[form_type][i], figure, force_pos + figure.localPosition, i);
            }
        }

        CalcFormInfo(form_type);
    }

    /// <summary>Puts figures on a grid; how many the formation has stays as it was.</summary>
    public void InitPosTypeByCount(int type, int count, int form_type)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(count, MostPlaces);
        forms[type] = LayOut(count, Vector3.Zero);
        CalcFormInfo(form_type);
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public void CopyPosInfo(int form_type)
    {
    }

    /// <summary>Applies which places are left last.</summary>
    public void SaveLVPosInfo()
    {
        for (var form = 0; form < FORM_COUNT; form++)
        {
            for (var i = 0; i < unit_count[form]; i++)
                forms[form][i].dist = DistanceOf(forms[form][i]) + BonusOf(i);
            CalcFormInfo(form);
        }
    }

    /// <summary>Takes a formation over from the figures placed around a point.</summary>
    public void SavePosInfo(int form_type, int main_general_model_id, float posx, float posz)
    {
        var count = unit_count[form_type];
        for (var i = 0; i <= count; i++)
        {
            if (FindPlaced(i, count) is { } figure)
                Capture(forms[form_type][i], figure, figure.localPosition - new Vector3(posx, 0, posz), i);
            else if (i < count)
                GameLogger.Error("部队位置编号错误");
            else if (main_general_model_id != 0)
                GameLogger.Error("主将位置编号错误");
        }

        CalcFormInfo(form_type);
    }

    /// <summary>Gives the places groups in turn, from the middle outwards.</summary>
    [LuaVisible(false)]
    public void CalcFormInfo(int form_type)
    {
        var groups = Math.Min(unit_count[form_type], MostGroups);
        max_group[form_type] = Math.Max(1, groups);
        var next = 0;
        foreach (var place in forms[form_type].Take(unit_count[form_type]).OrderBy(static place => place.dist))
            place.group = next++ % groups;
    }

    /// <summary>Rows from the front left on, and the general right of the first one.</summary>
    private static ForcePosData[] LayOut(int count, Vector3 direction)
    {
        var columns = (int)Math.Ceiling(Math.Sqrt(count));
        var rows = columns == 0 ? 0 : (count + columns - 1) / columns;
        var space = columns > 1 ? Width / (columns - 1) : 0;
        var half = Math.Max(space * (rows - 1) * 0.5f, 0);
        var places = NewPlaces(count);
        for (var i = 0; i < count; i++)
        {
            places[i].unit_pos = new Vector3(space * (i % columns) - Width / 2, 0, half - space * (i / columns));
            places[i].unit_dir = direction;
        }

        places[count].unit_pos = new Vector3(space + Width / 2, 0, half);
        foreach (var place in places)
            place.dist = DistanceOf(place);
        return places;
    }

    private static ForcePosData[] NewPlaces(int count) => [.. Enumerable.Range(0, count + 1).Select(static _ => new ForcePosData())];

    private static SLGUnitBase? FindPlaced(int place, int count) => place < count
        ? CharaSLGUnitMgr.instance.GetUnit(FirstFigure + (ulong)place, UnitType.Unit)
        : CharaSLGUnitMgr.instance.GetUnit(GeneralFigure, UnitType.General);

    private void Capture(ForcePosData place, SLGUnitBase figure, Vector3 position, int number)
    {
        place.unit_pos = position;
        place.unit_dir = figure.localEulerAngles;
        place.dist = DistanceOf(place) + BonusOf(number);
    }

    private static int DistanceOf(ForcePosData place) => (int)(100 * place.unit_pos.Length());

    private int BonusOf(int place) => IsListed(lv1_str, place) ? LeftLast : IsListed(lv2_str, place) ? LeftLate : 0;

    private static bool IsListed(string numbers, int place) =>
        numbers != "" && numbers.Split(',').Any(number => int.Parse(number, CultureInfo.InvariantCulture) == place);
}
