using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Quellor;

/// <summary>
/// What this machine remembers of a service: its certificate, and who the player is there. Home services make their certificates themselves, so the
/// first one counts; when another answers at the same address, nothing is said to it before the player has agreed.
/// </summary>
public sealed class ServiceIdentity
{
    /// <summary>A random number of this installation. It stays here: another machine has its own.</summary>
    private const string InstallationKey = "quellor.installation.v1";

    private const string Beginning = "quellor.online.";

    /// <summary>Between an address and the print of a service that no longer answers there.</summary>
    private const char Replaced = '/';

    /// <summary>
    /// In place of a certificate's print, where somebody whom the whole internet trusts vouches for the name. Such a certificate may be renewed, but
    /// a home-made one no longer passes for it.
    /// </summary>
    private const string Vouched = "vouched";

    /// <summary>Behind the secret of somebody whom the service no longer knew.</summary>
    private const string Missed = ":missed";

    private readonly string _key, _seat;
    private readonly Lock _lock = new();
    private string _print;
    private string? _seen;

    public ServiceIdentity(ServiceAddress address, string seat = "")
    {
        (_key, _seat) = ($"{Beginning}{address.Host}:{address.Port}{seat}", seat);
        _print = Preferences.GetString(_key + ".print");
    }

    /// <summary>Somebody else answers than before. Until the player agrees, no call gets through.</summary>
    public bool HasChanged
    {
        get
        {
            lock (_lock) return _print.Length > 0 && _seen is not null && _seen != _print;
        }
    }

    /// <summary>The other half of what <see cref="RealGames"/> signs in with.</summary>
    public string Passport
    {
        get => Preferences.GetString(_key + ".passport");
        set
        {
            Preferences.Set(_key + ".passport", value);
            Preferences.Flush(toDisk: true);
        }
    }

    /// <inheritdoc cref="IAccounts.Device"/>
    public string Device => DeviceAt(_key);

    public string Player => Preferences.GetString(_key + ".player");

    public string Secret => Preferences.GetString(_key + ".secret");

    /// <summary>
    /// Those whom this machine was before it joined another one, and the present player. Nobody else could have them deleted. He goes last: without him the address isn't known any more.
    /// </summary>
    internal (string Player, string Secret)[] Players => Read(Former.Split('|').Append($"{Player}:{Secret}"));

    /// <summary>
    /// Those of them whom the service didn't know any more, the last one first. Its owner may have begun with another file, or an older copy, and put the right one back.
    /// </summary>
    internal (string Player, string Secret)[] Missing => Read(Former.Split('|').Where(static one => one.EndsWith(Missed, StringComparison.Ordinal)));

    /// <summary>Until now he was here only to meet a friend, as somebody of his own. The service may know him better by an address that it had before.</summary>
    internal bool IsGuest
    {
        get => IsGuestAt(_key);
        set => Preferences.Set(_key + ".guest", value ? "1" : "");
    }

    private string Former => Preferences.GetString(_key + ".former");

    /// <param name="wasMissed">The service doesn't know whom this machine has been there until now.</param>
    public void Remember(string player, string secret, bool wasMissed = false)
    {
        if (Secret.Length > 0 && Player != player)
        {
            Preferences.Set(_key + ".former", $"{Player}:{Secret}{(wasMissed ? Missed : "")}|{FormerWithout(player)}");
            // It stands for the old one.
            Preferences.Delete(_key + ".passport");
        }

        Preferences.Set(_key + ".player", player);
        Preferences.Set(_key + ".secret", secret);
        Preferences.Flush(toDisk: true);
    }

    /// <summary>
    /// Routers give a machine another address, and a service moves to another house. Its certificate tells, and nobody else can show it: whoever was known there still is.
    /// </summary>
    internal void FindAgain()
    {
        string print;
        lock (_lock) print = _print;
        if (Secret.Length > 0 && !IsGuest || print.Length == 0) return;
        // Many are vouched for: of them, only who was here before is the same one.
        var (beginning, end) = (print == Vouched ? $"{_key[..^_seat.Length]}{Replaced}" : Beginning, $"{_seat}.print");
        var before = Preferences.Keys.Where(key => key.StartsWith(beginning, StringComparison.Ordinal) && key.EndsWith(end, StringComparison.Ordinal) && Preferences.GetString(key) == print)
            .Select(static key => key[..^".print".Length]).Where(key => key != _key && Preferences.Has(key + ".secret")).OrderBy(IsGuestAt).FirstOrDefault();
        if (before is not null && (Secret.Length == 0 || !IsGuestAt(before)))
        {
            if (Secret.Length > 0) Preferences.Set(before + ".former", $"{Player}:{Secret}|{Former}|{Preferences.GetString(before + ".former")}");
            Move(before, _key);
        }

        IsGuest = false;
    }

    public void ForgetPlayer()
    {
        Preferences.Delete(_key + ".player");
        Preferences.Delete(_key + ".secret");
        Preferences.Flush(toDisk: true);
    }

