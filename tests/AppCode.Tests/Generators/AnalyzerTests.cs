using System.Diagnostics.CodeAnalysis;
using AppCode.Generators.Analyzers;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace AppCode.Tests.Generators;

/// <summary>Runs the analyzers on code in a project with the folders "low" and "high".</summary>
public class AnalyzerTests
{
    private const string Project = "/C#/project";

    [Theory]
    [InlineData("low", "class A { High High; }", "FOLDER001")]      // even if the member has the same name as the type
    [InlineData("high", "class A { Low Low; }")]
    [InlineData("", "class A { High High; }")]
    [InlineData("other", "class A;", "FOLDER002")]
    [InlineData("low", "namespace Strange;", "NAMESPACE001")]
    [InlineData("low", "namespace Game.Rules;")]
    [InlineData("low", "class A { object Now = System.DateTime.Now; }", "BANNED001")]
    [InlineData("low", "class A { object Chance = new System.Random(); }", "BANNED002")]
    [InlineData("low", "class A { bool Is = System.IO.File.Exists(null); }", "BANNED003")]
    [InlineData("high", "class A { bool Is = System.IO.File.Exists(null); }")]
    [InlineData("low", "class A { object Name(Platform.EngineObject item) => item?.ToString(); }", "NULL001")]
    [InlineData("low", "class A { bool Is(Platform.EngineObject item) => item is null; }", "NULL001")]
    public async Task Analyzers_ReportExpectedDiagnostics(string folder, string text, params string[] expected)
    {
        var compilation = CSharpCompilation.Create(
            "Sample",
            [Parse("low/Low.cs", "class Low;"), Parse("high/High.cs", "class High;"), Parse(folder + "/A.cs", text)],
            [MetadataReference.CreateFromFile(typeof(object).Assembly.Location), MetadataReference.CreateFromFile(typeof(EngineObject).Assembly.Location)],
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, sourceReferenceResolver: new SourceFileResolver([], Project)));
        var found = await compilation.WithAnalyzers(
            [new FolderOrderAnalyzer(), new NamespaceAnalyzer(), new BannedCallsAnalyzer(), new EngineObjectNullCheckAnalyzer()],
            new AnalyzerOptions([], new Options())).GetAnalyzerDiagnosticsAsync();
        Assert.Equal(expected, found.Select(static diagnostic => diagnostic.Id));
    }

    private static SyntaxTree Parse(string path, string text) => CSharpSyntaxTree.ParseText(text, path: $"{Project}/{path}");

    private sealed class Options : AnalyzerConfigOptionsProvider
    {
        public override AnalyzerConfigOptions GlobalOptions { get; } = new Properties();

        public override AnalyzerConfigOptions GetOptions(SyntaxTree tree) => GlobalOptions;

        public override AnalyzerConfigOptions GetOptions(AdditionalText textFile) => GlobalOptions;
    }

    private sealed class Properties : AnalyzerConfigOptions
    {
        public override bool TryGetValue(string key, [NotNullWhen(true)] out string? value) => (value = key switch
        {
            "build_property.FolderOrder" => ". low high",
            "build_property.NamespaceRoots" => "Game",
            "build_property.FileFolders" => "high",
            _ => null,
        }) != null;
    }
}
