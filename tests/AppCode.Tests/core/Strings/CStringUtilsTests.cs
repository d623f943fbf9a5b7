using GameEngine.Utils;

namespace AppCode.Tests.core.Strings;

public sealed class CStringUtilsTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("a,b,,c", ",", "a|b||c")]
    [InlineData("abXab", "ab", "|X|")]
    [InlineData("", ",", "")]
    public void SplitWithString_KeepsEmptyPieces(string text, string separator, string expected) =>
        Assert.Equal(expected, string.Join('|', CStringUtils.SplitWithString(text, separator)));

    [Theory]
    [InlineData(1, 3, "ell")]
    [InlineData(1, -1, "ello")]
    [InlineData(2, 10, "")]
    [InlineData(-1, 2, "")]
    [InlineData(4, 1, "")]
    public void Sub_IncludesBothEnds(int start, int end, string expected)
    {
        Assert.Equal(expected, CStringUtils.Sub("hello", start, end));
        Assert.Equal(expected.Length == 0, _game.Messages.Any(message => message.Text.Contains("String Sub Err!!!:hello")));
    }

    [Fact]
    public void StringHelpers_CountAndFormat()
    {
        Assert.Equal(4, CStringUtils.LengthForNotCN("中a文b_é1 "));
        Assert.Equal("FF", CStringUtils.ConvertToString(255, 16, true));
        Assert.Equal(new string('f', 16), CStringUtils.ConvertToString(-1, 16, false));
        Assert.Throws<ArgumentException>(() => CStringUtils.ConvertToString(1, 3, false));
        Assert.Equal("b {a}", CStringUtils.StringFormat("{1} {{{0}}}", ["a", "b"]));
    }

    [Fact]
    public void GetGameObjectFullName_ReturnsPathFromRoot()
    {
        var button = new SceneObject("Button");
        button.Transform.SetParent(new SceneObject("Canvas").Transform);
        Assert.Equal("Canvas/Button", CStringUtils.getGameObjectFullName(button));

        button.DestroyNow();
        Assert.Equal("NULL", CStringUtils.getGameObjectFullName(button));
    }

    [Fact]
    public void CalTextLength_SumsCharacterWidths()
    {
        var text = new SceneObject("text").AddComponent<Text>();
        text.Content = "m中";
        text.FontStyle = FontStyle.Bold;
        var once = CStringUtils.CalTextLength(text);
        text.FontStyle = FontStyle.Normal;
        text.Content = "m中m中";

        Assert.True(once > 0);
        Assert.Equal(2 * once, CStringUtils.CalTextLength(text));
    }
}
