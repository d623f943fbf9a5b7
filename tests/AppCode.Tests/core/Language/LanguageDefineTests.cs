using LanguageType = LanguageDefine.LanguageType;

namespace AppCode.Tests.core.Language;

public sealed class LanguageDefineTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose()
    {
        LanguageDefine.instance.SetLanguageFunc(null);
        LanguageDefine.instance.language = LanguageType.CHN;
        _game.Dispose();
    }

    [Theory]
    [InlineData(0, LanguageType.CHN)]
    [InlineData(10, LanguageType.CHN)]
    [InlineData(3, LanguageType.CHN)]
    [InlineData(2, LanguageType.ENG)]
    public void GetCurrentLanguage_ReturnsStoredLanguage_IfAllowed(int stored, LanguageType expected)
    {
        _game.Engine.Settings.Set("GAME_LANGUAGE", stored);

        Assert.Equal(expected, LanguageDefine.GetCurrentLanguage([LanguageType.ENG, LanguageType.VNM]));
        Assert.Equal(LanguageType.CHN, LanguageDefine.GetCurrentLanguage(null));
    }

    [Theory]
    [InlineData("TWN ENG", LanguageType.ENG)]
    [InlineData("xKORx", LanguageType.LANG_5)]
    [InlineData("kor", LanguageType.CHN)]
    [InlineData("LANG_9", LanguageType.CHN)]
    public void GetLanguageTypeByStr_FindsTheFirstKnownCode(string text, LanguageType expected) =>
        Assert.Equal(expected, LanguageDefine.GetLanguageTypeByStr(text));

    [Fact]
    public void LanguageCodesAndPaths_MatchLanguage()
    {
        Assert.Equal("IDN", LanguageDefine.GetLanguageStr(LanguageType.LANG_8));
        Assert.Equal("LANG_9", LanguageDefine.GetLanguageStr(LanguageType.LANG_9));
        Assert.Equal("12", LanguageDefine.GetLanguageStr((LanguageType)12));
        Assert.Equal("", LanguageDefine.GetLocationStr(LanguageType.CHN));
        Assert.Equal("Resources\\location_ENG", LanguageDefine.GetResLocationPath(LanguageType.ENG));
        Assert.Equal(
            [LanguageType.CHN, LanguageType.CHN, LanguageType.LANG_5, LanguageType.CHN],
            new[] { -1, 0, 4, 9 }.Select(LanguageDefine.ParseByInt));
    }

    [Fact]
    public void GetLanguageResPath_ReturnsLocalizedCopy_IfAvailable()
    {
        const string Path = "Data/Story/StoryXMLData.assetbundle";
        var language = LanguageDefine.instance;
        language.language = LanguageType.LANG_5;
        Assert.Equal(5, _game.Engine.Settings.GetInt("GAME_LANGUAGE"));
        Assert.Null(language.getLanguageResPath(Path));

        language.SetLanguageFunc(path => path == "data/story/storyxmldata.assetbundle");
        Assert.Equal("location_KOR/Data/Story/StoryXMLData_location_KOR.assetbundle", language.getLanguageResPath(Path));
        Assert.Null(language.getLanguageResPath("other"));
    }
}
