/*
 * Measures how long the Lua runtime takes to start, what calls across the border cost, and whether
 * memory grows over many frames. MeasureStart destroys its script manager again, MeasureCalls
 * starts a new one, and MeasureLeaks goes on with the manager's shared instance. Call times are
 * mostly ratios to an empty native function, which AddPlainFunction registers and Repeat calls in
 * a loop like the other statements.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using GameEngine.Utils;
using LuaInterface;
using LuaInterface.Binding;
using LuaInterface.Native;

namespace Bench.LuaCalls;

/// <summary>Startup of the Lua runtime, calls between scripts and the game, and memory leaks.</summary>
internal static unsafe class LuaBenchmarks
{
    private const int CallCount = 1000;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
        MeasureStart();
        MeasureCalls();
        MeasureLeaks(engine);
        LuaScriptMgr.SafeDestroy();
    }

    private static void MeasureStart()
    {
        var start = Stopwatch.GetTimestamp();
        // The clock already runs when Instance is first used, so creating the manager counts too.
        LuaScriptMgr.Instance.Start(null);
        Measure.ReportAtMost("scripts: first start with all types", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms", 200);
        LuaScriptMgr.SafeDestroy();

        // A separate state, created before the clock restarts, so that the second result shows
        // registration alone.
        using var state = new LuaState();
        start = Stopwatch.GetTimestamp();
        LuaBinder.BindNoAsync(state);
        Measure.ReportAtMost("scripts: register all types", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms", 50);
    }

    /// <summary>Compares calls from scripts with a native function that does nothing.</summary>
    private static void MeasureCalls()
    {
        LuaScriptMgr.Instance.Start(null);
        // Has to come before the first Repeat, whose script copies the global PlainNative into a
        // local. Registered later, the function would be nil there.
        AddPlainFunction();
        var plain = Repeat("PlainNative()");
        // One run of the action makes 1,000 calls, so the division gives the time per call,
        // including its share of the loop.
        Measure.ReportAtMost("scripts: plain native call", Measure.Nanoseconds(plain, 100) / CallCount, "ns", 40);
        var set = Repeat("set(object, i, 2, 3)");
        Measure.ReportAtMost("scripts: setter with an object and three numbers", Measure.Ratio(set, plain, 100), "x", 4);
        Measure.ReportAtMost("scripts: getter of a vector", Measure.Ratio(Repeat("last = transform.Position"), plain, 100), "x", 5);
        Measure.ReportAtMost("scripts: method that returns an object", Measure.Ratio(Repeat("last = object.Transform"), plain, 100), "x", 5);

        // BenchCallback is a global that each script from Repeat defines anew, so this line needs
        // at least one Repeat before it.
        var call = LuaScriptMgr.Instance.GetFunction("BenchCallback")!;
        Measure.ReportAtMost("scripts: callback with a number", Measure.Nanoseconds(() => call.Call(3.0), 100_000), "ns", 200);
        Measure.ReportAtMost("scripts: allocated by 1,000 setter calls", Measure.AllocatedBytes(set), "bytes", 0);
    }

    /// <summary>Returns a script that runs a statement <see cref="CallCount"/> times.</summary>
    private static Action Repeat(string statement)
    {
        // Running the script returns the loop as a function, so compiling and setup stay out of
        // the measurement. The statement can use i and the locals, which spares the loop the
        // lookups of globals. BenchObject is created once and reused by later scripts.
        var function = (LuaFunction)LuaScriptMgr.Instance.DoString($$"""
            BenchObject = BenchObject or Platform.SceneObject.New('bench')
            local object, set, PlainNative, last = BenchObject, GameObjectHelper.localPosition, PlainNative
            local transform = object.Transform
            function BenchCallback(value) last = value end
            return function() for i = 1, {{CallCount}} do {{statement}} end end
            """)[0]!;
        return () => function.Call();
    }

    /// <summary>
    /// Checks for memory leaks over an hour of frames, while a script creates and drops objects, closures, callbacks and strings.
    /// </summary>
    private static void MeasureLeaks(Engine engine)
    {
        // 60 frames per second for 60 × 60 seconds, which is 216,000 frames.
        const int framesPerHour = 60 * 60 * 60;
        var manager = new SceneObject("launcher").AddComponent<LuaFramework.LuaManager>();
        manager.InitLua();
        // Each frame takes back what it adds: the object is destroyed, the listener removed, and
        // the thread ends after its wait. Growth that lasts therefore points to a leak. The
        // remainder limits the names to 100, from unit0 to unit99.
        LuaScriptMgr.Instance.DoString("""
            local frame = 0
            Frame.Update:Add(function()
              frame = frame + 1
              local object = Platform.SceneObject.New('unit' .. frame % 100)
              object.Transform.Position = Vector3(frame, 0, 0) + object.Transform.Position
              object:DestroyNow()
              GameEngine.Utils.EventDispatcher.AddEventLuaListener('bench', function() return frame end)
              GameEngine.Utils.EventDispatcher.RemoveEventLuaListener('bench')
              Thread.Start(function() Thread.WaitFrames(2) end)
            end)
            """);

        // Lets caches and pools reach their usual size before the first count, so that their
        // growth isn't taken for a leak.
        RunFrames(engine, 20_000);
        var (lua, managed) = CountMemory();
        RunFrames(engine, framesPerHour);
        var (luaAfter, managedAfter) = CountMemory();
        Measure.ReportAtMost("scripts: growth of Lua memory in an hour", luaAfter - lua, "KB", 200);
        Measure.ReportAtMost("scripts: growth of .NET memory in an hour", managedAfter - managed, "KB", 500);
    }

    private static void RunFrames(Engine engine, int count)
    {
        for (var i = 0; i < count; i++)
        {
            engine.RunFrame();
            EventDispatcher.UpdateLuaEvent();
        }
    }

    private static (double Lua, double Managed) CountMemory()
    {
        // Collects on both sides in turn, since objects in one heap can hold references to the
        // other. Finalizers have to finish before unused handles are released, and the second Lua
        // collection can then free what those handles held.
        LuaScriptMgr.Instance.LuaGC(true);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        LuaScriptMgr.Instance.GetLuaState().ReleaseUnusedHandles();
        LuaScriptMgr.Instance.LuaGC(true);
        // The managed bytes are divided by 1024 to match the KB in the reports.
        return (LuaScriptMgr.Instance.LuaGCCount(), GC.GetTotalMemory(true) / 1024.0);
    }

    private static void AddPlainFunction()
    {
        using var call = LuaCall.Begin(2);
        // Lua's raw set expects the value on top of the stack and the key below it, so the name is
        // pushed first.
        LuaPush.Text(call.L, "PlainNative");
        Lua.PushCClosure(call.L, (delegate* unmanaged[Cdecl]<nint, int>)&DoNothing, 0);
        Lua.RawSet(call.L, Lua.GlobalsIndex);
    }

    /// <summary>
    /// Lets Lua call the method through a plain function pointer, without a delegate. The calling
    /// convention has to match the pointer type in AddPlainFunction. The result 0 tells Lua that no
    /// values are returned.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int DoNothing(nint L) => 0;
}
