using GameEngine.CharaSLG;

namespace GameEngine.GameData;

/// <summary>A template for armies. It defines their models, and a slot for each unit in each formation.</summary>
[LuaVisible]
public sealed partial class SLGForceData : IStoredRecord
{
    public const int FORM_COUNT = 11;

    /// <summary>Maximum number of units. Their IDs are the army's ID × 100 plus an index, so more would use the next army's IDs.</summary>
    internal const int MaxUnits = 100;

    private const int DefaultModelId = 10001;
    private const int MaxGroups = 6;

    public int id;
    public string desc = "";

    /// <summary>Comma-separated indices of the slots whose units die first.</summary>
    public string lv1_str = "";

    /// <summary>Comma-separated indices of the slots whose units die next.</summary>
    public string lv2_str = "";

    public int show_model;
    public int show_general_model;
    public int model_type_count;
    public int[] model_id_arr = [];

    /// <summary>For each model, the number of units in each formation.</summary>
    public int[][] unit_type_count = [];

    /// <summary>The number of units in each formation.</summary>
    public int[] unit_count = [];

    /// <summary>The number of groups in each formation.</summary>
    public int[] max_group = [];

    /// <summary>The names of the formations' elements in the army editor's XML file.</summary>
    public string[] NODE_NAME =
    [
        "NormalForm", "SergeForm", "AttackForm", "ConstructForm", "RetreatForm", "FarmForm", "TrainForm", "Door1Form",
        "Door2Form", "Door3Form", "Door4Form",
    ];

    /// <summary>The slots of each formation. The general's slot is last.</summary>
    public List<ForcePosData[]> forms = [];

    int IStoredRecord.Id
    {
        get => id;
        set => id = value;
    }

    public SLGForceData Clone()
    {
        var copy = (SLGForceData)MemberwiseClone();
        copy.model_id_arr = [.. model_id_arr];
        copy.unit_count = [.. unit_count];
        copy.max_group = [.. max_group];
        copy.unit_type_count = [.. unit_type_count.Select(static row => (int[])[.. row])];
        copy.forms = [.. forms.Select(static slots => (ForcePosData[])[.. slots.Select(static slot => slot.Clone())])];
        return copy;
    }

    /// <summary>Initializes a new template with one unit in each formation.</summary>
    internal void InitDefault(int newId)
    {
        id = newId;
        desc = "测试数据";
        show_model = show_general_model = DefaultModelId;
        model_type_count = 1;
        model_id_arr = [DefaultModelId];
        unit_count = CreateOnes();
        max_group = CreateOnes();
        unit_type_count = [CreateOnes()];
        forms = [.. Enumerable.Range(0, FORM_COUNT).Select(static _ => CreateGridSlots(1, Vector3.UnitZ))];
    }

    /// <summary>Returns why a formation is invalid, or null if it is valid.</summary>
    internal string? FindFormationError(FORM_TYPE formationType)
    {
        var form = (int)formationType;
        if (form < 0 || form >= forms.Count || form >= unit_count.Length || form >= max_group.Length)
            return $"部队数据{id}没有阵形{form}";

        var (count, slots) = (unit_count[form], forms[form]);
        var groups = Math.Max(count, 1);
        var isValid = count is >= 0 and <= MaxUnits && slots.Length > count && max_group[form] >= 0 && max_group[form] <= groups
            && !HasGroupOutOfRange(slots.AsSpan(0, Math.Min(count, slots.Length)), groups);
        return isValid ? null : $"部队数据{id}的阵形{form}有误";
    }

    private static bool HasGroupOutOfRange(ReadOnlySpan<ForcePosData> slots, int groupCount)
    {
        foreach (var slot in slots)
        {
            if (slot.group < 0 || slot.group >= groupCount)
                return true;
        }

        return false;
    }

    private static int[] CreateOnes()
    {
        var ones = new int[FORM_COUNT];
        Array.Fill(ones, 1);
        return ones;
    }
}
