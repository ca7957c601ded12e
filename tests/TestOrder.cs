using Xunit.Sdk;
using Xunit.v3;

// The engine has one state per process, so tests of a project run one after another; projects run side by side.
[assembly: Parallelization(Mode = ParallelMode.None)]
[assembly: TestCollectionOrderer(typeof(Tarnhook.Tests.ByName))]
[assembly: TestClassOrderer(typeof(Tarnhook.Tests.ByName))]
[assembly: TestMethodOrderer(typeof(Tarnhook.Tests.ByName))]
[assembly: TestCaseOrderer(typeof(Tarnhook.Tests.ByName))]

namespace Tarnhook.Tests;

/// <summary>The same order everywhere. Else it depends on the folder that a clone lies in, and so may what passes.</summary>
public sealed class ByName : ITestCollectionOrderer, ITestClassOrderer, ITestMethodOrderer, ITestCaseOrderer
{
    public IReadOnlyCollection<T> OrderTestCollections<T>(IReadOnlyCollection<T> collections)
        where T : ITestCollection => Sort(collections, static each => each.TestCollectionDisplayName);

    public IReadOnlyCollection<T?> OrderTestClasses<T>(IReadOnlyCollection<T?> classes)
        where T : ITestClass => Sort(classes, static each => each?.TestClassName);

    public IReadOnlyCollection<T?> OrderTestMethods<T>(IReadOnlyCollection<T?> methods)
        where T : ITestMethod => Sort(methods, static each => each?.MethodName);

    public IReadOnlyCollection<T> OrderTestCases<T>(IReadOnlyCollection<T> cases)
        where T : ITestCase => Sort(cases, static each => each.TestCaseDisplayName);

    static T[] Sort<T>(IReadOnlyCollection<T> all, Func<T, string?> name) =>
        [.. all.OrderBy(name, StringComparer.Ordinal)];
}
