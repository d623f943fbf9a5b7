namespace GameEngine.SceneNS;

/// <summary>The owners and areas of cells, from the scripts' tables. The constructor throws if a block or cell is listed twice.</summary>
internal sealed class LandOwnership
{
    private readonly Dictionary<int, byte> _blockOwners = [];
    private readonly Dictionary<int, byte> _cellOwners = [];
    private readonly Dictionary<int, byte> _cellAreas = [];

    /// <param name="ownerTables">A table for each owner, with the blocks ("big_rcs") and cells ("rcs") they own.</param>
    /// <param name="cellsByArea">Cells by the number of their area.</param>
    public LandOwnership(ILuaTable[] ownerTables, Dictionary<int, int[]>? cellsByArea)
    {
        for (var i = 0; i < ownerTables.Length; i++)
        {
            Add(_blockOwners, ReadIndices(ownerTables[i], "big_rcs"), i + 1);
            Add(_cellOwners, ReadIndices(ownerTables[i], "rcs"), i + 1);
        }

        foreach (var (area, cells) in cellsByArea ?? [])
            Add(_cellAreas, cells, area);
    }

    /// <summary>Owners are numbered from 1; 0 means that the cell has no owner.</summary>
    public byte GetOwner(int row, int col)
    {
        const int size = GridSceneDefine.obj_update_rc;
        return _blockOwners.TryGetValue(GridSceneDefine.GetDataIDByRC(row / size, col / size), out var owner)
            ? owner
            : _cellOwners.GetValueOrDefault(GridSceneDefine.GetDataIDByRC(row, col));
    }

    public byte GetArea(int row, int col) => _cellAreas.GetValueOrDefault(GridSceneDefine.GetDataIDByRC(row, col));

    private static int[] ReadIndices(ILuaTable ownerTable, string key)
    {
        using var indices = ownerTable[key] as ILuaTable ?? throw new ArgumentException($"An owner has no list \"{key}\".");
        return Array.ConvertAll(indices.ToNumbers(), static index => (int)index);
    }

    private static void Add(Dictionary<int, byte> values, int[] indices, int value)
    {
        foreach (var index in indices)
            values.Add(index, (byte)value);
    }
}
