using System.Diagnostics;
using System.Globalization;
using System.Text.Json;
using GameEngine.Utils;

namespace Test;

// The methods that test drivers can call.
public sealed partial class QaManager
{
    private const int JpegQuality = 80;

    private static Vector2 ScreenSize => new(Engine.Current.Window.Width, Engine.Current.Window.Height);

    private void AddMethods()
    {
        _rpc.addRpcMethod("Add", static values => ToInt(values[0]) + ToInt(values[1]));
        _rpc.addRpcMethod("Screenshot", _ => Screenshot());
        _rpc.addRpcMethod("GetScreenSize", static _ => new[] { ScreenSize.X, ScreenSize.Y });
        _rpc.addRpcMethod("Dump", Dump);
        _rpc.addRpcMethod("GetDebugProfilingData", _ => _timings.Select(static entry => (entry.Key, (object?)entry.Value)));
        _rpc.addRpcMethod("SetText", static values => SetText(ToInt(values[0]), (string)values[1]!));
        _rpc.addRpcMethod("GetSDKVersion", static _ => VersionCode);
        _rpc.addRpcMethod("WorldTo3DPos", static values => WorldTo3DPos(new Vector3(ToFloat(values[0]), ToFloat(values[1]), ToFloat(values[2]))));
        _rpc.addRpcMethod("SlgGM", static values =>
        {
            EventDispatcher.TriggerLuaEvent("SlgGM", values[0] as string);
            return true;
        });
        _rpc.addRpcMethod("CallLua", static values => CallLua((string)values[0]!));
        _rpc.addRpcMethod("ListenProto", static values =>
        {
            LuaScriptMgr.Instance.DoString($"QaTestData[{Quote((string)values[0]!)}]=true");
            return RPCParser.Ignore;
        });
        _rpc.addRpcMethod("IsUIBare", static values => UIOperateMgr.GetInstance().MFind((string)values[0]!) is Transform found
            && UIOperateMgr.GetInstance().IsUIBare(found.SceneObject, ToFloat(values[1]), ToFloat(values[2]), 0));
        _rpc.addRpcMethod("InvokeBtn", InvokeBtn);
        _rpc.addRpcMethod("isVrSupported", static _ => false);
        _rpc.addRpcMethod("Snapshot", static values =>
        {
            if (s_takeSnapshot == null)
                return false;

            using var list = JsonDocument.Parse((string)values[1]!);
            s_takeSnapshot($"{values[0]}", (List<object?>)JsonValues.Read(list.RootElement)!);
            return false;
        });
    }

    private static int ToInt(object? value) => Convert.ToInt32(value, CultureInfo.InvariantCulture);

    private static float ToFloat(object? value) => Convert.ToSingle(value, CultureInfo.InvariantCulture);

    /// <summary>Converts any string to a Lua string literal.</summary>
    private static string Quote(string text) =>
        "\"" + string.Concat(System.Text.Encoding.UTF8.GetBytes(text).Select(static value => $"\\{value:D3}")) + "\"";

    private static object? CallLua(string code) => LuaScriptMgr.Instance.DoString(
        $"local isOk, result = pcall(loadstring([[{code}]])) if isOk then     return LuaToJson(result)  else     printLogErr(result)     return false end")
        .FirstOrDefault();

    private static float[] WorldTo3DPos(Vector3 position)
    {
        var found = SceneObject.Find("3DCamera");
        if (found == null || found.GetComponent<Camera>() is not Camera camera)
            return [0, 0];

        var point = camera.WorldToViewportPoint(position);
        return [point.X, 1 - point.Y];
    }

    private static bool SetText(int instanceId, string text)
    {
        List<InputField> fields = [];
        if (UIOperateMgr.GetInstance().UIRoot is Transform root)
            root.SceneObject.GetAllInChildren(fields);
        if (fields.Find(field => field.SceneObject.InstanceId == instanceId) is not InputField found)
            return false;

        found.SetTextQuietly(text);
        found.OnEndEdit.Invoke(text);
        found.OnValueChanged.Invoke(text);
        return true;
    }

    private static object InvokeBtn(List<object?> values)
    {
        try
        {
            var isCheckBare = Convert.ToBoolean(values[1], CultureInfo.InvariantCulture);
            return UIOperateMgr.GetInstance().MFind((string)values[0]!) is Transform found
                && UIOperateMgr.GetInstance().ClickObj(found.SceneObject, isCheckBare, ToFloat(values[2]), ToFloat(values[3]));
        }
        catch (Exception failure)
        {
            GameLogger.Error(failure);
            return false;
        }
    }

    private object Dump(List<object?> values)
    {
        var start = Stopwatch.GetTimestamp();
        var tree = ScreenTree.Dump(values.Count == 0 || (bool)values[0]!);
        _timings["dump"] = MillisecondsSince(start);
        return tree;
    }

    internal string[] Screenshot()
    {
        var start = Stopwatch.GetTimestamp();
        var (width, height) = ((int)ScreenSize.X, (int)ScreenSize.Y);
        var texture = new Texture2D(width, height);
        texture.ReadPixels(new Rect(0, 0, width, height));
        var content = Convert.ToBase64String(texture.EncodeJpeg(JpegQuality));
        texture.Destroy();
        _timings["screenshot"] = MillisecondsSince(start);
        return [content, "jpg"];
    }
}
