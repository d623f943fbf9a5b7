using System.Globalization;
using GameEngine.UpdateSys;

// The progress is the weighted sum of the tasks that the player waits for.
public sealed partial class GameLoadingView
{
    private readonly Dictionary<GameLoadingTaskType, (float Weight, float Progress)> _tasks = [];

    /// <summary>If not empty, shown instead of the default text while a scene loads.</summary>
    private string _customContent = "";

    private string _progressContent = "";

    /// <summary>From 0 to 1.</summary>
    public float progress { get; private set; }

    public void SetProgress(float p, GameLoadingTaskType t = GameLoadingTaskType.None)
    {
        var text = t == GameLoadingTaskType.GameScene && _customContent.Length > 0 ? _customContent : TextOf(t);
        ShowProgress(p, string.Create(CultureInfo.InvariantCulture, $"{text} {MathF.Round(p * 100):F0}%"));
        CheckAutoShowHide();
    }

    /// <summary>Changes the text only.</summary>
    public void SetProgress(string value)
    {
        _customContent = "";
        ShowProgress(progress, value);
    }

    public void SetProgress(float p, string value)
    {
        _customContent = "";
        ShowProgress(p, value);
        CheckAutoShowHide();
    }

    /// <summary>Sets the tasks that make up the progress.</summary>
    /// <param name="subProgList">Weights of the tasks, which add up to 1.</param>
    public void SetTaskProgresses(GameLoadingTaskType[]? subTaskTypeList, float[]? subProgList)
    {
        if (subProgList == null || subTaskTypeList is not { Length: > 0 })
            return;

        _tasks.Clear();
        for (var i = 0; i < subTaskTypeList.Length; i++)
            _tasks[subTaskTypeList[i]] = (subProgList[i], 0);
    }

    /// <param name="l">First all tasks, then their weights.</param>
    public void SetTaskProgresses(object[] l)
    {
        var count = l.Length / 2;
        SetTaskProgresses(
            [.. l.Take(count).Select(static task => (GameLoadingTaskType)Convert.ToInt32(task))],
            [.. l.Skip(count).Take(count).Select(static weight => Convert.ToSingle(weight))]);
    }

    /// <summary>Sets the tasks that the launcher performs until the scripts run.</summary>
    internal void ExpectGameStart() => SetTaskProgresses(
        [GameLoadingTaskType.ResDepFile, GameLoadingTaskType.ShaderList, GameLoadingTaskType.GameCritRes, GameLoadingTaskType.GameInit],
        [0.1f, 0.1f, 0.6f, 0.2f]);

    /// <summary>Updates a task's progress, from 0 to 1. Ignores tasks that aren't part of the total.</summary>
    public void SetTaskProg(GameLoadingTaskType taskType, float progress)
    {
        if (!_tasks.TryGetValue(taskType, out var task))
            return;

        _tasks[taskType] = task with { Progress = progress };
        var total = 0f;
        foreach (var (weight, part) in _tasks.Values)
            total += weight * part;
        SetProgress(total, taskType);
    }

    private static string TextOf(GameLoadingTaskType task) => task switch
    {
        GameLoadingTaskType.GameUpdate => GameTPHelper.I18NGetContent("UpdateGame"),
        >= GameLoadingTaskType.ResDepFile and <= GameLoadingTaskType.GameInit => GameTPHelper.I18NGetContent("InitGame"),
        GameLoadingTaskType.Login => GameTPHelper.I18NGetContent("Login"),
        GameLoadingTaskType.ConnectToServer => GameTPHelper.I18NGetContent("Connecting"),
        GameLoadingTaskType.ResPreloadForCreateRole or GameLoadingTaskType.GameScenePreload =>
            GameTPHelper.I18NGetContent("PrepareRes"),
        GameLoadingTaskType.GameScene => GameTPHelper.I18NGetContent("EnterScene"),
        GameLoadingTaskType.ChangeRoles => GameTPHelper.I18NGetContent("ChangeRole"),
        GameLoadingTaskType.DLCUpdate => GameTPHelper.I18NGetContent("UpdateExtraRes"),
        _ => "",
    };

    private void ShowProgress(float p, string text)
    {
        (progress, _progressContent) = (p, text);
        if (_progSlider != null)
            _progSlider.Value = p;
        if (_progInfoText != null)
            _progInfoText.Content = text;
    }
}
