using System.Collections;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Common;
using Plugins.UI;

// The parts of the view, found by their paths in it.
public sealed partial class GameLoadingView
{
    private const float Megabyte = 1 << 20;

    private Slider? _progSlider;
    private Text? _progInfoText;
    private Text? _noticeText;
    private Text? _versionText;
    private Text? _tipText;
    private SceneObject? _updateMsgBox;
    private Text? _updateMsg;
    private string _versionContent = "";
    private Action? _onUpdateConfirmed;
    private FrameTask? _changingNotice;

    /// <summary>Asks the player before a large update, which he can only confirm.</summary>
    /// <param name="file_size">Bytes.</param>
    public void OpenUpdateMsgBox(float file_size, Action? bind_callback)
    {
        _onUpdateConfirmed = bind_callback;
        if (_updateMsgBox == null)
        {
            // Nobody could ever confirm.
            CloseUpdateMsgBox();
            return;
        }

        _updateMsgBox.SetActive(true);
        if (_updateMsg != null)
            _updateMsg.Content = string.Format(DriverTPHelper.I18NGetContent("UpdateCheckInfo"), file_size / Megabyte);
    }

    /// <summary>Called by the box's button.</summary>
    [LuaVisible(false)]
    public void CloseUpdateMsgBox()
    {
        if (_updateMsgBox != null)
            _updateMsgBox.SetActive(false);

        var callback = _onUpdateConfirmed;
        _onUpdateConfirmed = null;
        callback?.Invoke();
    }

    public void SetVersion(string content)
    {
        _versionContent = content;
        if (_versionText != null)
            _versionText.Content = content;
    }

    /// <summary>Does nothing; the view has its notice written on it.</summary>
    public void SetNotice(string content)
    {
    }

    /// <summary>Shows or hides the notice and the version.</summary>
    public void SetShowNoticeState(bool isShow)
    {
        if (_noticeText != null)
            _noticeText.Enabled = isShow;
        if (_versionText != null)
            _versionText.Enabled = isShow;
    }

    public bool IsShowNotice() => _noticeText != null && _noticeText.Enabled;

    /// <summary>Changes the notice every so many seconds, as long as it is shown.</summary>
    public void DelayTimeChangeNotice(string[] noticeList, float delayTime)
    {
        EndDelayTimeChange();
        _changingNotice = CoroutineHelper.Instance.StartCoroutine(ChangeNotice(noticeList, delayTime));
    }

    public void EndDelayTimeChange() => Stop(ref _changingNotice);

    public void SetShowBG(bool isShow)
    {
        if (_background != null)
            _background.SetActive(isShow);
    }

    /// <param name="a">0 to 1.</param>
    public void SetBGImgAlpha(float a)
    {
        if (_background != null && _background.GetComponent<Image>() is Image image)
            image.Color = image.Color with { a = a };
    }

    /// <summary>Shows another tip and returns it; empty without tips.</summary>
    public string GetRandomTips()
    {
        var tip = LoadingDataHelper.instance.GetRandomTips();
        if (_tipText != null)
            _tipText.Content = tip;
        return tip;
    }

    private void ShowTip() => GetRandomTips();

    private IEnumerator ChangeNotice(string[] notices, float seconds)
    {
        while (IsShowNotice() && _isActive && notices.Length > 0)
        {
            SetNotice(notices[Engine.Current.Random.Range(0, notices.Length)]);
            yield return new WaitSeconds(seconds);
        }
    }

    /// <summary>The pictures and tips are known: chooses of them.</summary>
    private void OnViewStateChanged()
    {
        ShowTip();
        if (LoadingDataHelper.instance.RandomBgPath(out var isVariant) is not { } path)
            return;

        if (GameTPHelper.themeParkName.Contains("lfp", StringComparison.Ordinal))
            path = "RawRes/" + path;
        else if (isVariant && GameTPHelper.themeParkName != "slg")
            path = GameTPHelper.GetTPPath(path);
        CommonBG.Instance.Reload(LanguageDefine.instance.getLanguageResPath(path) ?? path);
    }

    private void FindParts()
    {
        _progSlider = Find<Slider>("SldLoading");
        _progInfoText = Find<Text>("SldLoading/Text");
        _noticeText = Find<Text>("NoticePanel/Text");
        _versionText = Find<Text>("TextVersion");
        _tipText = Find<Text>("TipsPanel/tipsTxt");
        _updateMsg = Find<Text>("UpdateMsgBox/Dialog/Content/tipText");
        _updateMsgBox = Find<Transform>("UpdateMsgBox") is Transform box ? box.SceneObject : null;
        if (Find<Button>("UpdateMsgBox/Dialog/Content/Buttons/ensureBtn") is Button button)
            button.OnClick.AddListener(CloseUpdateMsgBox);
    }

    private void ShowState()
    {
        if (_progSlider != null)
            _progSlider.SceneObject.SetActive(true);
        ShowProgress(progress, _progressContent);
        SetVersion(_versionContent);
        ShowTip();
    }

    private T? Find<T>(string path) where T : Component =>
        _view != null && _view.Transform.Find(path) is Transform child ? child.GetComponent<T>() : null;
}
