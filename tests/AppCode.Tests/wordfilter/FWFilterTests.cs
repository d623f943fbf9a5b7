using WordFilter;

namespace AppCode.Tests.wordfilter;

public class FWFilterTests
{
    [Theory]
    [InlineData("ab abcd", "xabcx", "abc")]     // including the start of a longer word
    [InlineData("ab abcd", "xabx", "ab")]
    [InlineData("abcd", "abcx", null)]
    [InlineData("ab", "xa", null)]
    [InlineData("ab", "AB", null)]
    [InlineData("ab", "", null)]
    [InlineData("ab", null, null)]
    [InlineData("", "ab", null)]
    public void IsForbidden_ReturnsFirstMatch(string words, string? text, string? forbidden)
    {
        var filter = new FWFilter();
        filter.SetBlackWords(words.Split(' '));

        Assert.Equal(forbidden, filter.IsForbidden(text, false));
    }

    [Theory]
    [InlineData("a  b", "a  b")]
    [InlineData("a   b", null)]
    [InlineData(" ab ", " ab")]
    [InlineData("   ab", "  ab")]
    [InlineData("a- b", "a- b")]
    [InlineData("a- ", null)]
    [InlineData("axb", null)]
    public void IsForbidden_IgnoresSkipCharacters(string text, string? forbidden)
    {
        var filter = new FWFilter();
        filter.InitSkipWords(true, 2, " -");
        filter.AddBlackWords(["a-b", "- -"]);

        Assert.Equal(forbidden, filter.IsForbidden(text, false));

        filter.UseSkipWords = false;
        Assert.Equal(text == " ab " || text == "   ab" ? "ab" : null, filter.IsForbidden(text, false));
    }

    [Fact]
    public void InitSkipWords_Disabled_StillStripsSkipCharactersFromNewWords()
    {
        var filter = new FWFilter();
        filter.InitSkipWords(true, 2, "-");
        filter.InitSkipWords(false, 2, "x");
        filter.AddBlackWord("a-b");
        filter.AddBlackWord("-");

        Assert.Equal("ab", filter.IsForbidden("ab", false));
        Assert.Equal("-", filter.IsForbidden("a-b", false));
    }

    [Theory]
    [InlineData("ab", "bc cd", "abcd", "cd")]       // bc touches ab, but the rest is searched again
    [InlineData("abc", "ab", "abcd", null)]
    [InlineData("abc", "ab", "abcab", "ab")]
    [InlineData("", "ab", "abc", "ab")]
    public void WhiteWords_ProtectOverlappingMatches(string white, string black, string text, string? forbidden)
    {
        var filter = new FWFilter { UseWhiteWords = true };
        filter.SetBlackWords(black.Split(' '));
        filter.SetWhiteWords([white]);
        Assert.Equal(forbidden, filter.IsForbidden(text, false));

        filter.ClearWhiteWords();
        filter.SetTempWhiteWords([white]);
        Assert.Equal(forbidden, filter.IsForbidden(text, false));
    }

    [Fact]
    public void TempWhiteWords_AreIgnored_WithoutWhiteList()
    {
        var filter = new FWFilter { UseWhiteWords = true };
        filter.SetBlackWords(["ab"]);
        filter.SetTempWhiteWords(["abc"]);
        Assert.Equal("ab", filter.IsForbidden("abc", false));

        filter.SetWhiteWords([]);
        Assert.Null(filter.IsForbidden("abc", false));

        filter.AddWhiteWord("abc");
        filter.ClearWhiteWords();
        Assert.Equal("ab", filter.IsForbidden("abc", false));
        filter.ClearBlackWords();
        Assert.Null(filter.IsForbidden("abc", false));
    }

    [Theory]
    [InlineData("12", "①②", "12")]
    [InlineData("①②", "12", "12")]
    [InlineData("大陸", "我在大陆", "大6")]
    [InlineData("大陸", "大6", "大6")]
    [InlineData("fuck", "Ｆ ⓤ-Ⓒ。Ｋ", null)]        // the full stop becomes a period, which isn't a skip character
    [InlineData("fuck", "ｆ ⓤ-Ⓒ！！Ｋ", null)]      // a full-width K becomes a K, which is not looked up again
    [InlineData("fuck", "xｆ ⓤ-Ⓒ！！ｋx", "f u-c!!k")]
    [InlineData("①", "x①", "①")]
    [InlineData("①", "x1", null)]
    public void IsForbidden_ChecksNormalizedText_WithBothConversions(string word, string text, string? forbidden)
    {
        var filter = new FWFilter { UseConvertNumber = true, UseConvertChinese = true };
        filter.InitSkipWords(true, 3, FWFilter.DEFAULT_SKIP_LIST);
        filter.AddBlackWord(word);

        Assert.Equal(forbidden, filter.IsForbidden(text, false));
    }

