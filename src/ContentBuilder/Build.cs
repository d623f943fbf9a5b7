using System.Collections.Concurrent;

namespace ContentBuilder;

/// <summary>One run: makes the files that have changed, then the lists of them all, and tries the new bundles out.</summary>
internal sealed class Build
{
    /// <summary>How many files <see cref="MakeLists"/> adds.</summary>
    private const int Lists = 3;

    private readonly string _package;
    private readonly string _statePath;
    private readonly int _count;
    private readonly BuildState _old;
    private readonly BuildState _new = new();
    private readonly List<PackageFile> _made = [];
    private readonly ConcurrentDictionary<string, bool> _errors = [];

    private Build(string package, int count)
    {
        _package = package;
        _count = count;
        _statePath = package + ".state.json";
        _old = BuildState.Load(_statePath);
    }

    /// <summary>False, after one line for each mistake, when the game folder has some.</summary>
    public static bool Run(string game, string package)
    {
        var files = GameFolder.Scan(game);
        var build = new Build(Path.TrimEndingDirectorySeparator(Path.GetFullPath(package)), files.Count + Lists);

        // On a thread of the pool, a loop within another one goes on alone instead of waiting for free threads.
        Task.Run(() => build.Make(files)).Wait();
        if (build._errors.IsEmpty)
            build.MakeLists();
        if (build._errors.IsEmpty)
            build.Try(files);
        return build.Finish();
    }

    private void MakeLists()
    {
        // Each list names the files of the ones before it.
        Make([PackageLists.Dependencies(_new.Files)]);
        Make([PackageLists.Resources(_new.Files)]);
        Make([PackageLists.BootFiles(_new.Files)]);
    }

    /// <summary>
    /// The files of one source, such as the map's, share the work that the first of them does, so they come after it. Sources
    /// with many files take longest and begin first.
    /// </summary>
    private void Make(IReadOnlyList<PackageFile> files)
    {
        var sources = files.GroupBy(static file => file.Source).OrderByDescending(static source => source.Count());
        Parallel.ForEach(Partitioner.Create(sources, EnumerablePartitionerOptions.NoBuffering), source =>
        {
            Make(source.First());
            Parallel.ForEach(source.Skip(1), Make);
        });
    }

    private void Make(PackageFile file)
    {
        var isKnown = _old.Files.TryGetValue(file.Path, out var built) && _old.IsOfThisBuilder && built.Stamp == file.Stamp
            && File.Exists(Path.Combine(_package, file.Path));
        try
        {
            if (!isKnown)
                built = Write(file);
        }
        catch (Exception error)
        {
            Report(error is BuildException ? error.Message : $"{file.Source}: {error.Message}");
            return;
        }

        lock (_new)
        {
            _new.Files[file.Path] = built!;
            if (isKnown)
                return;

            _made.Add(file);
            if (!Console.IsOutputRedirected)
                Console.Write($"{_new.Files.Count} of {_count} files\r");
        }
    }

    private BuiltFile Write(PackageFile file)
    {
        var bytes = file.Make();
        var path = Path.Combine(_package, file.Path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);

        // A running game goes on reading the old file.
        File.WriteAllBytes(path + ".new", bytes);
        File.Move(path + ".new", path, overwrite: true);
        return new BuiltFile(file.Stamp, Stamps.OfBytes(bytes), bytes.Length, file.IsBundle ? References.In(bytes) : []);
    }

    /// <summary>
    /// Loads the new bundles, and those that refer to them, as the game would; all of them when its code has changed. One with mistakes
    /// is made again next time.
    /// </summary>
    private void Try(IReadOnlyList<PackageFile> files)
    {
        var made = _made.Select(static file => file.Path).ToHashSet();
        var isOtherCode = _old.TriedWith != Trial.Code;
        var concerned = files.Where(file => file.IsBundle && (isOtherCode || made.Contains(file.Path)
            || _new.Files[file.Path].Uses.Any(name => made.Contains(name + BundleWriter.Extension)))).ToArray();
        _new.TriedWith = Trial.Code;
        if (concerned.Length == 0)
            return;

        var hasShaders = concerned.Any(static bundle => ShaderSource.IsIn(bundle.Source));
        using var trial = new Trial(_package, files, _new.Files, hasShaders);
        foreach (var bundle in concerned)
        {
            var mistakes = trial.Load(bundle);
            if (mistakes.Count > 0)
                _new.Files.Remove(bundle.Path);
            foreach (var mistake in mistakes)
                Report(mistake);
        }
    }

    /// <summary>Tells a mistake at once, and only once: several files may be made of the one that has it.</summary>
    private void Report(string mistake)
    {
        if (_errors.TryAdd(mistake, true))
            Console.Error.WriteLine(mistake);
    }

    private bool Finish()
    {
        foreach (var (path, file) in _old.Files.Where(file => !_new.Files.ContainsKey(file.Key)).ToArray())
        {
            // With mistakes about, nobody knows yet whether a file is gone.
            if (_errors.IsEmpty)
                File.Delete(Path.Combine(_package, path));
            else
                _new.Files[path] = file with { Stamp = "" };
        }

        if (_errors.IsEmpty && _made.Count > 0)
            Console.WriteLine($"Packed {_made.Count} of {_new.Files.Count} files.");

        _new.Save(_statePath);
        return _errors.IsEmpty;
    }
}
