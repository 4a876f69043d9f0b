using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.Extensions.Logging;
using Quellor.Service;

namespace Quellor.Benchmarks;

/// <summary>What a web server costs that does nothing, with the same certificate and by the same framework.</summary>
internal static class BareServer
{
    public static void Run(int port)
    {
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        var file = Path.GetTempFileName();
        var certificate = ServiceKeys.Open(new ServiceSettings { Data = file }).Certificate;
        builder.WebHost.UseKestrelHttpsConfiguration().ConfigureKestrel(kestrel => kestrel.ListenLocalhost(port, listen => listen.UseHttps(certificate)));
        var app = builder.Build();
        app.MapGet("/", () => "hello");
        app.Run();
    }
}
