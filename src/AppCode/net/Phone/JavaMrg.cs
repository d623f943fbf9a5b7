using System.Collections;
using Plugins.Utils;

namespace GameEngine.Utils;

/// <summary>Gives scripts access to the features of a phone. On other devices, the methods do nothing or return a default.</summary>
[LuaVisible]
public sealed partial class JavaMrg : Component
{
    private static JavaMrg? s_instance;

    /// <summary>Null before the first frame and on devices that aren't phones.</summary>
    private INativeBridge? _phoneServices;

    /// <summary>Unused; kept for the scripts.</summary>
    public int curMaxCharInput { get; set; }

    /// <summary>Unused; kept for the scripts.</summary>
    public GameInput? checkCharInput { get; set; }

    private static string VoiceFolder => Engine.Current.Folders.TemporaryCache + "/amr/";

    /// <summary>Adds a new instance to the scene object "MonoObject" and deletes the voice messages of the last session.</summary>
    public static void Init()
    {
        s_instance = SceneObject.Find("MonoObject")!.AddComponent<JavaMrg>();
        FileUtils.DeleteDir(VoiceFolder, false);
    }

    public static JavaMrg getInstance()
    {
        if (s_instance == null)
            Init();
        return s_instance!;
    }

    /// <summary>Logs the window size now and again 0.1 seconds later, when the phone has finished resizing the window.</summary>
    public void UpdateBGSize(string msg = "")
    {
        GameLogger.Warning("收到来自Java的消息，调用UpdateBGSize()");
        LogScreenSize(1);
        StartCoroutine(LogScreenSizeLater());
    }

    /// <summary>Calls a native method without converting the arguments.</summary>
    public void Call(string methodName, params object?[] args) => _phoneServices?.Call(methodName, args);

    /// <summary>Calls a native method and returns its string.</summary>
    /// <param name="typeList">Comma-separated types that the arguments are converted to: "bool", "int", "float" or "string".</param>
    public string callJavaFunction(string funcName, string typeList, object?[]? args) =>
        _phoneServices != null && TryConvertArguments(typeList, args, "callJavaFunction typeList Error", out var converted)
            ? CallForString(funcName, converted)
            : "";

    /// <summary>Like <see cref="callJavaFunction"/>, but ignores the method's result.</summary>
    public void callJavaFunctionVoid(string funcName, string typeList, object?[]? args)
    {
        if (_phoneServices != null && TryConvertArguments(typeList, args, "callJavaFunctionVoid typeList Error", out var converted))
            _phoneServices.Call(funcName, converted);
    }

    public void getWifiInfo() => getInstance()._phoneServices?.Call("getWifiInfo");

    /// <summary>Whether auto-rotation is enabled in the system settings.</summary>
    public bool IsOpenRotationSetting()
    {
        var answer = CallForString("GetRotationSetting");
        GameLogger.Warning("系统是否开启了屏幕旋转：{0}，字符串：{1}", answer == "Yes", answer);
        return answer == "Yes";
    }

    public string GetCameraPath() => CallForString("getCameraPath");

    /// <summary>Makes a new picture appear in the phone's gallery.</summary>
    public void RefreshGalleryForFile(string filePath)
    {
        if (!string.IsNullOrEmpty(filePath))
            _phoneServices?.Call("RefreshGalleryForFile", filePath);
    }

    /// <summary>Copies a string to the phone's clipboard or, on other devices, to the window's clipboard.</summary>
    public void CopyStrToClipboard(string str)
    {
        if (_phoneServices != null)
            _phoneServices.Call("CopyTextToPhone", str);
        else
            Engine.Current.Window.Clipboard = str ?? "";
    }

    public void InitWXAPI(string appID) => _phoneServices?.Call("InitWXAPI", appID);

    public void ShareByWechatTxt(string text, int type) => _phoneServices?.Call("ShareByWechatTxt", text, type);

    public void ShareByWechat(string path) => _phoneServices?.Call("ShareByWechat", path);

    public void ShareWebpageByWechat(string url, string title, string desc, string path, int type) =>
        _phoneServices?.Call("ShareWebpageByWechat", url, title, desc, path, type);

