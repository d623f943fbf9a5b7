using System.Runtime.CompilerServices;
using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>
/// The objects that scripts hold. Each has one place here and one userdata, which a weak table of the scripts keeps
/// findable; a place whose userdata has vanished from that table is free again. An object that the game has destroyed is
/// not kept alive: its listeners are scripts' functions, which as a rule hold the object. Main thread only.
/// </summary>
internal static unsafe class LuaObjects
{
    private const int StartSize = 256;

    /// <summary>At most this many places are looked at in a frame.</summary>
    private const int SweepSize = 512;

    /// <summary>Tells our userdata from those of the C modules.</summary>
    private const long Mark = 0x4C75_6F62_6A65_6374;

    private static readonly Dictionary<object, int> s_places = new(ReferenceEqualityComparer.Instance);
    private static readonly Dictionary<Type, int> s_behaviours = [];
    private static readonly Stack<int> s_free = new();
    private static object?[] s_objects = new object?[StartSize];
    private static int s_end;
    private static int s_sweepPlace;
    private static int s_weakTable;

    public static int Count => s_end - s_free.Count;

    /// <param name="weakTable">The reference of the scripts' weak table.</param>
    public static void Open(int weakTable)
    {
        Clear();
        s_weakTable = weakTable;
    }

    public static void Clear()
    {
        s_places.Clear();
        s_behaviours.Clear();
        s_free.Clear();
        Array.Clear(s_objects);
        s_end = 0;
        s_sweepPlace = 0;
    }

    /// <summary>The object that a value of the scripts stands for; none for any other value.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static object? Find(nint L, int index) =>
        Look(L, index) is var value && value is WeakReference<EngineObject> destroyed
            ? destroyed.TryGetTarget(out var target) ? target : null
            : value;

    /// <summary>Whether a value stands for an object that the game has destroyed.</summary>
    public static bool IsDestroyed(nint L, int index) =>
        Look(L, index) is EngineObject { IsDestroyed: true } or WeakReference<EngineObject>;

    /// <summary>The object of a userdata that is known to be ours; for a destroyed one perhaps a stand-in of another type.</summary>
    public static object Find(void* userData) => s_objects[((UserData*)userData)->Place]!;

    /// <summary>Hands an object to the scripts: the same userdata as long as they hold it.</summary>
    public static void Push(nint L, object value)
    {
        Lua.GetItem(L, Lua.Registry, s_weakTable);
        if (s_places.TryGetValue(value, out var place))
        {
            Lua.GetItem(L, -1, place);
            if (Lua.KindOf(L, -1) == Kind.UserData)
            {
                Lua.Remove(L, -2);
                return;
            }

            // The scripts have let go of the earlier userdata, and the place was not swept yet.
            Lua.Pop(L, 1);
        }
        else
        {
            place = TakePlace(L);
            s_objects[place] = value;
            s_places[value] = place;
        }

        var data = (UserData*)Lua.NewUserData(L, (nuint)sizeof(UserData));
        *data = new UserData { Mark = Mark, Place = place };
        Lua.GetItem(L, Lua.Registry, FindBehaviour(L, value.GetType()));
        Lua.SetMetatable(L, -2);
        Lua.PushCopy(L, -1);
        Lua.SetItem(L, -3, place);
        Lua.Remove(L, -2);
    }

    /// <summary>Frees some of the places that no script holds any more; called once a frame.</summary>
    public static void Sweep(nint L) => Sweep(L, SweepSize);

    private static void Sweep(nint L, int count)
    {
        Lua.GetItem(L, Lua.Registry, s_weakTable);
        for (var i = Math.Min(count, s_end); i > 0; i--)
        {
            if (s_sweepPlace >= s_end)
                s_sweepPlace = 0;
            var place = s_sweepPlace++;
            if (s_objects[place] is not { } value)
                continue;

            Lua.GetItem(L, -1, place);
            if (Lua.KindOf(L, -1) == Kind.Nil)
            {
                s_places.Remove(value);
                s_objects[place] = null;
                s_free.Push(place);
            }
            else if (value is EngineObject { IsDestroyed: true } destroyed and not IReadableWhenGone)
            {
                s_places.Remove(value);
                s_objects[place] = new WeakReference<EngineObject>(destroyed);
            }

            Lua.Pop(L, 1);
        }

        Lua.Pop(L, 1);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static object? Look(nint L, int index)
    {
        var data = (UserData*)Lua.ToUserData(L, index);
        return data != null && Lua.SizeOf(L, index) == (nuint)sizeof(UserData) && data->Mark == Mark
            ? s_objects[data->Place]
            : null;
    }

    private static int TakePlace(nint L)
    {
        if (s_free.Count == 0 && s_end == s_objects.Length)
        {
            Sweep(L, s_end);
            if (s_free.Count < s_end / 4)
                Array.Resize(ref s_objects, s_end * 2);
        }

        return s_free.TryPop(out var place) ? place : s_end++;
    }

    private static int FindBehaviour(nint L, Type type)
    {
        if (!s_behaviours.TryGetValue(type, out var reference))
            s_behaviours[type] = reference = LuaState.Current!.MakeBehaviour(L, LuaTypes.Describe(type));
        return reference;
    }

    private struct UserData
    {
        public long Mark;
        public int Place;
    }
}
