namespace GameEngine.Utils;

public sealed partial class JavaMrg
{
    public void getWifiInfo() => getInstance()._phone?.Call("getWifiInfo");

    /// <summary>Whether auto-rotation is enabled in the system settings.</summary>
    public bool IsOpenRotationSetting()
    {
        var answer = CallText("GetRotationSetting");
        GameLogger.Warning("系统是否开启了屏幕旋转：{0}，字符串：{1}", answer == "Yes", answer);
        return answer == "Yes";
    }

    public string GetCameraPath() => CallText("getCameraPath");

    /// <summary>Makes a new picture appear in the phone's gallery.</summary>
    public void RefreshGalleryForFile(string filePath)
    {
        if (!string.IsNullOrEmpty(filePath))
            _phone?.Call("RefreshGalleryForFile", filePath);
    }

    /// <summary>Copies a string to the phone's clipboard or, on other devices, to the window's clipboard.</summary>
    public void CopyStrToClipboard(string str)
    {
        if (_phone != null)
            _phone.Call("CopyTextToPhone", str);
        else
            Engine.Current.Window.Clipboard = str ?? "";
    }

    public void InitWXAPI(string appID) => _phone?.Call("InitWXAPI", appID);

    public void ShareByWechatTxt(string text, int type) => _phone?.Call("ShareByWechatTxt", text, type);

    public void ShareByWechat(string path) => _phone?.Call("ShareByWechat", path);

    public void ShareWebpageByWechat(string url, string title, string desc, string path, int type) =>
        _phone?.Call("ShareWebpageByWechat", url, title, desc, path, type);

    public void InitWBAPI(string appID) => _phone?.Call("InitWBAPI", appID);

    public void ShareByWeiBo(string path, string txt) => _phone?.Call("ShareByWeiBo", path, txt);

    /// <summary>Whether the app that a type of sharing needs is installed.</summary>
    public bool getAppInstall(int type) => _phone?.Call("getAppInstall", type) is true;

    public void InitCrashReport(string appID, string appKey, bool isDebug) => _phone?.Call("InitCrashReport", appID, appKey, isDebug);

    public void registerPush(string account, string tag) => _phone?.Call("registerPush", account, tag);

    public void setPushTag(string tag) => _phone?.Call("setPushTag", tag);

    public void deletePushTag(string tag) => _phone?.Call("deletePushTag", tag);

    public void unregisterPush() => _phone?.Call("unregisterPush");

    public string getDeviceModel() => CallText("getDeviceModel");

    public string getNetworkState() => CallText("getNetworkState");

    public string getMacAddress() => CallText("getMacAddress");

    public bool canUseMicrophone() => _phone?.Call("canUseMicrophone") is not false;

    public void SetCrashReportUserInfo(string info) => CrashReportUtils.SetUserInfo(info);

    public void SetCrashReportBaseInfo(string channel, string version, string userTag, long delay) =>
        CrashReportUtils.SetBaseAppInfo(channel, version, userTag, delay);

    /// <summary>Throws an exception, to test crash reporting.</summary>
    public void TestCrashReport() => throw new NullReferenceException("A crash for a test.");

    private string CallText(string method, params object?[] args) => _phone?.Call(method, args) as string ?? "";
}
