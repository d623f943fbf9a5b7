using Plugins.Utils;
using LanguageType = LanguageDefine.LanguageType;

namespace AppCode.Tests.boot;

public sealed class FirstLanguageTests : IDisposable
{
    public void Dispose()
    {
        NativeBridge.AppServices = null;
        using var game = new TestGame();
        LanguageDefine.instance.language = LanguageType.CHN;
    }

    [Theory]
    [InlineData("zh_CN", LanguageType.CHN)]
    [InlineData("zh_TW", LanguageType.CHN)]
    [InlineData("ko", LanguageType.LANG_5)]
    [InlineData("kok_IN", LanguageType.ENG)]
    [InlineData("vi_VN", LanguageType.ENG)]
    [InlineData("", LanguageType.ENG)]
    public void SystemLanguage_IsUsedOnFirstStart_ThenPlayersChoice(string system, LanguageType expected)
    {
        using var game = new TestGame(language: system);
        Directory.CreateDirectory(game.Engine.Folders.Package + "/Driver");
        foreach (var file in new[] { "INContent", "INContent_ENG", "INContent_KOR" })
            File.WriteAllText($"{game.Engine.Folders.Package}/Driver/{file}.assetbundle", "");

        DesktopBootstrapper.Run(game.Engine, checkForUpdates: false);
        Assert.Equal((expected, (int)expected), (LanguageDefine.instance.language, game.Engine.Settings.GetInt(LanguageDefine.prefsKey)));

        game.Engine.Settings.Set(LanguageDefine.prefsKey, (int)LanguageType.VNM);
        DesktopBootstrapper.Run(game.Engine, checkForUpdates: false);
        Assert.Equal(LanguageType.VNM, LanguageDefine.instance.language);
    }
}
