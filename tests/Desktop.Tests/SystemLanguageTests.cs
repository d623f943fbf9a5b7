namespace Desktop.Tests;

public class SystemLanguageTests
{
    [Theory]
    [InlineData("zh_CN.UTF-8", "de_DE", "en", "zh_CN")]
    [InlineData("", "de_DE@euro", "en", "de_DE")]
    [InlineData(null, null, "en", "en")]
    [InlineData(null, null, null, "")]
    public void Read_ReturnsFirstVariableThatIsSet(string? all, string? messages, string? lang, string expected) =>
        Assert.Equal(expected, SystemLanguage.Read(name => name switch
        {
            "LC_ALL" => all,
            "LC_MESSAGES" => messages,
            _ => lang,
        }));
}
