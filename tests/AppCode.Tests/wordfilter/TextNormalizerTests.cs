using WordFilter;

namespace AppCode.Tests.wordfilter;

public class TextNormalizerTests
{
    [Fact]
    public void ConversionTables_AreComplete()
    {
        Assert.Equal((331, 78, 2978), (NumDict.Dict.Count, NumDict.DoubleDict.Count, T2SDict.Dict.Count));
        Assert.Equal(new[] { '點', '陸' }, NumDict.Dict.Keys.Where(T2SDict.Dict.ContainsKey).Order().Reverse());
        Assert.DoesNotContain(NumDict.DoubleDict.Keys, NumDict.Dict.ContainsKey);
        Assert.Equal("彷沈牴瞭祇薰藉衹覆阪", string.Concat(T2SDict.Dict.Where(row => row.Value[0] == row.Key).Select(row => row.Key)));
    }

    [Theory]
    [InlineData("", "", "")]
    [InlineData("abc 123 ,.!", "abc 123 ,.!", "abc 123 ,.!")]
    [InlineData("AOZo", "a0zo", "AOZo")]
    [InlineData("ＡＯａ＇～", "AOa\"~", "ＡＯａ＇～")]
    [InlineData("⒜Ⓩⓜ⓪º零", "azm000", "⒜Ⓩⓜ⓪º零")]
    [InlineData("—九玖³₉㊈⓽➒➈", "199399999", "—九玖³₉㊈⓽➒➈")]
    [InlineData("⑫㊉㉟㊿⒛", "1210355020", "⑫㊉㉟㊿⒛")]
    [InlineData("⓾⁰", "⓾⁰", "⓾⁰")]
    [InlineData("點陸參参", ".6参3", "点陆参参")]
    [InlineData("薴鏇覆藉瞭", "苧镟覆藉瞭", "苧镟覆藉瞭")]
    [InlineData("漢語髮發齇龜", "汉语发发齄龟", "汉语发发齄龟")]
    [InlineData("😀𠀀", "😀𠀀", "😀𠀀")]
    public void ToNormalString_ConvertsEachCharacterOnce(string text, string both, string chineseOnly)
    {
        Assert.Equal(both, FWFilter.ToNormalString(text, true, true));
        Assert.Equal(chineseOnly, FWFilter.ToNormalString(text, false, true));
        Assert.Equal(text, FWFilter.ToNormalString(text, false, false));
    }
}
