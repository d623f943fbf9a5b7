using GameEngine.CharaSLG;

namespace GameEngine.GameData;

/// <summary>How armies of one kind look and stand: their models, and a place for each figure in each formation.</summary>
[LuaVisible]
public sealed partial class SLGForceData : IStoredRecord
{
    public const int FORM_COUNT = 11;

    /// <summary>The numbers of an army's figures are its own × 100 and more: further ones would be the next army's.</summary>
    private const int MostFigures = 100;
    private const int DefaultModel = 10001;
    private const int MostGroups = 6;

    public int id;
    public string desc = "";

    /// <summary>The places that are left last, and those just before: numbers with commas between them.</summary>
    public string lv1_str = "";
    public string lv2_str = "";
    public int show_model;
    public int show_general_model;
    public int model_type_count;
    public int[] model_id_arr = [];

    /// <summary>For each type of model, its figures in each formation.</summary>
    public int[][] unit_type_count = [];

    /// <summary>The figures in each formation.</summary>
    public int[] unit_count = [];
    public int[] max_group = [];

    /// <summary>The formations' elements in the editors' file.</summary>
    public string[] NODE_NAME =
    [
        "NormalForm", "SergeForm", "AttackForm", "ConstructForm", "RetreatForm", "FarmForm", "TrainForm", "Door1Form",
        "Door2Form", "Door3Form", "Door4Form",
    ];

    /// <summary>The places of each formation; the last one is the general's.</summary>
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
        copy.forms = [.. forms.Select(static places => (ForcePosData[])[.. places.Select(static place => place.Clone())])];
        return copy;
    }

    /// <summary>Fills a new template: one figure in each formation.</summary>
    internal void InitDefault(int newId)
    {
        id = newId;
        desc = "测试数据";
        show_model = show_general_model = DefaultModel;
        model_type_count = 1;
        model_id_arr = [DefaultModel];
        unit_count = Ones();
        max_group = Ones();
        unit_type_count = [Ones()];
        forms = [.. Enumerable.Range(0, FORM_COUNT).Select(static _ => LayOut(1, Vector3.UnitZ))];
    }

    /// <summary>Why no army can stand so; none when it can.</summary>
    internal string? FindFault(FORM_TYPE form_type)
    {
        var form = (int)form_type;
        if (form < 0 || form >= forms.Count || form >= unit_count.Length || form >= max_group.Length)
            return $"部队数据{id}没有阵形{form}";

        var (count, places) = (unit_count[form], forms[form]);
        var groups = Math.Max(count, 1);
        var isSound = count is >= 0 and <= MostFigures && places.Length > count && max_group[form] >= 0 && max_group[form] <= groups
            && !places.AsSpan(0, Math.Min(count, places.Length)).ContainsGroupOutside(groups);
        return isSound ? null : $"部队数据{id}的阵形{form}有误";
    }

    private static int[] Ones()
    {
        var ones = new int[FORM_COUNT];
        Array.Fill(ones, 1);
        return ones;
    }
}
