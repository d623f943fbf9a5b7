using System.Collections;
using System.Text.Json;
using Plugins.Base;
using Plugins.Utils;

namespace Plugins.Common;

/// <summary>The strings of dialogs and loading screens, by key.</summary>
internal sealed class PromptTexts
{
    public const string FilePath = "Driver/INContent.assetbundle";

    private Dictionary<string, string>? _textsByKey;

    /// <param name="path">The path of the Chinese strings. The other languages are in the same folder.</param>
    public static string GetPath(LanguageDefine.LanguageType language, string path) => language == LanguageDefine.LanguageType.CHN
        ? path
        : path.Replace("INContent", "INContent_" + LanguageDefine.GetLanguageStr(language));

    /// <summary>Returns the key itself if it has no text. Returns an empty string if the key is null.</summary>
    public string Get(string? key) => key == null ? "" : _textsByKey?.GetValueOrDefault(key) ?? key;

    public void Clear() => _textsByKey = null;

    /// <summary>Loads the strings in the player's language. If that fails, the current strings are kept.</summary>
    public IEnumerator Load(string path)
    {
        BaseLogger.Info("从Resource or StreamingAssets(游戏包+持久化)目录中读取 INContent json文件");
        return SimpleLoader.Load(
            GetPath(LanguageDefine.instance.language, path),
            (content, _) => ParseTexts(content),
            static (_, _, _) => BaseLogger.Error("INContent文件加载失败，i18nContent将使用初始化的空值"),
            null,
            isFindInPersistentDataPath: true);
    }

    private void ParseTexts(object content)
    {
        if (SimpleLoader.GetText(content) is not { } json)
        {
            BaseLogger.Error("INContent文件数据获取错误 ({0})， i18nContent将使用初始化的空值", content.GetType());
            return;
        }

        using var document = JsonDocument.Parse(json);
        var texts = new Dictionary<string, string>();
        foreach (var text in document.RootElement.EnumerateObject())
            texts[text.Name] = text.Value.ToString();
        _textsByKey = texts;
        BaseLogger.Info("INContent文件获取成功，i18nContent初始化完毕");
    }
}
