using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace AppCode.Generators.Analyzers;

/// <summary>Reports namespaces whose first part isn't listed in the project's property NamespaceRoots.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class NamespaceAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor s_rule = new(
        "NAMESPACE001",
        "A namespace that this project doesn't have",
        "The namespaces of this project begin with one of: {0}",
        "Structure",
        DiagnosticSeverity.Warning,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [s_rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(static start =>
        {
            if (!start.Options.AnalyzerConfigOptionsProvider.GlobalOptions.TryGetValue("build_property.NamespaceRoots", out var text) || text == "")
                return;

            var roots = text.Split(' ');
            start.RegisterSyntaxNodeAction(
                node => CheckNamespace(node, roots), SyntaxKind.FileScopedNamespaceDeclaration, SyntaxKind.NamespaceDeclaration);
        });
    }

    private static void CheckNamespace(SyntaxNodeAnalysisContext context, string[] allowedRoots)
    {
        var name = ((BaseNamespaceDeclarationSyntax)context.Node).Name;
        if (Array.IndexOf(allowedRoots, name.ToString().Split('.')[0]) < 0)
            context.ReportDiagnostic(Diagnostic.Create(s_rule, name.GetLocation(), string.Join(", ", allowedRoots)));
    }
}
