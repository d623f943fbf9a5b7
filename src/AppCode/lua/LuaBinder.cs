using System.Collections;
using GameEngine.Utils;
using LuaInterface.Binding;

/// <summary>Registers the client's types in the Lua state, always in the same order.</summary>
internal static partial class LuaBinder
{
    private static FrameTask? s_bindTask;
    private static Action? s_onBound;

    /// <summary>Registers all types. With a callback, this happens in a coroutine, which then invokes the callback.</summary>
    public static void Bind(LuaState L, Action? bindcallback)
    {
        if (bindcallback == null)
        {
            BindNoAsync(L);
            return;
        }

        CoroutineMgr.instance.StopCoroutines(s_bindTask);
        s_onBound = bindcallback;
        s_bindTask = CoroutineMgr.instance.StartCorountine(BindAsync(L));
    }

    public static void BindNoAsync(LuaState L)
    {
        var start = Engine.Current.Clock.RealSeconds;
        AddTypes(L);
        GameConsole.Log($"Register lua type cost time: {Engine.Current.Clock.RealSeconds - start}");
    }

    public static IEnumerator BindAsync(LuaState L)
    {
        var start = Engine.Current.Clock.RealSeconds;
        BindNoAsync(L);
        if (s_onBound != null)
        {
            GameConsole.Log($"Register lua callback call time: {Engine.Current.Clock.RealSeconds - start}");
            s_onBound();
        }

        yield return true;
    }

    /// <summary>Adds the types in the fixed order, then all others, and the preload types last.</summary>
    private static void AddTypes(LuaState L)
    {
        var isAdded = new bool[LuaTypes.All.Count];
        foreach (var (module, names) in s_order)
        {
            if (names == All)
            {
                AddAll(module);
                continue;
            }

            foreach (var name in names.Split(' '))
                AddNamed(module.Length == 0 ? name : $"{module}.{name}");
        }

        for (var id = 0; id < isAdded.Length; id++)
        {
            if (!LuaTypes.All[id].IsPreload)
                Add(id);
        }

        for (var id = 0; id < isAdded.Length; id++)
            Add(id);

        void AddAll(string module)
        {
            for (var id = 0; id < isAdded.Length; id++)
            {
                if (LuaTypes.All[id] is { IsPreload: false } type && type.Module == module)
                    Add(id);
            }
        }

        void AddNamed(string fullName)
        {
            var id = LuaTypes.Find(fullName);
            if (id < 0)
                throw new InvalidOperationException($"Scripts look for {fullName}, but no visible type has this name.");
            Add(id);
        }

        void Add(int id)
        {
            if (isAdded[id])
                return;

            isAdded[id] = true;
            L.AddType(id);
        }
    }
}
