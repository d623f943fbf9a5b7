using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace AppCode.Generators.Analyzers;

/// <summary>
/// Enforces the order of a project's folders in its property FolderOrder: each folder may use itself and the ones before it.
/// </summary>
/// <remarks>
/// To call code in a later folder, declare an interface or a partial method that the later folder implements. Give the method an access
/// modifier, so that the compiler reports a missing implementation. If the list contains ".", the project's root may have files, too. They
/// may use all folders and be used by all.
/// </remarks>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class FolderOrderAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor s_orderRule = new(
        "FOLDER001",
        "A folder uses a later one",
        "'{0}' is in the folder {1}, which comes after {2}; move one of them, or call it through a partial method or an interface",
        "Structure",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    private static readonly DiagnosticDescriptor s_unknownFolderRule = new(
        "FOLDER002",
        "A file's folder isn't in the folder order",
        "This file is in {0}, which isn't in the folder order",
        "Structure",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [s_orderRule, s_unknownFolderRule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(static start =>
        {
            var options = start.Options.AnalyzerConfigOptionsProvider.GlobalOptions;
            if (options.TryGetValue("build_property.FolderOrder", out var order) && order != ""
                && ProjectFolder.Find(start.Compilation) is { } root)
                new FolderOrderChecker(root, order.Split(' '), start.Compilation).RegisterActions(start);
        });
    }

    private sealed class FolderOrderChecker
    {
        private readonly string _root;
        private readonly string[] _order;

        /// <summary>
        /// For each name, the index of the last folder that declares it. Only names from folders after the current one need a
        /// semantic lookup.
        /// </summary>
        private readonly Dictionary<string, int> _lastRanksByName = [];

        public FolderOrderChecker(string projectFolder, string[] folderOrder, Compilation compilation)
        {
            (_root, _order) = (projectFolder, folderOrder);
            foreach (var symbol in compilation.GetSymbolsWithName(static _ => true, SymbolFilter.TypeAndMember))
            {
                var rank = GetFolderRank(symbol);
                if (rank < int.MaxValue && (!_lastRanksByName.TryGetValue(symbol.Name, out var lastRank) || rank > lastRank))
                    _lastRanksByName[symbol.Name] = rank;
            }
        }

        public void RegisterActions(CompilationStartAnalysisContext context)
        {
            context.RegisterSyntaxTreeAction(CheckFolder);
            context.RegisterSyntaxNodeAction(CheckReference, SyntaxKind.IdentifierName, SyntaxKind.GenericName);
        }

        private void CheckFolder(SyntaxTreeAnalysisContext context)
        {
            if (GetTopFolder(context.Tree) is { } folder && Array.IndexOf(_order, folder == "" ? "." : folder) < 0)
                context.ReportDiagnostic(Diagnostic.Create(s_unknownFolderRule, context.Tree.GetRoot().GetLocation(), folder == "" ? "the project's root" : folder));
        }

        private void CheckReference(SyntaxNodeAnalysisContext context)
        {
            var userRank = GetFolderRank(context.Node.SyntaxTree);
            if (userRank < 0 || !_lastRanksByName.TryGetValue(((SimpleNameSyntax)context.Node).Identifier.ValueText, out var rank)
                || rank <= userRank)
                return;

            if (context.SemanticModel.GetSymbolInfo(context.Node).Symbol?.OriginalDefinition is { } used
                && GetFolderRank(used) is var usedRank && usedRank > userRank && usedRank < int.MaxValue)
                context.ReportDiagnostic(Diagnostic.Create(s_orderRule, context.Node.GetLocation(), used.Name, _order[usedRank], _order[userRank]));
        }

        /// <summary>
        /// The index of the first folder with a declaration of the symbol, or <see cref="int.MaxValue"/> if there is none.
        /// </summary>
        private int GetFolderRank(ISymbol symbol)
        {
            var lowest = int.MaxValue;
            foreach (var declaration in symbol.DeclaringSyntaxReferences)
            {
                var rank = GetFolderRank(declaration.SyntaxTree);
                if (rank >= 0 && rank < lowest)
                    lowest = rank;
            }

            return lowest;
        }

        private int GetFolderRank(SyntaxTree tree) => Array.IndexOf(_order, GetTopFolder(tree));

        /// <summary>Returns a file's top-level folder: an empty string for the root of the project, and null for generated files.</summary>
        private string? GetTopFolder(SyntaxTree tree)
        {
            if (!tree.FilePath.StartsWith(_root, StringComparison.Ordinal))
                return null;

            var path = tree.FilePath.Substring(_root.Length);
            var folder = path.Substring(0, Math.Max(0, path.IndexOf(Path.DirectorySeparatorChar)));
            return folder == "obj" ? null : folder;
        }
    }
}
