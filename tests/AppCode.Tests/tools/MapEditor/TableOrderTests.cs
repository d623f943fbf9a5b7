namespace AppCode.Tests.tools.MapEditor;

/// <summary>Map files have the order of .NET's hash tables. Servers and the diffs of designers rely on that order.</summary>
public class TableOrderTests
{
    [Fact]
    public void Dictionary_ReusesFreedSlots_LastFreedFirst()
    {
        var table = new Dictionary<int, int>();
        var set = new HashSet<int>();
        Add(9, 3, 7, 1, 5);
        Remove(3, 1);
        Add(20, 21, 22);
        Check(9, 21, 7, 20, 5, 22);
        table[21] = 1;
        Check(9, 21, 7, 20, 5, 22);

        Remove(9, 7);
        table.Clear();
        set.Clear();
        Add(8, 2);
        Check(8, 2);

        void Add(params int[] keys) => Array.ForEach(keys, key =>
        {
            table.Add(key, 0);
            set.Add(key);
        });

        void Remove(params int[] keys) => Array.ForEach(keys, key =>
        {
            table.Remove(key);
            set.Remove(key);
        });

        void Check(params int[] keys)
        {
            Assert.Equal(keys, table.Keys);
            Assert.Equal(keys, set.AsEnumerable());
        }
    }
}
