using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Connections;
using Orleans.Configuration;
using Orleans.Connections.Security;

namespace Quellor.Service;

/// <summary>
/// The port at which machines of one service talk to each other. Whoever gets in there may ask anything of any player, so it knows no strangers.
/// </summary>
internal static class ClusterDoor
{
    /// <summary>A service by itself has nobody to talk to. The port can't be done without, but whoever knocks is sent away.</summary>
    public static void Close(ISiloBuilder orleans) => orleans.Configure<SiloConnectionOptions>(static own => own.ConfigureSiloInboundConnection(static line => line.Run(static stranger =>
    {
        stranger.Abort();
        return Task.CompletedTask;
    })));

    /// <summary>Both ends show the certificate that lies in their common database, and take no other.</summary>
    public static void OpenToOwn(ISiloBuilder orleans, X509Certificate2 own) => orleans.UseTls(own, tls =>
    {
        tls.ClientCertificateMode = tls.RemoteCertificateMode = RemoteCertificateMode.RequireCertificate;
        tls.RemoteCertificateValidation = (shown, _, _) => shown.RawDataMemory.Span.SequenceEqual(own.RawDataMemory.Span);
        tls.OnAuthenticateAsClient = static (_, asked) => asked.TargetHost = ServiceKeys.CertificateName;
    });
}