    [Fact]
    public void IsForbidden_ChecksOriginalText_WithOneConversion()
    {
        var filter = new FWFilter { UseConvertNumber = true };
        filter.AddBlackWord("①②");

        Assert.Equal("12", filter.IsForbidden("12", false));
        Assert.Null(filter.IsForbidden("①②", false));
    }

    [Fact]
    public void SingleCharacterWord_OverridesWhiteWord_OnlyInNormalizedText()
    {
        var filter = new FWFilter { UseWhiteWords = true };
        filter.SetBlackWords(["x"]);
        filter.SetWhiteWords(["xy"]);
        Assert.Null(filter.IsForbidden("xy", false));

        filter.UseConvertChinese = filter.UseConvertNumber = true;
        Assert.Equal("x", filter.IsForbidden("xy", false));
        Assert.Equal("xy", filter.ReplaceForbidden("xy", '=', null, false));
    }

    [Fact]
    public void Regexes_AreTriedInOrder_AndInvalidOnesSkipped()
    {
        var filter = new FWFilter();
        filter.SetRegices(["b+", null, "(", "a+"]);

        Assert.Equal("bb", filter.IsForbidden("aabb", true));
        Assert.Null(filter.IsForbidden("aabb", false));
        Assert.True(filter.IsRegicesMatched("xa"));

        filter.SetRegices(["c"]);
        filter.AddRegex("[");
        filter.AddRegex("a");
        Assert.Equal("a", filter.IsForbidden("aabb", true));

        filter.ClearRegices();
        Assert.False(filter.IsRegicesMatched("a"));
        Assert.Null(filter.IsForbidden("aabb", true));
    }

    [Theory]
    [InlineData("ad|", "an ad", "an ==")]
    [InlineData("|ad", "an ad", "an ==")]
    [InlineData("bad||ad", "an ad", "an ==")]
    [InlineData("ad||(be|ba)d", "an ad", "an ==")]
    [InlineData("[(|]ad|", "an (ad", "an ===")]
    [InlineData("|", "an ad", "an ad")]
    [InlineData(@"a\|", "an a|", "an ==")]
    [InlineData("a(m||n)d", "an ad", "an ==")]
    public void RegexWithEmptyAlternative_MatchesOnlyItsWords(string pattern, string text, string masked)
    {
        var filter = new FWFilter();
        filter.SetRegices([pattern]);

        Assert.Null(filter.IsForbidden("hello", true));
        Assert.Equal(masked, filter.ReplaceForbidden(text, '=', null, true));
    }

    [Theory]
    [InlineData(@"(\w+\s?)+$", "b")]
    [InlineData(@"(?!x)(\w+\s?)+$", "!")]       // the faster engine doesn't support lookaheads
    public void SlowRegexes_TimeOut_ButStillApplyToOtherText(string pattern, string found)
    {
        using var game = new TestGame();
        var filter = new FWFilter();
        filter.SetRegices([pattern, "!"]);

        for (var i = 0; i < 3; i++)
            Assert.Equal("!", filter.IsForbidden(new string('a', 40) + "!", true));
        Assert.Equal(found, filter.IsForbidden(new string('a', 40) + "! b", true));
        Assert.Equal("ab cd", filter.IsForbidden("ab cd", true));
        Assert.Single(game.Messages, message => message.Text.Contains(pattern));
    }

    [Fact]
    public void RepeatedRegexes_ApplyAgain_AndInvalidOnesAreLogged()
    {
        using var game = new TestGame();
        var filter = new FWFilter();
        filter.SetRegices(["a", "b.", "("]);
        Assert.Contains("'('", Assert.Single(game.Messages).Text);
        Assert.Equal("x{x}", filter.ReplaceForbidden("xba", '=', "{x}", true));

        // The second "a" has priority over the match of "b.", and splits it.
        filter.AddRegex("a");
        Assert.Equal("x{x}{x}", filter.ReplaceForbidden("xba", '=', "{x}", true));
        filter.SetRegices(["a", "b.", "a"]);
        Assert.Equal("x{x}{x}", filter.ReplaceForbidden("xba", '=', "{x}", true));
    }

