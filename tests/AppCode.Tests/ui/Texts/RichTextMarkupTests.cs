namespace AppCode.Tests.ui.Texts;

public sealed class RichTextMarkupTests : TextTest
{
    [Theory]
    [InlineData("", "")]
    [InlineData("a##b", "a#b")]
    [InlineData("a#####b", "a#b")]
    [InlineData("x#ry", "x\ny")]
    [InlineData("##r", "#\n")]
    [InlineData("<b>hi</b>", "hi")]
    [InlineData("1 < 2\n> 1", "1 < 2\n> 1")]
    [InlineData("#cred#nalert#n", "<color=red>alert</color>")]
    [InlineData("#cwarn#nalert#n", "<color=#ff8800>alert</color>")]
    [InlineData("#b#n#c#00ff00#ngo#n#n", "<b><color=#00ff00>go</color></b>")]
    [InlineData("#s30#nbig#n #i#nx#n", "<size=30>big</size> <i>x</i>")]
    [InlineData("#aHello#n", "Hello")]
    [InlineData("#😀Hello#n", "Hello")]
    [InlineData("abc#n", "abc#n")]
    [InlineData("#bopen#n", "#bopen#n")]
    [InlineData("50#abc", "50#abc")]
    [InlineData("50#", "50#")]
    [InlineData("#b#n50##n", "#b#n50##n")]
    [InlineData("#g#n#g012,30#n!", "!")]
    [InlineData("#gabc#n", "abc")]
    [InlineData("#u#nline#n#litem:42#nclick#n", "lineclick")]
    [InlineData("#pnone#n#f99#n", "")]
    public void Codes_AreConvertedToTags(string text, string shown)
    {
        var rich = AddRichText();
        rich.text = text;
        Assert.Equal(shown, rich.text);
    }

    [Fact]
    public void InlineImages_ReserveSpace_BySize()
    {
        var rich = AddRichText();
        var placeholderWidth = MeasurePlaceholder();
        Assert.Equal(PlaceholdersFor(40), CountPlaceholders("#pgold#n"));
        Assert.Equal(PlaceholdersFor(20), CountPlaceholders("#pgold,0#n"));
        Assert.Equal(PlaceholdersFor(22), CountPlaceholders("#pflag,0#n"));
        Assert.Equal(PlaceholdersFor(96), CountPlaceholders("#pgold,-48#n"));
        Assert.Equal(PlaceholdersFor(1000), CountPlaceholders("#pgold,99999999#n"));
        Assert.Equal(PlaceholdersFor(20), CountPlaceholders("#f12#n"));
        Assert.Equal(PlaceholdersFor(30), CountPlaceholders("#g7#n"));
        Assert.Equal(0, CountPlaceholders("#g7,0#n"));
        Assert.Equal(0, CountPlaceholders("#g7,-5#n"));
        Assert.Equal(PlaceholdersFor(1000f * 5 / 6), CountPlaceholders("#g7,99999999#n"));

        rich.fontSize = 60;
        placeholderWidth = MeasurePlaceholder();
        Assert.Equal(PlaceholdersFor(120), CountPlaceholders("#pgold#n"));
        return;

        float MeasurePlaceholder() =>
            rich.GetComponent<Text>()!.Generator.GetPreferredWidth("|", rich.GetComponent<Text>()!.GetLayoutSettings(default));

        int PlaceholdersFor(float width) => (int)MathF.Ceiling(width / placeholderWidth);

        int CountPlaceholders(string text)
        {
            rich.text = text;
            return rich.text.Count('|');
        }
    }

    [Fact]
    public void MissingSpritesAndFactions_AreLogged()
    {
        var rich = AddRichText();
        rich.text = "#plost,30#n#gabc#n";
        Assert.True(HasLogged("RichText load sprite failed, marktype 9 spriteCode lost,30"));
        Assert.True(HasLogged("RichText wrong country code id abc"));
        Assert.Throws<ArgumentNullException>(() => rich.text = null!);
        Assert.Equal("abc", rich.text.Replace("|", ""));
    }

    /// <summary>With quadratic time or deep recursion, each of these strings would take seconds or overflow the stack.</summary>
    [Theory]
    [InlineData("<")]
    [InlineData("#g0")]
    [InlineData("#b#n")]
    [InlineData("#")]
    [InlineData("#n")]
    [InlineData("#cred#nx#n")]
    [InlineData("字")]
    public void LongText_WithInvalidCodes_IsProcessedQuickly(string part)
    {
        var rich = AddRichText();
        rich.text = string.Concat(Enumerable.Repeat(part, 10_000));
        Assert.NotEmpty(rich.text);
        Assert.DoesNotContain(_game.Messages, message => message.Kind == MessageKind.Error);
    }

    [Theory]
    [InlineData("abc", 3)]
    [InlineData("中文", 4)]
    [InlineData("#cFF0000#nab#n", 2)]
    [InlineData("#s30#nab#n", 4)]
    [InlineData("a##b", 2)]
    [InlineData("#lshop#nab#nc", 3)]
    public void SimpleCalcTextLength_CountsVisibleCharacters(string text, int length) =>
        Assert.Equal([length, 1], RichText.SimpleCalcTextLengthArray([text, "x"]));
}
