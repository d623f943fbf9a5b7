using WordFilter;

namespace AppCode.Tests.wordfilter;

public class WordListCipherTests
{
    [Theory]
    [InlineData("hWF5i+4Xv7uA6bh+oBDfYhb4Gc+Hp0je/xxZrOSJHCc=", "a secret", "one\r\n\r\n  two　\n法轮")]
    [InlineData("wJt5SfBLoADwxewWPTKiBQ==", "a secret", "one")]             // UTF-16 with a byte order mark
    [InlineData("Q+SpB35dwl6XVxBkUTqcyA==", "a secret", null)]              // invalid UTF-8
    [InlineData("hWF5i+4Xv7uA6bh+oBDfYhb4Gc+Hp0je/xxZrOSJHCc=", "another", null)]
    [InlineData("hWF5i+4Xv7uA6bh+oBDfYhb4Gc+Hp0je/xxZrOSJHCc=", "", null)]
    [InlineData("hWF5i+4Xv7uA6bh+oBDfYg==", "a secret", null)]              // truncated
    [InlineData("hWF5i+4X", "a secret", null)]
    [InlineData("", "a secret", null)]
    public void Decrypt_ReturnsText_OrNull(string data, string secret, string? text) =>
        Assert.Equal(text, WordListCipher.Decrypt(Convert.FromBase64String(data), secret));
}
