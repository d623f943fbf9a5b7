using GameEngine.Utils;
using Plugins.Utils;

namespace AppCode.Tests.core.Files;

public sealed class FilesTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void TextFiles_CanBeCreatedReplacedAndCopied()
    {
        var path = PathOf("a/b/text.txt");
        Assert.True(FileUtils.CreateTxtFile(path, "long old text"));
        Assert.True(FileHelper.CreateTxtFile(path, "été"));

        Assert.Equal("été"u8.ToArray(), FileUtils.ReadBinFromFile(path));
        Assert.Equal("été", FileUtils.ReadTxtFromFile(path));
        Assert.Equal(5, FileUtils.GetFileSize(path));
        Assert.True(FileUtils.CopyFile(path, PathOf("c/copy")));
        Assert.Equal("été", FileHelper.ReadTxtFile(PathOf("c/copy")));
        Assert.Equal([path], Directory.GetFiles(PathOf("a/b")));
    }

    [Fact]
    public void CreateBinFile_IsAtomic_WithManyThreads()
    {
        Parallel.For(0, 200, i => Assert.True(FileUtils.CreateBinFile(PathOf("a"), Enumerable.Repeat((byte)i, 10_000 + i).ToArray())));

        var written = FileUtils.ReadBinFromFile(PathOf("a"))!;
        Assert.Equal(10_000 + written[0], written.Length);
        Assert.Single(written.Distinct());
        Assert.Single(Directory.GetFiles(PathOf("")));
    }

    [Fact]
    public void FailedWrite_KeepsOldFile()
    {
        FileUtils.CreateBinFile(PathOf("file"), [1]);

        Assert.False(FileUtils.CreateBinFile(PathOf("file"), null));
        Directory.CreateDirectory(PathOf($"file.{Environment.CurrentManagedThreadId}.new"));
        Assert.False(FileUtils.CreateBinFile(PathOf("file"), [2]));

        Assert.Equal([1], FileUtils.ReadBinFromFile(PathOf("file")));
        Assert.Contains($"CreateBinFile Failed, file: {PathOf("file")}(", _game.Messages[0].Text);

        Assert.False(FileUtils.CreateBinFile(PathOf("folder/file"), null));
        Assert.False(FileUtils.IsDirExists(PathOf("folder")));
    }

    [Fact]
    public void MissingFiles_ReturnFailure_InsteadOfThrowing()
    {
        Assert.Null(FileUtils.GenFileMD5(PathOf("none")));
        Assert.Equal(0, FileUtils.GetFileSize(PathOf("none")));
        Assert.True(FileUtils.DeleteFile(PathOf("none")));
        Assert.Empty(_game.Messages);

        Assert.Null(FileUtils.ReadTxtFromFile(PathOf("none")));
        Assert.False(FileUtils.CopyFile(PathOf("none"), PathOf("other")));
        Assert.False(FileUtils.IsFileExists(PathOf("other")));
        Assert.StartsWith($"ReadTxtFromFile Failed, file: {PathOf("none")}(", Logged(0));
        Assert.True(FileUtils.DeleteDir(PathOf("none"), true));
        Assert.Equal($"DeleteDir not exist dir, dir： {PathOf("none")}", Logged(2));
    }

    [Fact]
    public void ClearDirAndDeleteDir_WorkRecursively()
    {
        foreach (var name in new[] { "dir/a", "dir/sub/b" })
            FileUtils.CreateTxtFile(PathOf(name), "");

        Assert.True(FileUtils.ClearDir(PathOf("dir/sub")));
        Assert.Empty(Directory.GetFileSystemEntries(PathOf("dir/sub")));
        Assert.True(FileHelper.ClearDir(PathOf("dir")));
        Assert.Empty(Directory.GetFileSystemEntries(PathOf("dir")));
        Assert.True(FileHelper.DeleteDir(PathOf("dir"), true));
        Assert.False(FileHelper.IsDirExists(PathOf("dir")));
    }

    [Fact]
    public void Md5_IsLowercase_AndComparedIgnoringCase()
    {
        const string Abc = "900150983cd24fb0d6963f7d28e17f72";
        FileUtils.CreateTxtFile(PathOf("abc"), "abc");

        Assert.Equal(Abc, MD5Hash.Get("abc"));
        Assert.Equal(Abc, FileUtils.GenFileMD5(PathOf("abc")));
        Assert.True(MD5Hash.Verify("abc", Abc.ToUpperInvariant()));
        Assert.False(MD5Hash.Verify("abd", Abc));
    }

    [Fact]
    public void FileWriterAndReader_RoundTripValues()
    {
        var writer = new FileWriter(PathOf("record"));
        writer.WriteInt(1);
        writer.WriteString(new string('é', 100));
        writer.WriteBuffer(new([7, 0, 9, 4], 3));
        writer.Close();

        var bytes = File.ReadAllBytes(PathOf("record"));
        Assert.Equal([1, 0, 0, 0, 0xC8, 0x01], bytes[..6]);
        Assert.Equal([3, 0, 0, 0, 7, 0, 9], bytes[^7..]);

        var reader = new FileReader(new TextAsset(bytes));
        Assert.Equal(1, reader.ReadInt());
        Assert.Equal(200, System.Text.Encoding.UTF8.GetByteCount(reader.ReadString()));
        Assert.Equal([7, 0, 9], reader.ReadBuffer().Span.ToArray());
        Assert.Throws<EndOfStreamException>(() => reader.ReadInt());
        reader.Close();
        Assert.Throws<EndOfStreamException>(() => new FileReader(new TextAsset([255, 255, 255, 127])).ReadBuffer());
    }

    [Fact]
    public async Task NamedMutex_IsExclusive()
    {
        Assert.Equal("Local\\YQ==", MutexHandle.EncodeMutexKey("a", false, false));
        Assert.Equal("Global\\RklMRVxh", MutexHandle.EncodeMutexKey("a", true, true));

        var name = Guid.NewGuid().ToString();
        var mutex = MutexHandle.MuteWaitOne(name, false);
        var entered = false;
        var other = Task.Run(() => MutexHandle.MutexLock(MutexHandle.EncodeMutexKey(name, false, false), () => entered = true));
        Assert.False(entered);
        MutexHandle.MuteRelease(mutex);

        Assert.True(await other.WaitAsync(TimeSpan.FromSeconds(5)) && entered);
        Assert.Throws<InvalidOperationException>(() => MutexHandle.MutexLockFile("f", () => throw new InvalidOperationException(), false));
        Assert.True(MutexHandle.MutexLockFile("f", null, false));
    }

    private string PathOf(string name) => Path.Combine(FileUtils.root, name);

    /// <summary>The text of a logged message, without its prefix and stack trace.</summary>
    private string Logged(int index) => _game.Messages[index].Text.Split("]: ")[1].Split("(): ")[^1].Split('\n')[0];
}
