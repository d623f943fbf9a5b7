using System.Collections;

namespace LuaInterface;

/// <summary>What scripts can do with an object whose type they don't know.</summary>
[LuaVisible]
internal static class Any
{
    public static int get_Count(IEnumerable items) => items.Cast<object?>().Count();

    /// <summary>The items of anything that can be walked, as a table.</summary>
    public static LuaItems ToTable(IEnumerable items) => new(items);
}
