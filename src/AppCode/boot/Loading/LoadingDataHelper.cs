using System.Text.Json;
using GameEngine;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Base;
using Plugins.Utils;

/// <summary>Loads the backgrounds and tips from which the loading screen chooses.</summary>
public sealed class LoadingDataHelper
{
    private const int BackgroundEntryType = 1;
    private const int VariantBackgroundEntryType = 2;
    private const int TipEntryType = 3;

    private static readonly Dictionary<string, string> s_pathsByName = new()
    {
        ["Loading"] = "Data/Loading/Loading.assetbundle",
    };

    private static readonly SessionSingleton<LoadingDataHelper> s_instance = new(static () => new LoadingDataHelper());

    private readonly List<(string Path, bool IsVariant)> _backgrounds = [];
    private readonly List<string> _tips = [];

    public static LoadingDataHelper instance => s_instance.Value;

    /// <summary>Loads the backgrounds and tips. The only valid file name is "Loading".</summary>
    public void LoadJsonData(string filename)
    {
        if (!s_pathsByName.TryGetValue(filename, out var path))
        {
            GameLogger.Warning("filePathMap中不存在key: {0}", filename);
            return;
        }

        if (GameTPHelper.themeParkName != "slg")
            path = GameTPHelper.GetTPPath(path);
        BaseCoroutineHelper.Instance.StartCoroutine(
            SimpleLoader.Load(path, (content, _) => ReadEntries(content), null, null, isFindInPersistentDataPath: true));
    }

    /// <summary>Returns null if there are no backgrounds.</summary>
    /// <param name="is_tp">Whether the path is relative to the variant's folder.</param>
    public string? RandomBgPath(out bool is_tp)
    {
        (var path, is_tp) = PickRandom(_backgrounds);
        return path;
    }

    /// <summary>Returns an empty string if there are no tips. A tip is either plain text or a localization key.</summary>
    public string GetRandomTips() => GameTPHelper.I18NGetContent(PickRandom(_tips));

    private static T? PickRandom<T>(List<T> list) => list.Count == 0 ? default : list[Engine.Current.Random.Range(0, list.Count)];

    private void ReadEntries(object content)
    {
        if (SimpleLoader.GetText(content) is not { } json)
        {
            GameLogger.Error("Loading.Json文件数据获取错误 ({0})", content.GetType());
            return;
        }

        var extension = GameTPHelper.themeParkName.Contains("lfp", StringComparison.Ordinal) ? ".jpg" : ".assetbundle";
        using var document = JsonDocument.Parse(json);
        foreach (var member in document.RootElement.EnumerateObject())
        {
            var text = member.Value.GetProperty("content").GetString()!;
            var type = member.Value.GetProperty("type").GetInt32();
            if (type is BackgroundEntryType or VariantBackgroundEntryType)
                _backgrounds.Add((text + extension, type == VariantBackgroundEntryType));
            else if (type == TipEntryType)
                _tips.Add(text);
        }

        EventDispatcher.TriggerEvent(GameLoadingEvent.LoadingViewConfigComplete);
    }
}
