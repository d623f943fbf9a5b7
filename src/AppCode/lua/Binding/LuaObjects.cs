using System.Runtime.CompilerServices;
using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>
/// Assigns a slot to each object that scripts hold. A weak Lua table maps the slots to userdata, and a slot is freed once its userdata
/// is collected. Destroyed objects are held weakly. Otherwise, they and the script functions that listen to their events would keep
/// each other alive. Main thread only.
/// </summary>
internal static unsafe class LuaObjects
{
    private const int InitialSlotCount = 256;

    /// <summary>Maximum slots checked per frame.</summary>
    private const int MaxSlotsPerSweep = 512;

    /// <summary>Distinguishes our userdata from that of C modules.</summary>
    private const long UserDataSignature = 0x4C75_6F62_6A65_6374;

    private static readonly Dictionary<object, int> s_slotsByObject = new(ReferenceEqualityComparer.Instance);
    private static readonly Dictionary<Type, int> s_metatableReferences = [];
    private static readonly Stack<int> s_freeSlots = new();
    private static object?[] s_objects = new object?[InitialSlotCount];
    private static int s_slotCount;
    private static int s_nextSlotToSweep;
    private static int s_weakTableReference;

    public static int Count => s_slotCount - s_freeSlots.Count;

    /// <param name="weakTableReference">The registry reference of the weak table that maps slots to userdata.</param>
    public static void Open(int weakTableReference)
    {
        Clear();
        s_weakTableReference = weakTableReference;
    }

    public static void Clear()
    {
        s_slotsByObject.Clear();
        s_metatableReferences.Clear();
        s_freeSlots.Clear();
        Array.Clear(s_objects);
        s_slotCount = 0;
        s_nextSlotToSweep = 0;
    }

    /// <summary>Gets the C# object behind a Lua value; null if there is none.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static object? Find(nint L, int index) =>
        FindSlotValue(L, index) is var value && value is WeakReference<EngineObject> destroyed
            ? destroyed.TryGetTarget(out var target) ? target : null
            : value;

    /// <summary>Whether a Lua value is an object that the game has destroyed.</summary>
    public static bool IsDestroyed(nint L, int index) =>
        FindSlotValue(L, index) is EngineObject { IsDestroyed: true } or WeakReference<EngineObject>;

    /// <summary>
    /// Gets the object behind one of our userdata, without any checks. For a destroyed object, the result may be its weak reference.
    /// </summary>
    public static object Find(void* userData) => s_objects[((UserData*)userData)->Slot]!;

    /// <summary>Pushes the userdata of an object. It stays the same for as long as a script holds it.</summary>
    public static void Push(nint L, object value)
    {
        Lua.RawGetI(L, Lua.RegistryIndex, s_weakTableReference);
        if (s_slotsByObject.TryGetValue(value, out var slot))
        {
            Lua.RawGetI(L, -1, slot);
            if (Lua.Type(L, -1) == LuaValueType.UserData)
            {
                Lua.Remove(L, -2);
                return;
            }

            // The old userdata was collected, but its slot hasn't been freed yet.
            Lua.Pop(L, 1);
        }
        else
        {
            slot = AllocateSlot(L);
            s_objects[slot] = value;
            s_slotsByObject[value] = slot;
        }

        var data = (UserData*)Lua.NewUserData(L, (nuint)sizeof(UserData));
        *data = new UserData { Signature = UserDataSignature, Slot = slot };
        Lua.RawGetI(L, Lua.RegistryIndex, GetOrCreateMetatable(L, value.GetType()));
        Lua.SetMetatable(L, -2);
        Lua.PushValue(L, -1);
        Lua.RawSetI(L, -3, slot);
        Lua.Remove(L, -2);
    }

    /// <summary>Frees some of the slots whose userdata was collected. Called once per frame.</summary>
    public static void SweepSlots(nint L) => SweepSlots(L, MaxSlotsPerSweep);

    private static void SweepSlots(nint L, int slotCount)
    {
        Lua.RawGetI(L, Lua.RegistryIndex, s_weakTableReference);
        for (var i = Math.Min(slotCount, s_slotCount); i > 0; i--)
        {
            if (s_nextSlotToSweep >= s_slotCount)
                s_nextSlotToSweep = 0;
            var slot = s_nextSlotToSweep++;
            if (s_objects[slot] is not { } value)
                continue;

            Lua.RawGetI(L, -1, slot);
            if (Lua.Type(L, -1) == LuaValueType.Nil)
            {
                s_slotsByObject.Remove(value);
                s_objects[slot] = null;
                s_freeSlots.Push(slot);
            }
            else if (value is EngineObject { IsDestroyed: true } destroyed and not IReadableAfterDestroy)
            {
                s_slotsByObject.Remove(value);
                s_objects[slot] = new WeakReference<EngineObject>(destroyed);
            }

            Lua.Pop(L, 1);
        }

        Lua.Pop(L, 1);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static object? FindSlotValue(nint L, int index)
    {
        var data = (UserData*)Lua.ToUserData(L, index);
        return data != null && Lua.GetObjectLength(L, index) == (nuint)sizeof(UserData) && data->Signature == UserDataSignature
            ? s_objects[data->Slot]
            : null;
    }

    private static int AllocateSlot(nint L)
    {
        if (s_freeSlots.Count == 0 && s_slotCount == s_objects.Length)
        {
            SweepSlots(L, s_slotCount);
            if (s_freeSlots.Count < s_slotCount / 4)
                Array.Resize(ref s_objects, s_slotCount * 2);
        }

        return s_freeSlots.TryPop(out var slot) ? slot : s_slotCount++;
    }

    private static int GetOrCreateMetatable(nint L, Type type)
    {
        if (!s_metatableReferences.TryGetValue(type, out var reference))
            s_metatableReferences[type] = reference = LuaState.Current!.CreateMetatable(L, LuaTypes.FindNearestId(type));
        return reference;
    }

    private struct UserData
    {
        public long Signature;
        public int Slot;
    }
}
