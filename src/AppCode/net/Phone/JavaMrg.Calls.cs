namespace GameEngine.Utils;

public sealed partial class JavaMrg
{
    public void getWifiInfo() => getInstance().jo?.Call("getWifiInfo");

    /// <summary>Whether the system turns the picture with the phone.</summary>
    public bool IsOpenRotationSetting()
    {
        var answer = CallText("GetRotationSetting");
        GameLogger.Warning("系统是否开启了屏幕旋转：{0}，字符串：{1}", answer == "Yes", answer);
        return answer == "Yes";
    }

    public string GetCameraPath() => CallText("getCameraPath");

    /// <summary>Lets the phone's gallery show a new picture.</summary>
    public void RefreshGalleryForFile(string filePath)
    {
        if (!string.IsNullOrEmpty(filePath))
            jo?.Call("RefreshGalleryForFile", filePath);
    }

    /// <summary>Every machine has a clipboard; without a phone it is the window's.</summary>
    public void CopyStrToClipboard(string str)
    {
        if (jo != null)
            jo.Call("CopyTextToPhone", str);
        else
            Engine.Current.Window.Clipboard = str ?? "";
    }

    public void InitWXAPI(string appID) => jo?.Call("InitWXAPI", appID);

    public void ShareByWechatTxt(string text, int type) => jo?.Call("ShareByWechatTxt", text, type);

    public void ShareByWechat(string path) => jo?.Call("ShareByWechat", path);

    public void ShareWebpageByWechat(string url, string title, string desc, string path, int type) =>
        jo?.Call("ShareWebpageByWechat", url, title, desc, path, type);

    public void InitWBAPI(string appID) => jo?.Call("InitWBAPI", appID);

    public void ShareByWeiBo(string path, string txt) => jo?.Call("ShareByWeiBo", path, txt);

    /// <summary>Whether an app to share with is installed.</summary>
    public bool getAppInstall(int type) => jo?.Call("getAppInstall", type) is true;

    public void InitCrashReport(string appID, string appKey, bool isDebug) => jo?.Call("InitCrashReport", appID, appKey, isDebug);

    public void registerPush(string account, string tag) => jo?.Call("registerPush", account, tag);

    public void setPushTag(string tag) => jo?.Call("setPushTag", tag);

    public void deletePushTag(string tag) => jo?.Call("deletePushTag", tag);

    public void unregisterPush() => jo?.Call("unregisterPush");

    public string getDeviceModel() => CallText("getDeviceModel");

    public string getNetworkState() => CallText("getNetworkState");

    public string getMacAddress() => CallText("getMacAddress");

    public bool canUseMicrophone() => jo?.Call("canUseMicrophone") is not false;

    public void SetCrashReportUserInfo(string info) => CrashReportUtils.SetUserInfo(info);

    public void SetCrashReportBaseInfo(string channel, string version, string userTag, long delay) =>
        CrashReportUtils.SetBaseAppInfo(channel, version, userTag, delay);

    /// <summary>Fails, to see whether the failure is reported.</summary>
    public void TestCrashReport() => throw new NullReferenceException("A crash for a test.");

    private string CallText(string method, params object?[] args) => jo?.Call(method, args) as string ?? "";
}
