using GameEngine.UpdateSys;
using Plugins.Base;
using Plugins.Common;

namespace AppCode.Tests.boot;

public sealed class VariantTests : IDisposable
{
    public void Dispose() => GameTPHelper.InitTP("themepark='slg' themeparkMap='cn'");

    [Theory]
    [InlineData("x themepark='abc' themeparkMap='xy' y", "themepark/abc/f", "themepark/xy/f")]
    [InlineData("themeparkMap='kr'", "themepark/slg/f", "themepark/kr/f")]
    [InlineData("themepark='' themeparkMap='open", "themepark/slg/f", "f")]
    [InlineData(null, "themepark/slg/f", "f")]
    public void InitTP_SetsResourceFolders(string? text, string path, string mapPath)
    {
        GameTPHelper.InitTP(text);
        Assert.Equal((path, mapPath), (GameTPHelper.GetTPPath("f"), GameTPHelper.GetTPMapPath("f")));
    }

    [Fact]
    public void PromptTexts_AreKept_WhenNewFileIsInvalid()
    {
        using var game = new TestGame();
        var file = Path.Combine(game.Engine.Folders.Package, GameTPHelper.I18NDriverFilePath);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        foreach (var texts in new[] { """{ "Retry": "Again" }""", "[]" })
        {
            File.WriteAllBytes(file, TestBundle.Pack("", ("INContent.json", texts)));
            var loading = BaseCoroutineHelper.Instance.StartCoroutine(GameTPHelper.InitI18NContent());
            game.RunFramesUntil(() => loading.IsDone);
            Assert.Equal("Again", GameTPHelper.I18NGetContent("Retry"));
        }

        GameTPHelper.ClearI18NContent();
    }

    [Theory]
    [InlineData(1, "", 1, "")]
    [InlineData(2, "11715", 1, "东南亚")]
    [InlineData(2, "11720", 5, "东南亚")]
    [InlineData(2, "", 5, "东南亚")]
    [InlineData(3, "", 3, "港澳台")]
    public void RegionVersion_DeterminesNameAndLanguages(int version, string versionCode, int count, string name)
    {
        Driver.VERSION_CODE = versionCode;
        var area = AreaVersionDefine.instance;
        area.version = version;
        Assert.Equal((count, name), (area.GetLanguageArray().Length, area.areaStr));
        (area.version, Driver.VERSION_CODE) = (1, "");
    }

    [Theory]
    [InlineData("Patches/11720/a", true)]
    [InlineData("Patches/11715/a", false)]
    [InlineData("Driver/a", true)]
    public void Patches_AreOnlyInstalledForTheirVersion(string path, bool isExpected)
    {
        Driver.VERSION_CODE = "11720";
        Assert.Equal(isExpected, DriverVersionMgr.Instance.IsNeedToUpdateWithServerEntry(path, new(path, "new", 1, 1)));
        Driver.VERSION_CODE = "";
    }
}
