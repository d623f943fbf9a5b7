using System.Collections.Concurrent;

namespace ContentBuilder;

/// <summary>Builds the package: writes the changed files and the lists of all files, then checks the new bundles.</summary>
internal sealed class PackageBuilder
{
    /// <summary>The number of files that <see cref="CreateLists"/> adds.</summary>
    private const int ListCount = 3;

    private readonly string _packageFolder;
    private readonly string _statePath;
    private readonly int _fileCount;
    private readonly BuildState _oldState;
    private readonly BuildState _newState = new();
    private readonly List<PackageFile> _writtenFiles = [];
    private readonly ConcurrentDictionary<string, bool> _reportedErrors = [];

    private PackageBuilder(string packageFolder, int fileCount)
    {
        _packageFolder = packageFolder;
        _fileCount = fileCount;
        _statePath = packageFolder + ".state.json";
        _oldState = BuildState.Load(_statePath);
    }

    /// <summary>Returns false if the game folder has errors, after printing one line for each.</summary>
    public static bool Build(string gameFolder, string packageFolder)
    {
        var files = GameFolder.Scan(gameFolder);
        var build = new PackageBuilder(Path.TrimEndingDirectorySeparator(Path.GetFullPath(packageFolder)), files.Count + ListCount);

        // Start on a thread-pool thread, where nested parallel loops run inline instead of waiting for free threads.
        Task.Run(() => build.Update(files)).Wait();
        if (build._reportedErrors.IsEmpty)
            build.CreateLists();
        if (build._reportedErrors.IsEmpty)
            build.CheckBundles(files);
        return build.FinishBuild();
    }

    private void CreateLists()
    {
        // Each list includes the file of the previous one.
        Update([PackageLists.CreateDependencyList(_newState.Files)]);
        Update([PackageLists.CreateResourceList(_newState.Files)]);
        Update([PackageLists.CreateBootList(_newState.Files)]);
    }

    /// <summary>
    /// Writes the changed files in parallel. All files of a source, such as a map, share work that is done for the first file. The other
    /// files therefore wait until the first file is written.
    /// </summary>
    /// <remarks>Sources with many files take longest, so they start first.</remarks>
    private void Update(IReadOnlyList<PackageFile> files)
    {
        var sources = files.GroupBy(static file => file.SourcePath).OrderByDescending(static source => source.Count());
        Parallel.ForEach(Partitioner.Create(sources, EnumerablePartitionerOptions.NoBuffering), source =>
        {
            Update(source.First());
            Parallel.ForEach(source.Skip(1), Update);
        });
    }

    private void Update(PackageFile file)
    {
        var isUpToDate = _oldState.Files.TryGetValue(file.Path, out var built)
            && _oldState.IsFromThisBuilder && built.Fingerprint == file.Fingerprint
            && File.Exists(Path.Combine(_packageFolder, file.Path));
        try
        {
            if (!isUpToDate)
                built = Write(file);
        }
        catch (Exception error)
        {
            ReportError(error is BuildException ? error.Message : $"{file.SourcePath}: {error.Message}");
            return;
        }

        lock (_newState)
        {
            _newState.Files[file.Path] = built!;
            if (isUpToDate)
                return;

            _writtenFiles.Add(file);
            if (!Console.IsOutputRedirected)
                Console.Write($"{_newState.Files.Count} of {_fileCount} files\r");
        }
    }

    private BuiltFile Write(PackageFile file)
    {
        var bytes = file.CreateContent();
        var path = Path.Combine(_packageFolder, file.Path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);

        // Replace the old file instead of overwriting it, since a running game may still be reading it.
        File.WriteAllBytes(path + ".new", bytes);
        File.Move(path + ".new", path, overwrite: true);
        return new BuiltFile(
            file.Fingerprint, Fingerprints.ComputeMd5(bytes), bytes.Length, file.IsBundle ? BundleReferences.FindBundleNames(bytes) : []);
    }

    /// <summary>
    /// Loads the new bundles and those that depend on them, as the game would. If the game's code has changed, loads all bundles.
    /// </summary>
    /// <remarks>Bundles with errors are written again by the next build.</remarks>
    private void CheckBundles(IReadOnlyList<PackageFile> files)
    {
        var writtenPaths = _writtenFiles.Select(static file => file.Path).ToHashSet();
        var isOtherCode = _oldState.CheckedCodeVersion != BundleChecker.CodeVersion;
        var bundles = files.Where(file => file.IsBundle && (isOtherCode || writtenPaths.Contains(file.Path)
            || _newState.Files[file.Path].Dependencies.Any(name => writtenPaths.Contains(name + BundleWriter.Extension)))).ToArray();
        _newState.CheckedCodeVersion = BundleChecker.CodeVersion;
        if (bundles.Length == 0)
            return;

        var hasShaders = bundles.Any(static bundle => ShaderSource.ExistsIn(bundle.SourcePath));
        using var check = new BundleChecker(_packageFolder, files, _newState.Files, hasShaders);
        foreach (var bundle in bundles)
        {
            var errors = check.Load(bundle);
            if (errors.Count > 0)
                _newState.Files.Remove(bundle.Path);
            foreach (var error in errors)
                ReportError(error);
        }
    }

    /// <summary>Prints an error immediately. Skips duplicates, since several files can be made from the same source.</summary>
    private void ReportError(string error)
    {
        if (_reportedErrors.TryAdd(error, true))
            Console.Error.WriteLine(error);
    }

    private bool FinishBuild()
    {
        foreach (var (path, file) in _oldState.Files.Where(file => !_newState.Files.ContainsKey(file.Key)).ToArray())
        {
            // After an error the file list may be incomplete, so keep the old files.
            if (_reportedErrors.IsEmpty)
                File.Delete(Path.Combine(_packageFolder, path));
            else
                _newState.Files[path] = file with { Fingerprint = "" };
        }

        if (_reportedErrors.IsEmpty && _writtenFiles.Count > 0)
            Console.WriteLine($"Packed {_writtenFiles.Count} of {_newState.Files.Count} files.");

        _newState.Save(_statePath);
        return _reportedErrors.IsEmpty;
    }
}
