using System.Net;

namespace Quellor;

/// <summary>
/// Which service this game uses: the one whose address the player has given, or else whichever is found on this machine or in his own network. In a
/// café anybody can answer, so what was only found gets rooms, friends and presence, and nothing that has to be true or kept.
/// </summary>
public sealed class ServicePlace
{
    private const string Key = "quellor.online.service";
    private const int Patience = 700;

    /// <summary>Seconds until somebody is looked for again.</summary>
    private const double Rest = 20;

    private static (string Text, ServiceAddress? Address) _parsed = ("", null);

    private static ServiceAddress? _tried;

    private readonly ServiceAddress? _always;
    private Task<ServiceAddress?>? _looking;
    private ServiceAddress? _found;
    private double _restsUntil;

    /// <param name="always">For guests and tests: this one, whatever the player has set.</param>
    public ServicePlace(ServiceAddress? always = null) => _always = always;

    /// <summary>As the player gave it, or the one that is tried for him; null when there is neither.</summary>
    public static ServiceAddress? Chosen
    {
        get
        {
            if (_tried is not null) return _tried;
            // Features ask in every frame whether there is a service.
            var text = Preferences.GetString(Key);
            if (text != _parsed.Text) _parsed = (text, ServiceAddress.Parse(text));
            return _parsed.Address;
        }

        set
        {
            _tried = null;
            if (value is null) Preferences.Delete(Key);
            else Preferences.Set(Key, value.ToString());
            Preferences.Flush();
        }
    }

    /// <summary>It isn't the player's own choice.</summary>
    public bool IsFixed => _always is not null;

    /// <summary>Saves, codes and trusted time may go there.</summary>
    public bool IsConfirmed => _always is not null || Chosen is not null;

    /// <summary>Known without looking; null while nobody has been found.</summary>
    public ServiceAddress? Known => _always ?? Chosen ?? _found;

    /// <summary>
    /// Stands in for <see cref="Chosen"/> until that is set, or null is tried. Nothing of it is kept: whoever ends the game before it has answered has his own
    /// the next time.
    /// </summary>
    public static void Try(ServiceAddress? service) => _tried = service;

    /// <summary>Null when there is nobody. Several who ask at once wait for one search.</summary>
    public Task<ServiceAddress?> Find()
    {
        if (Known is { } known) return Task.FromResult<ServiceAddress?>(known);
        if (_looking is { IsCompleted: false }) return _looking;
        if (Clock.RealTime < _restsUntil || Device.Profile.Network == NetworkReach.None) return Task.FromResult<ServiceAddress?>(null);
        return _looking = Look();
    }

    /// <summary>
    /// Whoever was found doesn't answer. He may have another address by now, or this machine be in another house; until somebody else answers, he stays
    /// the one to ask.
    /// </summary>
    internal void LookAgain()
    {
        if (IsConfirmed || _found is null || _looking is { IsCompleted: false } || Clock.RealTime < _restsUntil || Device.Profile.Network == NetworkReach.None) return;
        _looking = Look();
    }

    private async Task<ServiceAddress?> Look()
    {
        // This machine first. Each network by itself, as some systems ask only one of them when all are meant, and that may be one of virtual machines.
        var near = await Task.Run(() => RelayProbe.FindNear([IPAddress.Loopback, .. LanNet.Targets(near: false, gateways: false)], ServiceAddress.UsualPort + 1, Patience));
        _restsUntil = Clock.RealTime + Rest;
        return near is { } service ? _found = new ServiceAddress(service.Address.ToString(), service.Port) : null;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _tried = null;
}
