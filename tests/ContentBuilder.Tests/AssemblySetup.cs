// The builder checks its bundles in the global engine, so the tests can't run in parallel.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
