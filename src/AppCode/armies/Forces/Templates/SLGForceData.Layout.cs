using System.Globalization;
using GameEngine.CharaSLG;
using GameEngine.Utils;

namespace GameEngine.GameData;

// Lays out formations: on a grid, or like the units that were placed in the army editor.
public sealed partial class SLGForceData
{
    private const float FormationWidth = 2.5f;

    // Added to the distance of slots whose units die before the others.
    private const int FirstDeathsOffset = 10000;
    private const int EarlyDeathsOffset = 5000;

    private const ulong FirstEditorSoldierId = 1000;

    private const ulong EditorGeneralId = 1101;

    /// <summary>Maximum number of slots, more than any army has. An invalid number could exhaust the memory.</summary>
    private const int MaxSlots = 10_000;

    public void ResetForms()
    {
        max_group = CreateOnes();
        forms = [.. new ForcePosData[FORM_COUNT][]];
        for (var form = 0; form < FORM_COUNT; form++)
            InitPosByCount(unit_count[form], form, Vector3.Zero, true);
    }

    /// <param name="reset">Whether to lay out the slots on a grid. Otherwise copies the positions of the units around the army.</param>
    public void InitPosByCount(int count, int form_type, Vector3 force_pos, bool reset)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(count, MaxSlots);
        unit_count[form_type] = count;
        if (reset)
        {
            forms[form_type] = CreateGridSlots(count, Vector3.UnitZ);
            if (count == 0)
                forms[form_type][0] = new ForcePosData();
        }
        else
        {
            forms[form_type] = CreateSlots(count);
            for (var i = 0; i <= count; i++)
            {
                if (FindPlacedUnit(i, count) is { } unit)
                    CopyUnitToSlot(forms[form_type][i], unit, force_pos + unit.localPosition, i);
            }
        }

        CalcFormInfo(form_type);
    }

    /// <summary>Lays out slots on a grid without changing the formation's number of units.</summary>
    /// <param name="type">The formation to lay out.</param>
    /// <param name="form_type">The formation whose groups are updated.</param>
    public void InitPosTypeByCount(int type, int count, int form_type)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(count, MaxSlots);
        forms[type] = CreateGridSlots(count, Vector3.Zero);
        CalcFormInfo(form_type);
    }

    /// <summary>Does nothing. Kept for existing scripts.</summary>
    public void CopyPosInfo(int form_type)
    {
    }

    /// <summary>Updates the slots after a change of <see cref="lv1_str"/> or <see cref="lv2_str"/>.</summary>
    public void SaveLVPosInfo()
    {
        for (var form = 0; form < FORM_COUNT; form++)
        {
            for (var i = 0; i < unit_count[form]; i++)
                forms[form][i].dist = GetCenterDistance(forms[form][i]) + GetDeathOrderOffset(i);
            CalcFormInfo(form);
        }
    }

    /// <summary>Copies a formation from the units that are placed around a point.</summary>
    public void SavePosInfo(int form_type, int main_general_model_id, float posx, float posz)
    {
        var count = unit_count[form_type];
        for (var i = 0; i <= count; i++)
        {
            if (FindPlacedUnit(i, count) is { } unit)
                CopyUnitToSlot(forms[form_type][i], unit, unit.localPosition - new Vector3(posx, 0, posz), i);
            else if (i < count)
                GameLogger.Error("部队位置编号错误");
            else if (main_general_model_id != 0)
                GameLogger.Error("主将位置编号错误");
        }

        CalcFormInfo(form_type);
    }

    /// <summary>Assigns the slots to groups round-robin, from the center outward.</summary>
    [LuaVisible(false)]
    public void CalcFormInfo(int form_type)
    {
        var groups = Math.Min(unit_count[form_type], MaxGroups);
        max_group[form_type] = Math.Max(1, groups);
        var next = 0;
        foreach (var slot in forms[form_type].Take(unit_count[form_type]).OrderBy(static slot => slot.dist))
            slot.group = next++ % groups;
    }

    /// <summary>Arranges slots in rows, starting at the front left. The general's slot is to the right of the first row.</summary>
    private static ForcePosData[] CreateGridSlots(int unitCount, Vector3 direction)
    {
        var columns = (int)Math.Ceiling(Math.Sqrt(unitCount));
        var rows = columns == 0 ? 0 : (unitCount + columns - 1) / columns;
        var spacing = columns > 1 ? FormationWidth / (columns - 1) : 0;
        var halfDepth = Math.Max(spacing * (rows - 1) * 0.5f, 0);
        var slots = CreateSlots(unitCount);
        for (var i = 0; i < unitCount; i++)
        {
            slots[i].unit_pos = new Vector3(spacing * (i % columns) - FormationWidth / 2, 0, halfDepth - spacing * (i / columns));
            slots[i].unit_dir = direction;
        }

        slots[unitCount].unit_pos = new Vector3(spacing + FormationWidth / 2, 0, halfDepth);
        foreach (var slot in slots)
            slot.dist = GetCenterDistance(slot);
        return slots;
    }

    private static ForcePosData[] CreateSlots(int unitCount) =>
        [.. Enumerable.Range(0, unitCount + 1).Select(static _ => new ForcePosData())];

    private static SLGUnitBase? FindPlacedUnit(int slotIndex, int unitCount) => slotIndex < unitCount
        ? CharaSLGUnitMgr.instance.GetUnit(FirstEditorSoldierId + (ulong)slotIndex, UnitType.Unit)
        : CharaSLGUnitMgr.instance.GetUnit(EditorGeneralId, UnitType.General);

    private void CopyUnitToSlot(ForcePosData slot, SLGUnitBase unit, Vector3 position, int slotIndex)
    {
        slot.unit_pos = position;
        slot.unit_dir = unit.localEulerAngles;
        slot.dist = GetCenterDistance(slot) + GetDeathOrderOffset(slotIndex);
    }

    private static int GetCenterDistance(ForcePosData slot) => (int)(100 * slot.unit_pos.Length());

    private int GetDeathOrderOffset(int slotIndex) =>
        IsListed(lv1_str, slotIndex) ? FirstDeathsOffset : IsListed(lv2_str, slotIndex) ? EarlyDeathsOffset : 0;

    private static bool IsListed(string indexList, int slotIndex) =>
        indexList != "" && indexList.Split(',').Any(number => int.Parse(number, CultureInfo.InvariantCulture) == slotIndex);
}
