namespace GameEngine.SceneNS;

/// <summary>The owners and areas of cells, from the scripts' tables. The constructor throws if a block or cell is listed twice.</summary>
internal sealed class OwnedLand
{
    private readonly Dictionary<int, byte> _blocks = [];
    private readonly Dictionary<int, byte> _cells = [];
    private readonly Dictionary<int, byte> _areas = [];

    /// <param name="owners">A table for each owner, with the blocks ("big_rcs") and cells ("rcs") they own.</param>
    /// <param name="areas">Cells by the number of their area.</param>
    public OwnedLand(ILuaTable[] owners, Dictionary<int, int[]>? areas)
    {
        for (var i = 0; i < owners.Length; i++)
        {
            Add(_blocks, Read(owners[i], "big_rcs"), i + 1);
            Add(_cells, Read(owners[i], "rcs"), i + 1);
        }

        foreach (var (area, cells) in areas ?? [])
            Add(_areas, cells, area);
    }

    /// <summary>Owners are numbered from 1; 0 means that the cell has no owner.</summary>
    public byte GetOwner(int row, int col)
    {
        const int size = GridSceneDefine.obj_update_rc;
        return _blocks.TryGetValue(GridSceneDefine.GetDataIDByRC(row / size, col / size), out var owner)
            ? owner
            : _cells.GetValueOrDefault(GridSceneDefine.GetDataIDByRC(row, col));
    }

    public byte GetArea(int row, int col) => _areas.GetValueOrDefault(GridSceneDefine.GetDataIDByRC(row, col));

    private static int[] Read(ILuaTable owner, string key)
    {
        using var indices = owner[key] as ILuaTable ?? throw new ArgumentException($"An owner has no list \"{key}\".");
        return Array.ConvertAll(indices.ToNumbers(), static index => (int)index);
    }

    private static void Add(Dictionary<int, byte> values, int[] indices, int value)
    {
        foreach (var index in indices)
            values.Add(index, (byte)value);
    }
}