    /// <summary>The service has.</summary>
    internal void Forget(string player)
    {
        if (player == Player) ForgetPlayer();
        else Preferences.Set(_key + ".former", FormerWithout(player));
        Preferences.Flush(toDisk: true);
    }

    /// <summary>Every address at which somebody of this machine is known.</summary>
    internal static string[] KnownAt(string seat)
    {
        var end = $"{seat}.secret";
        return [.. Preferences.Keys.Where(key => key.StartsWith(Beginning, StringComparison.Ordinal) && !key.Contains(Replaced) && key.EndsWith(end, StringComparison.Ordinal)).Select(key => key[Beginning.Length..^end.Length])];
    }

    /// <summary>
    /// The player agreed to whoever answers now. The old secret isn't shown to another service: he is somebody new there, or whom that one knows. Should the old
    /// one be back one day, he is whom he was.
    /// </summary>
    public void AcceptChange()
    {
        string before;
        lock (_lock)
        {
            if (_seen is null || _seen == _print) return;
            (before, _print) = (_print, _seen);
        }

        if (Secret.Length > 0)
        {
            var kept = $"{_key[..^_seat.Length]}{Replaced}{before}{_seat}";
            Preferences.Set(kept + ".print", before);
            Move(_key, kept);
        }

        KeepPrint();
    }

    internal static string DeviceAt(string service)
    {
        if (!Preferences.Has(InstallationKey))
        {
            Preferences.Set(InstallationKey, Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16)));
            Preferences.Flush();
        }

        return Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{Preferences.GetString(InstallationKey)} {service}")).AsSpan(0, 16));
    }

    private static bool IsGuestAt(string key) => Preferences.GetString(key + ".guest").Length > 0;

    private string FormerWithout(string player) => string.Join('|', Former.Split('|').Where(one => !one.StartsWith($"{player}:", StringComparison.Ordinal)));

    private static (string Player, string Secret)[] Read(IEnumerable<string> players) =>
        [.. players.Select(static one => one.Split(':')).Where(static one => one is [{ Length: > 0 }, { Length: > 0 }, ..]).Select(static one => (one[0], one[1]))];

    /// <summary>Who the player is at a service.</summary>
    private static void Move(string from, string to)
    {
        using (Preferences.Together())
            foreach (var part in (ReadOnlySpan<string>)[".player", ".secret", ".former", ".passport", ".guest"])
            {
                Preferences.Set(to + part, Preferences.GetString(from + part));
                Preferences.Delete(from + part);
            }

        Preferences.Flush(toDisk: true);
    }

    /// <summary>Called on any thread while a connection is made.</summary>
    internal bool Trusts(X509Certificate? certificate, SslPolicyErrors faults, X509Chain? chain = null)
    {
        if (certificate is null) return false;
        var others = faults & ~SslPolicyErrors.RemoteCertificateNameMismatch;
        var isTrusted = others == SslPolicyErrors.None || others == SslPolicyErrors.RemoteCertificateChainErrors && IsOnlyOutOfDate(chain);
        var isVouchedFor = isTrusted && others == faults;
        var whole = PrintOf(certificate.GetRawCertData());
        // Whoever comes by a number sees a certificate for a name, and every few months the next one. The name stays.
        var name = isTrusted && certificate is X509Certificate2 full ? full.GetNameInfo(X509NameType.DnsName, forIssuer: false) : "";
        var print = isVouchedFor ? Vouched : name.Length > 0 ? PrintOf(Encoding.UTF8.GetBytes(name)) : whole;
        lock (_lock)
        {
            _seen = print;
            // Earlier games have remembered the whole certificate also then.
            if (isVouchedFor || _print.Length == 0 || _print == whole) _print = print;
            return _print == print;
        }
    }

    /// <summary>Whoever has answered is no service. Where the player isn't known yet, the first one is still to come.</summary>
    internal void ForgetStranger()
    {
        if (Secret.Length > 0) return;
        lock (_lock) (_print, _seen) = ("", null);
        Preferences.Forget(_key + ".print");
    }

    private static string PrintOf(byte[] said) => Convert.ToHexString(SHA256.HashData(said));

    /// <summary>Its owner is late with the next one, or this machine's clock is wrong. It is nobody else for that.</summary>
    private static bool IsOnlyOutOfDate(X509Chain? chain) =>
        chain is { ChainStatus: { Length: > 0 } faults } && Array.TrueForAll(faults, static fault => fault.Status == X509ChainStatusFlags.NotTimeValid);

    /// <summary>On the game's thread, once a first call has got through.</summary>
    internal void KeepPrint()
    {
        lock (_lock)
        {
            if (_print.Length == 0 || Preferences.GetString(_key + ".print") == _print) return;
            Preferences.Set(_key + ".print", _print);
        }

        Preferences.Flush();
    }
}