    public void InitWBAPI(string appID) => _phoneServices?.Call("InitWBAPI", appID);

    public void ShareByWeiBo(string path, string txt) => _phoneServices?.Call("ShareByWeiBo", path, txt);

    /// <summary>Whether the app for a type of sharing is installed.</summary>
    public bool getAppInstall(int type) => _phoneServices?.Call("getAppInstall", type) is true;

    public void InitCrashReport(string appID, string appKey, bool isDebug) =>
        _phoneServices?.Call("InitCrashReport", appID, appKey, isDebug);

    public void registerPush(string account, string tag) => _phoneServices?.Call("registerPush", account, tag);

    public void setPushTag(string tag) => _phoneServices?.Call("setPushTag", tag);

    public void deletePushTag(string tag) => _phoneServices?.Call("deletePushTag", tag);

    public void unregisterPush() => _phoneServices?.Call("unregisterPush");

    public string getDeviceModel() => CallForString("getDeviceModel");

    public string getNetworkState() => CallForString("getNetworkState");

    public string getMacAddress() => CallForString("getMacAddress");

    public bool canUseMicrophone() => _phoneServices?.Call("canUseMicrophone") is not false;

    public void SetCrashReportUserInfo(string info) => CrashReportUtils.SetUserInfo(info);

    public void SetCrashReportBaseInfo(string channel, string version, string userTag, long delay) =>
        CrashReportUtils.SetBaseAppInfo(channel, version, userTag, delay);

    public void TestCrashReport() => throw new NullReferenceException("Test crash.");

    // The following methods do nothing or return a constant, but scripts and phones still call them.
    public string getApkVerison() => "1.0.1";

    public string getUpdateVersion() => "0";

    public string getSdkMode() => "1";

    public bool isUseSdk() => false;

    public bool isUpdateTest() => false;

    public bool IsGMSymbols() => false;

    public string getUrlListInfo() => "{}";

    public string getServerUrlListInfo() => "{}";

    public void saveUrlList(string key, string value, bool isWrite)
    {
    }

    public void CaptureScreenshotByWidget(SceneObject gameObject, string path)
    {
    }

    public void talkVolume(string msg)
    {
    }

    public void batteryChange(string value)
    {
    }

    public void networkChange(string value)
    {
    }

    public void setWifiInfo(string value)
    {
    }

    public void showJavaLog(string msg)
    {
    }

    public void showHalfKB(List<string> args)
    {
    }

    public void showHalfKBEx(string content, int maxlength, int posx, int posy, int size, int width, int height, int single)
    {
    }

    public void UpdateHalfKB(string value)
    {
    }

    public void RotateSetChangeCallBack(string value)
    {
    }

    public void CloseHalfKB(string value)
    {
    }

    public void OnInputClick(string xy)
    {
    }

    public void CanelInput(string value)
    {
    }

    protected override void OnStart() => _phoneServices = NativeBridge.PhoneServices;

    private static IEnumerator LogScreenSizeLater()
    {
        yield return new WaitForSeconds(0.1f);
        LogScreenSize(2);
    }

    private static void LogScreenSize(int step)
    {
        var window = Engine.Current.Window;
        GameLogger.Warning("UpdateBGSize {0}: {1} x {2}", step, window.Width, window.Height);
    }

    private static bool TryConvertArguments(string typeList, object?[]? args, string errorMessage, out object?[] converted)
    {
        converted = [];
        if (args is not { Length: > 0 })
            return true;

        var types = typeList.Split(',');
        if (types.Length != args.Length)
        {
            GameLogger.Error(errorMessage);
            return false;
        }

        converted = types.Zip(args, ConvertArgument).ToArray();
        return true;
    }

    private static object? ConvertArgument(string type, object? value) => type switch
    {
        "bool" => System.Convert.ToBoolean(value),
        "int" => System.Convert.ToInt32(value),
        "float" => value,
        "string" => value?.ToString(),
        _ => null,
    };

    private string CallForString(string method, params object?[] args) => _phoneServices?.Call(method, args) as string ?? "";
}
