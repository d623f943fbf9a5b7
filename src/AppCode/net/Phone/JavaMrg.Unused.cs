namespace GameEngine.Utils;

// Scripts and phones still call these members, but they do nothing or return a constant.
public sealed partial class JavaMrg
{
    public int curMaxCharInput { get; set; }

    public GameInput? checkCharInput { get; set; }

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
}
