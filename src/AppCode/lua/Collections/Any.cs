using System.Collections;

namespace LuaInterface;

/// <summary>Members that scripts can use on objects whose type isn't registered.</summary>
[LuaVisible]
internal static class Any
{
    public static int get_Count(IEnumerable items) => items.Cast<object?>().Count();

    public static LuaSequence ToTable(IEnumerable items) => new(items);
}
