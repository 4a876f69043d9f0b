/*
 * Starts this program again for each part, with the subject and the part as arguments, prints what
 * each child wrote as one block, and reports how many ended with a nonzero exit code.
 */
using System.Diagnostics;

namespace Quellor.Benchmarks;

/// <summary>Parts of one subject, a process each: as many at once as leave room for others.</summary>
internal static class SideBySide
{
    public static void Run(Report report, string subject, IEnumerable<string> parts)
    {
        var failed = 0;
        Parallel.ForEach(parts, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, part =>
        {
            var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true };
            // Under the dotnet host the process path is dotnet itself, which needs the assembly
            // before other arguments.
            if (Path.GetFileNameWithoutExtension(Environment.ProcessPath!) == "dotnet") start.ArgumentList.Add(typeof(SideBySide).Assembly.Location);
            start.ArgumentList.Add(subject);
            start.ArgumentList.Add(part);
            using var process = Process.Start(start)!;
            // Read before waiting: a child blocks on a full pipe and would never exit.
            var said = process.StandardOutput.ReadToEnd();
            process.WaitForExit();
            lock (report) Console.Write(said);
            if (process.ExitCode != 0) Interlocked.Increment(ref failed);
        });
        report.AtMost("parts in which something fell short", failed, "", 0);
    }
}
