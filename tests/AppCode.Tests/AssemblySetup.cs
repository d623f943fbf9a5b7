// The client's managers are global, so its tests can't run in parallel. ParallelMode.None would nest the calls of consecutive
// tests, and the hundreds of stack frames would make logged errors slow.
[assembly: Xunit.v3.Parallelization(MaxThreads = 1)]
