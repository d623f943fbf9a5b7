using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace AppCode.Generators.Checks;

/// <summary>
/// Holds a project's folders in the order of its property FolderOrder: each may use itself and those before it. What must
/// call upwards does it by a partial step, written in the upper folder, or by an interface.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class FolderOrderCheck : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor s_upwards = new(
        "FOLDER001",
        "A folder uses a later one",
        "'{0}' is in the folder {1}, which comes after {2}; move one of them, or call it by a partial step or an interface",
        "Structure",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    private static readonly DiagnosticDescriptor s_unknown = new(
        "FOLDER002",
        "A folder has no place in the order",
        "The folder {0} has no place in the order of folders",
        "Structure",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [s_upwards, s_unknown];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(static start =>
        {
            var options = start.Options.AnalyzerConfigOptionsProvider.GlobalOptions;
            if (options.TryGetValue("build_property.FolderOrder", out var order) && order != ""
                && options.TryGetValue("build_property.ProjectDir", out var root))
                new Folders(root, order.Split(' ')).Register(start);
        });
    }

    private sealed class Folders(string root, string[] order)
    {
        public void Register(CompilationStartAnalysisContext context)
        {
            context.RegisterSyntaxTreeAction(CheckFolder);
            context.RegisterSyntaxNodeAction(CheckUse, SyntaxKind.IdentifierName, SyntaxKind.GenericName);
        }

        private void CheckFolder(SyntaxTreeAnalysisContext context)
        {
            if (FolderOf(context.Tree) is { } folder && Array.IndexOf(order, folder) < 0)
                context.ReportDiagnostic(Diagnostic.Create(s_unknown, context.Tree.GetRoot().GetLocation(), folder));
        }

        private void CheckUse(SyntaxNodeAnalysisContext context)
        {
            var user = RankOf(context.Node.SyntaxTree);
            if (user < 0 || context.SemanticModel.GetSymbolInfo(context.Node).Symbol?.OriginalDefinition is not { } used
                || used is INamespaceSymbol)
                return;

            var lowest = int.MaxValue;
            foreach (var place in used.DeclaringSyntaxReferences)
                lowest = Math.Min(lowest, RankOf(place.SyntaxTree));
            if (lowest > user && lowest < int.MaxValue)
                context.ReportDiagnostic(Diagnostic.Create(s_upwards, context.Node.GetLocation(), used.Name, order[lowest], order[user]));
        }

        private int RankOf(SyntaxTree tree) => Array.IndexOf(order, FolderOf(tree));

        /// <summary>None for what the generators write.</summary>
        private string? FolderOf(SyntaxTree tree)
        {
            var path = tree.FilePath;
            var end = path.StartsWith(root, StringComparison.Ordinal) ? path.IndexOf(Path.DirectorySeparatorChar, root.Length) : -1;
            var folder = end < 0 ? null : path.Substring(root.Length, end - root.Length);
            return folder == "obj" ? null : folder;
        }
    }
}
