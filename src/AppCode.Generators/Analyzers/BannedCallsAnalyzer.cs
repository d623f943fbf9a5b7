using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace AppCode.Generators.Analyzers;

/// <summary>Reports uses of the system clock and of unseeded random numbers, which tests can't control.</summary>
/// <remarks>Also reports file access outside the folders in the project's property FileFolders.</remarks>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class BannedCallsAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor s_clockRule = CreateRule("BANNED001", "use the engine's clock, or a TimeProvider that is passed in");
    private static readonly DiagnosticDescriptor s_randomRule = CreateRule("BANNED002", "use the engine's Random, or one with a seed that is passed in");
    private static readonly DiagnosticDescriptor s_fileRule = CreateRule("BANNED003", "only the folders in the project's FileFolders may access files; call their methods");

    private static readonly HashSet<string> s_fileTypeNames = ["File", "Directory", "FileInfo", "DirectoryInfo", "FileStream"];

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [s_clockRule, s_randomRule, s_fileRule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(static start =>
        {
            var options = start.Options.AnalyzerConfigOptionsProvider.GlobalOptions;
            if (!options.TryGetValue("build_property.FileFolders", out var text) || text == ""
                || ProjectFolder.Find(start.Compilation) is not { } root)
                return;

            string[] folders = [.. text.Split(' ').Select(folder => root + folder + Path.DirectorySeparatorChar)];
            start.RegisterOperationAction(
                operation => CheckOperation(operation, folders),
                OperationKind.PropertyReference, OperationKind.Invocation, OperationKind.ObjectCreation);
        });
    }

    private static DiagnosticDescriptor CreateRule(string id, string alternative) => new(
        id, "A call that is banned here", "'{0}' is banned here: " + alternative,
        "Structure", DiagnosticSeverity.Warning, isEnabledByDefault: true);

    private static void CheckOperation(OperationAnalysisContext context, string[] allowedFolders)
    {
        var (member, isNew) = context.Operation switch
        {
            IPropertyReferenceOperation property => (property.Property, false),
            IInvocationOperation call => (call.TargetMethod, false),
            IObjectCreationOperation creation => ((ISymbol?)creation.Constructor, true),
            _ => (null, false),
        };
        if (member?.ContainingType is not { } type || FindViolatedRule(type, member, isNew, context.Operation) is not { } rule)
            return;

        var path = context.Operation.Syntax.SyntaxTree.FilePath;
        if (rule != s_fileRule || !allowedFolders.Any(folder => path.StartsWith(folder, StringComparison.Ordinal)))
            context.ReportDiagnostic(Diagnostic.Create(rule, context.Operation.Syntax.GetLocation(), isNew ? "new " + type.Name : $"{type.Name}.{member.Name}"));
    }

    private static DiagnosticDescriptor? FindViolatedRule(INamedTypeSymbol type, ISymbol member, bool isNew, IOperation operation) =>
        (type.ContainingNamespace.Name, type.Name, member.Name) switch
        {
            ("System", "DateTime" or "DateTimeOffset", "Now" or "UtcNow" or "Today") => s_clockRule,
            ("System", "Environment", "TickCount" or "TickCount64") => s_clockRule,
            ("System", "Random", "Shared") => s_randomRule,
            ("System", "Random", _) when isNew && ((IObjectCreationOperation)operation).Arguments.IsEmpty => s_randomRule,
            ("IO", _, _) when s_fileTypeNames.Contains(type.Name) && (isNew || member.IsStatic) => s_fileRule,
            _ => null,
        };
}
