/*
 * Three thin adapters over the shared ServiceCalls: saved texts, scripts, and the service's time
 * and version document. Reading or writing a save, calling a script and asking the time answer
 * NoService without any call until the place is confirmed. The version document is asked for
 * either way.
 */
using System.Text.Json;

namespace Quellor;

internal sealed class RealSaves(ServiceCalls calls) : ICloudSaves
{
    public bool IsAvailable => calls.Place.IsConfirmed;

    public Task<Answer<CloudSave>> Read(string key) =>
        calls.Place.IsConfirmed ? calls.Get<CloudSave>($"saves/{Uri.EscapeDataString(key)}") : Task.FromResult<Answer<CloudSave>>(OnlineError.NoService);

    public async Task<Answer<string>> Write(string key, string text, string? writeLock)
    {
        if (!calls.Place.IsConfirmed) return OnlineError.NoService;
        // The lock goes along with the text, so the service can compare it; the lock that comes
        // back belongs to the new text and is the one for the next write.
        var written = await calls.Put<CloudSave>($"saves/{Uri.EscapeDataString(key)}", new CloudSave(text, writeLock));
        return written.Ok ? written.Value.Lock! : written.Error;
    }

    public Task<Answer<Done>> Delete(string key) => calls.Delete($"saves/{Uri.EscapeDataString(key)}");
}

internal sealed class RealScripts(ServiceCalls calls) : IScripts
{
    public async Task<Answer<string>> Call(string script, string action, string args)
    {
        if (!calls.Place.IsConfirmed) return OnlineError.NoService;
        // Parsed first so that args is embedded as an object, {"a":1}, and not as a quoted string.
        // Text that isn't JSON makes Deserialize throw.
        var result = await calls.Post<ScriptResult>($"projects/quellor/scripts/{script}", new ScriptCall(new ScriptParams(action, JsonSerializer.Deserialize<JsonElement>(args))));
        return result.Ok ? result.Value.Output.GetRawText() : result.Error;
    }
}

internal sealed class RealWeb(ServiceCalls calls) : IWeb
{
    public bool KeepsTime => calls.Place.IsConfirmed;

    public Task<Answer<DateTime>> Check() => calls.Place.IsConfirmed ? calls.Date() : Task.FromResult<Answer<DateTime>>(OnlineError.NoService);

    public async Task<Answer<string>> Versions()
    {
        var document = await calls.Ask<JsonElement>(HttpMethod.Get, "version.json", null);
        return document.Ok ? document.Value.GetRawText() : document.Error;
    }
}
