// The engine has one state per process, so tests of a project run one after another; projects run side by side.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
