using System.Diagnostics;

namespace Quellor.Desktop.Tests;

/// <summary>A program of this build in a process of its own. What it says is kept, and tells why a test has failed.</summary>
internal sealed class RunningProgram : IDisposable
{
    /// <summary>Players give up long before that.</summary>
    private static readonly TimeSpan Longest = TimeSpan.FromMinutes(30);

    private readonly string _name;
    private readonly Process _process;
    private readonly List<string> _said = [];

    /// <param name="project">Its folder in <c>src</c>.</param>
    public RunningProgram(string project, string file, string[] arguments, params (string Name, string Value)[] variables)
    {
        _name = file;
        var beside = AppContext.BaseDirectory.Replace(Path.Combine("tests", "Desktop.Tests"), Path.Combine("src", project), StringComparison.Ordinal);
        var start = new ProcessStartInfo("dotnet", [Path.Combine(beside, file), .. arguments]) { RedirectStandardOutput = true, RedirectStandardError = true, RedirectStandardInput = true };
        foreach (var (name, value) in variables) start.Environment[name] = value;
        _process = new Process { StartInfo = start };
        _process.OutputDataReceived += (_, line) => Keep(line.Data);
        _process.ErrorDataReceived += (_, line) => Keep(line.Data);
        _process.Start();
        _process.BeginOutputReadLine();
        _process.BeginErrorReadLine();
    }

    public int Id => _process.Id;

    public string Said
    {
        get
        {
            lock (_said) return string.Join('\n', _said.TakeLast(60));
        }
    }

    /// <summary>Waits until it ends by itself, and expects that all went well.</summary>
    public async Task Ended()
    {
        using var patience = new CancellationTokenSource(Longest);
        try
        {
            await _process.WaitForExitAsync(patience.Token);
        }
        catch (OperationCanceledException)
        {
            Assert.Fail($"{_name} still runs. It said last:\n{Said}");
        }

        Assert.True(_process.ExitCode == 0, $"{_name} ended with {_process.ExitCode}:\n{Said}");
    }

    public async Task Says(string words)
    {
        for (var began = Stopwatch.StartNew(); !Said.Contains(words, StringComparison.Ordinal); await Task.Delay(50))
            Assert.True(!_process.HasExited && began.Elapsed < Longest, $"{_name} doesn't say \"{words}\":\n{Said}");
    }

    public void Dispose()
    {
        if (!_process.HasExited) _process.Kill();
        _process.Dispose();
    }

    private void Keep(string? line)
    {
        if (line is null) return;
        lock (_said) _said.Add(line);
    }
}
