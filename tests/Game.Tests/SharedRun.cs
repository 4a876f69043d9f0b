using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using Xunit.Sdk;
using Xunit.v3;

[assembly: TestFramework(typeof(Quellor.Game.Tests.SharedRun))]

namespace Quellor.Game.Tests;

/// <summary>
/// Lets several processes share the tests of one run: whoever is free begins the longest class that nobody has begun, so that all end together. They leave word in
/// a folder that <c>./test</c> names, a file for each class, with the seconds it took. Without that folder a process does all by itself.
/// </summary>
public sealed class SharedRun : XunitTestFramework
{
    private static readonly string? Folder = Environment.GetEnvironmentVariable("QUELLOR_SHARED_RUN");

    protected override ITestFrameworkExecutor CreateExecutor(Assembly assembly) => Folder is null ? base.CreateExecutor(assembly) : new Executor(new XunitTestAssembly(assembly, configFilePath: null, assemblyName: null));

    private sealed class Executor(IXunitTestAssembly assembly) : XunitTestFrameworkExecutor(assembly)
    {
        public override async ValueTask RunTestCases(IReadOnlyCollection<IXunitTestCase> testCases, IMessageSink executionMessageSink, ITestFrameworkExecutionOptions executionOptions, CancellationToken cancellationToken) =>
            await new Runner().Run(TestAssembly, testCases, executionMessageSink, executionOptions, cancellationToken);
    }

    /// <summary>Each class is a collection of its own.</summary>
    private sealed class Runner : XunitTestAssemblyRunner
    {
        /// <summary>Seconds that classes took in earlier runs. Later lines count.</summary>
        private readonly Dictionary<string, double> _took = [];

        public Runner()
        {
            foreach (var line in File.ReadLines(Path.Combine(Folder!, "..", "times")))
                if (line.Split(' ') is [var name, var seconds]) _took[name] = double.Parse(seconds, CultureInfo.InvariantCulture);
        }

        protected override List<(IXunitTestCollection Collection, List<IXunitTestCase> TestCases)> OrderTestCollections(XunitTestAssemblyRunnerContext ctxt) =>
            [.. base.OrderTestCollections(ctxt).OrderByDescending(one => _took.GetValueOrDefault(NameOf(one.TestCases)))];

        protected override async ValueTask<Xunit.v3.RunSummary> RunTestCollection(XunitTestAssemblyRunnerContext ctxt, IXunitTestCollection testCollection, IReadOnlyCollection<IXunitTestCase> testCases)
        {
            var word = Path.Combine(Folder!, NameOf(testCases));
            try
            {
                new FileStream(word, FileMode.CreateNew).Dispose();
            }
            catch (IOException) when (File.Exists(word))
            {
                return default;
            }

            var began = Stopwatch.GetTimestamp();
            var summary = await base.RunTestCollection(ctxt, testCollection, testCases);
            await File.WriteAllTextAsync(word, Stopwatch.GetElapsedTime(began).TotalSeconds.ToString("0.0", CultureInfo.InvariantCulture), CancellationToken.None);
            return summary;
        }

        private static string NameOf(IReadOnlyCollection<IXunitTestCase> tests) => tests.First().TestClass.TestClassName;
    }
}
