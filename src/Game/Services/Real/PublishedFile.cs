using System.Net.Http.Headers;

namespace Quellor;

/// <summary>A small file that whoever publishes the game keeps on the web, for everybody who plays it.</summary>
public static class PublishedFile
{
    private const int Longest = 64 * 1024;

    /// <param name="address">Of a page that nobody on the way can change: https.</param>
    public static async Task<Answer<string>> Read(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || page.Scheme != Uri.UriSchemeHttps) return OnlineError.NoService;
        if (Device.Profile.Network == NetworkReach.None) return OnlineError.NetworkError;
        using var web = new HttpClient { Timeout = TimeSpan.FromSeconds(5), MaxResponseContentBufferSize = Longest };
        web.DefaultRequestHeaders.CacheControl = new CacheControlHeaderValue { NoCache = true };
        try
        {
            // Not from here: some systems hold up whoever asks until they have found the way through a proxy.
            return await Task.Run(() => web.GetStringAsync(page));
        }
        catch (Exception fault) when (fault is HttpRequestException or TaskCanceledException or InvalidOperationException)
        {
            return OnlineError.NetworkError;
        }
    }
}