    [Theory]
    [InlineData("ab", "", "", "xabx", "x==x", "x{x}x", "xx")]
    [InlineData("ab abcd", "", "", "xabcx", "x===x", "x{x}x", "xx")]
    [InlineData("ab cd", "", "", "abcd", "====", "{x}{x}", "")]
    [InlineData("ab", "", "b.", "abc", "===", "{x}{x}", "")]
    [InlineData("ab", "abc", "", "abcd", "abcd", "abcd", "abcd")]
    [InlineData("", "ab", "abc", "abc", "===", "{x}", "")]
    [InlineData("z", "ab", "abc", "abcz", "ab==", "ab{x}{x}", "ab")]
    [InlineData("ab", "", "", "", "", "", "")]
    public void ReplaceForbidden_MasksCharacters_OrWholeMatches(
        string black, string white, string regex, string text, string byCharacter, string byText, string byNothing)
    {
        foreach (var convert in new[] { false, true })
        {
            var filter = new FWFilter { UseWhiteWords = true, UseConvertNumber = convert, UseConvertChinese = convert };
            filter.SetBlackWords(black.Split(' '));
            filter.SetWhiteWords([white]);
            filter.SetRegices([regex == "" ? null : regex]);

            Assert.Equal(byCharacter, filter.ReplaceForbidden(text, '=', null, true));
            Assert.Equal(byText, filter.ReplaceForbidden(text, '=', "{x}", true));
            Assert.Equal(byNothing, filter.ReplaceForbidden(text, '=', "", true));
        }
    }

    [Theory]
    [InlineData("12", "①②", "==", "{x}")]
    [InlineData("", "⑩a", "⑩a", "⑩a")]
    [InlineData("①", "a①①", "a==", "a{x}{x}")]
    [InlineData("0a", "⑩ａb", "==b", "{x}b")]       // only half of the number is forbidden, but the whole character is masked
    [InlineData("法轮", "Ａ⑫ 法-輪 ⑩Ｚ", "Ａ⑫==== ⑩Ｚ", "Ａ⑫{x} ⑩Ｚ")]
    public void ReplaceForbidden_MasksOriginalCharacters_OfDisguisedText(
        string word, string text, string byCharacter, string byText)
    {
        var filter = new FWFilter { UseConvertNumber = true, UseConvertChinese = true };
        filter.InitSkipWords(true, 3, FWFilter.DEFAULT_SKIP_LIST);
        filter.AddBlackWord(word);

        Assert.Equal(byCharacter, filter.ReplaceForbidden(text, '=', null, false));
        Assert.Equal(byText, filter.ReplaceForbidden(text, '=', "{x}", false));
    }

    [Fact]
    public void LongWordList_MatchesEveryWord_AndNothingElse()
    {
        var random = new Random(3);
        var words = Enumerable.Range(0, 20_000)
            .Select(_ => string.Create(random.Next(2, 7), random, static (word, random) =>
            {
                foreach (ref var c in word)
                    c = (char)('\u4E00' + random.Next(3000));
            }))
            .ToHashSet();
        var filter = new FWFilter();
        filter.SetBlackWords(words.Take(10_000));
        filter.AddBlackWords(words.Skip(10_000).Take(5_000));
        foreach (var word in words.Skip(15_000))
            filter.AddBlackWord(word);

        Assert.All(words, word => Assert.Equal(word, filter.IsForbidden(word, false)));
        Assert.All(
            words.Select(word => word[..^1]).Where(start => !words.Any(word => start.StartsWith(word, StringComparison.Ordinal))).Take(2000),
            start => Assert.Null(filter.IsForbidden(start, false)));
    }

    [Fact]
    public void IsForbidden_UsesOldList_WhileNewWordsArePrepared()
    {
        var filter = new FWFilter();
        filter.SetBlackWords(["old"]);
        string? during = null;
        IEnumerable<string> Words()
        {
            yield return "new";
            var check = new Thread(() =>
            {
                filter.SetTempWhiteWords(["white"]);
                during = filter.IsForbidden("new old", false);
            });
            check.Start();
            Assert.True(check.Join(10_000));
        }

        filter.AddBlackWords(Words());

        Assert.Equal("old", during);
        Assert.Equal("new", filter.IsForbidden("new old", false));
    }

    [Fact]
    public void IsForbidden_IsCorrect_WhileListsAreReplaced()
    {
        var filter = new FWFilter { UseWhiteWords = true };
        filter.SetBlackWords(["always"]);
        var isDone = false;
        var editor = new Thread(() =>
        {
            var filler = Enumerable.Range(0, 3000).Select(i => $"filler{i}").ToArray();
            for (var round = 0; round < 30; round++)
            {
                filter.SetBlackWords([.. filler, "always"]);
                filter.AddBlackWords(filler);
                filter.AddBlackWord("single" + round);
                filter.SetWhiteWords(filler);
            }

            Volatile.Write(ref isDone, true);
        });
        editor.Start();
        while (!Volatile.Read(ref isDone))
        {
            Assert.Equal("always", filter.IsForbidden("it is always there", false));
            Assert.Null(filter.IsForbidden("it is never there", false));
            Assert.Equal("it is * there", filter.ReplaceForbidden("it is always there", '=', "*", false));
        }

        editor.Join();
    }
}
