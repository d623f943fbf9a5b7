using System.Collections;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Common;
using Plugins.UI;

// The view's elements: progress bar, notice, version, tip, background, and the dialog that announces large updates.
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
    private Coroutine? _noticeCoroutine;

    /// <summary>Announces a large update, which the player can only confirm.</summary>
    /// <param name="file_size">Size in bytes.</param>
    public void OpenUpdateMsgBox(float file_size, Action? bind_callback)
    {
        _onUpdateConfirmed = bind_callback;
        if (_updateMsgBox == null)
        {
            // Without the dialog, the player couldn't confirm, so the update starts immediately.
            CloseUpdateMsgBox();
            return;
        }

        _updateMsgBox.SetActive(true);
        if (_updateMsg != null)
            _updateMsg.Content = string.Format(DriverTPHelper.I18NGetContent("UpdateCheckInfo"), file_size / Megabyte);
    }

    /// <summary>Closes the dialog and starts the update. Called by the dialog's button.</summary>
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

    /// <summary>Does nothing: the notice is part of the view.</summary>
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

    /// <summary>Passes random notices to <see cref="SetNotice"/> while notices are visible.</summary>
    /// <param name="delayTime">Seconds between notices.</param>
    public void DelayTimeChangeNotice(string[] noticeList, float delayTime)
    {
        EndDelayTimeChange();
        _noticeCoroutine = CoroutineHelper.Instance.StartCoroutine(CycleNotices(noticeList, delayTime));
    }

    public void EndDelayTimeChange() => Stop(ref _noticeCoroutine);

    public void SetShowBG(bool isShow)
    {
        if (_background != null)
            _background.SetActive(isShow);
    }

    /// <param name="a">Opacity from 0 to 1.</param>
    public void SetBGImgAlpha(float a)
    {
        if (_background != null && _background.GetComponent<Image>() is Image image)
            image.Color = image.Color with { a = a };
    }

    /// <summary>Shows a random tip and returns it. Returns an empty string if there are no tips.</summary>
    public string GetRandomTips()
    {
        var tip = LoadingDataHelper.instance.GetRandomTips();
        if (_tipText != null)
            _tipText.Content = tip;
        return tip;
    }

    private void ShowTip() => GetRandomTips();

    private IEnumerator CycleNotices(string[] notices, float interval)
    {
        while (IsShowNotice() && _isActive && notices.Length > 0)
        {
            SetNotice(notices[Engine.Current.Random.Range(0, notices.Length)]);
            yield return new WaitForSeconds(interval);
        }
    }

    /// <summary>Shows a random background and tip once their lists are loaded.</summary>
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

    private void BindElements()
    {
        _progSlider = FindComponent<Slider>("SldLoading");
        _progInfoText = FindComponent<Text>("SldLoading/Text");
        _noticeText = FindComponent<Text>("NoticePanel/Text");
        _versionText = FindComponent<Text>("TextVersion");
        _tipText = FindComponent<Text>("TipsPanel/tipsTxt");
        _updateMsg = FindComponent<Text>("UpdateMsgBox/Dialog/Content/tipText");
        _updateMsgBox = FindComponent<Transform>("UpdateMsgBox") is Transform box ? box.SceneObject : null;
        if (FindComponent<Button>("UpdateMsgBox/Dialog/Content/Buttons/ensureBtn") is Button button)
            button.OnClick.AddListener(CloseUpdateMsgBox);
    }

    private void UpdateElements()
    {
        if (_progSlider != null)
            _progSlider.SceneObject.SetActive(true);
        ShowProgress(progress, _progressContent);
        SetVersion(_versionContent);
        ShowTip();
    }

    private T? FindComponent<T>(string path) where T : Component =>
        _view != null && _view.Transform.Find(path) is Transform child ? child.GetComponent<T>() : null;
}
