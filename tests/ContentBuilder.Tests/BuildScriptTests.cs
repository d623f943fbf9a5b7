using System.Diagnostics;

namespace ContentBuilder.Tests;

/// <summary>Runs tools/build in a temporary folder, with a fake "dotnet" that only records its calls.</summary>
public sealed class BuildScriptTests : IDisposable
{
    private readonly string _root = Directory.CreateTempSubdirectory("build").FullName;

    public BuildScriptTests()
    {
        Write("tools/build", File.ReadAllText(Repository.Find("tools/build")));
        Write("tools/setup", "#!/bin/sh\n");
        Write("path/dotnet", """
            #!/bin/sh
            basename $1 >> calls
            [ $1 != msbuild ] || install -D /dev/null src/ContentBuilder/bin/Release/net10.0/ContentBuilder.dll
            [ ! -e fail ]
            """);
        Write("src/Artwork/Logo.cs", "");
        Write("game/Logo.draw", "");
        Write("Directory.Build.props", "");
        Write("global.json", "");
    }

    public void Dispose() => Directory.Delete(_root, recursive: true);

    [Theory]
    [InlineData("src/Artwork/Logo.cs", "ContentBuilder.dll", "msbuild", "publish")]
    [InlineData("game/Logo.draw", "ContentBuilder.dll")]
    [InlineData("README.md")]
    public void ChangedFile_IsBuiltAndPackedOnce(string file, params string[] steps)
    {
        Assert.Equal(["ContentBuilder.dll", "msbuild", "publish"], Build());
        Write(file, "changed");
        Assert.Equal(steps, Build());
        Assert.Empty(Build());
    }

    [Fact]
    public void ContentWithError_IsPackedAgain()
    {
        Build();
        Write("game/Logo.draw", "invalid");
        Write("fail", "");
        Assert.Equal(["ContentBuilder.dll"], Build(exitCode: 1));
        Assert.Equal(["ContentBuilder.dll"], Build(exitCode: 1));
    }

    /// <summary>A full disk leaves incomplete files, which MSBuild would keep.</summary>
    [Fact]
    public void FilesOfFailedBuild_AreDeleted()
    {
        Write("fail", "");
        Build(exitCode: 1);
        Write("out/game/Vorhal.dll", "incomplete");
        File.Delete(Path.Combine(_root, "fail"));
        Build();
        Assert.False(File.Exists(Path.Combine(_root, "out/game/Vorhal.dll")));
    }

    /// <summary>Runs the script, and returns the calls of "dotnet".</summary>
    private string[] Build(int exitCode = 0)
    {
        var callLog = Path.Combine(_root, "calls");
        File.WriteAllText(callLog, "");
        var start = new ProcessStartInfo("sh", ["-c", "chmod +x tools/* path/* && tools/build >/dev/null"]) { WorkingDirectory = _root };
        start.Environment["PATH"] = $"{_root}/path:{start.Environment["PATH"]}";
        using var run = Process.Start(start)!;
        run.WaitForExit();
        Assert.Equal(exitCode, run.ExitCode);
        return [.. File.ReadAllLines(callLog).Order(StringComparer.Ordinal)];
    }

    private void Write(string path, string text)
    {
        path = Path.Combine(_root, path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }
}
