namespace Quellor.Engine;

/// <summary>
/// Brings every peer into the host's scene. A client is told of objects only once its own copy of the scene stands, so one
/// that joins late and one that loads slowly go the same way.
/// </summary>
public sealed class NetworkScenes
{
    private readonly NetworkManager _manager;
    private string _name = "";
    private int _number = 1;
    private bool _stands;

    internal NetworkScenes(NetworkManager manager) => _manager = manager;

    /// <summary>This peer begins to load a scene because the host said so (on the host: because it says so).</summary>
    public event Action<SceneLoad>? Loading;

    /// <summary>Host: a client has loaded the scene of this name and knows its objects.</summary>
    public event Action<ulong, string>? ClientLoaded;

    /// <summary>Host: that client has confirmed it; everything told so far has arrived there.</summary>
    public event Action<ulong>? ClientSynchronised;

    /// <summary>Host only: replaces the scene on every peer.</summary>
    public SceneLoad? Load(string name)
    {
        if (!_manager.IsServer) return null;
        if (Scenes.IsDefined(name)) Announce(name);
        return Begin(name);
    }

    internal void Reset() => (_name, _number, _stands) = ("", 1, false);

    /// <summary>Host: the session begins in the scene that is there.</summary>
    internal void Start()
    {
        _name = Scenes.Active.Name;
        _stands = true;
        SpawnScenery();
    }

    /// <summary>A scene has been loaded here, before its first frame.</summary>
    internal void Stands(Scene scene)
    {
        if (!_manager.IsListening) return;
        if (!_manager.IsServer)
        {
            if (scene.Name == _name) Report();
            return;
        }

        // Somebody loaded it past us: clients follow all the same.
        if (_stands || scene.Name != _name) Announce(scene.Name);
        _stands = true;
        SpawnScenery();
        foreach (var remote in _manager.Remotes.ToArray()) ShowIfReady(remote);
    }

    /// <summary>Host: leads a new client to where we are. One that shows the same scene already may keep it.</summary>
    internal void Invite(Remote remote) => Invite(remote, anew: false);

    /// <summary>Client: the host is elsewhere.</summary>
    internal void Follow(NetReader from)
    {
        _name = from.Text();
        _number = from.Int();
        var anew = from.Bool();
        from.Finish();
        if (_name.Length == 0 || (!anew && Scenes.Active.Name == _name)) Report();
        else if (Scenes.IsDefined(_name)) Begin(_name);
        else throw new BadMessageException($"the host is in a scene \"{_name}\", which isn't here");
    }

    /// <summary>Host: a client's scene stands.</summary>
    internal void Loaded(Remote remote, NetReader from)
    {
        remote.SceneNumber = from.Int();
        remote.SceneHash = from.UInt();
        from.Finish();
        ShowIfReady(remote);
    }

    /// <summary>Host: a client confirms what it was told. If the host has moved on meanwhile, that was about the last scene.</summary>
    internal void Synchronised(Remote remote)
    {
        if (remote.Watches) Event.Raise(ClientSynchronised, remote.ClientId, nameof(ClientSynchronised));
    }

    private SceneLoad Begin(string name)
    {
        var load = Scenes.Load(name);
        Event.Raise(Loading, load, nameof(Loading));
        return load;
    }

    private void Announce(string name)
    {
        _name = name;
        _number++;
        _stands = false;
        foreach (var remote in _manager.Remotes)
        {
            _manager.LetWatch(remote, false);
            if (remote.Approved) Invite(remote, anew: true);
        }
    }

    private void Invite(Remote remote, bool anew)
    {
        var message = _manager.Open(Message.LoadScene);
        message.Text(_name);
        message.Int(_number);
        message.Bool(anew);
        _manager.Tell(remote, message);
    }

    /// <summary>Client: the scene stands. Whatever outlived the last one will be told anew.</summary>
    private void Report()
    {
        _manager.Objects.Clear();
        var message = _manager.Open(Message.SceneLoaded);
        message.Int(_number);
        message.UInt(NetworkScenery.IsAsBuilt ? NetworkScenery.Hash : ~NetworkScenery.Hash);
        _manager.Tell(_manager.Remotes[0], message);
    }

    private void ShowIfReady(Remote remote)
    {
        if (!_stands || remote.Watches || !remote.Approved || remote.SceneNumber != _number) return;
        if (remote.SceneHash != NetworkScenery.Hash)
        {
            Renew(remote);
            return;
        }

        _manager.Objects.Show(remote);
        _manager.LetWatch(remote, true);
        Event.Raise(ClientLoaded, remote.ClientId, _name, nameof(ClientLoaded));
    }

    /// <summary>The client kept a scene that is no longer as it was built. A fresh one must fit.</summary>
    private void Renew(Remote remote)
    {
        if (remote.RenewedScene == _number)
        {
            _manager.Drop(remote, $"its scene \"{_name}\" is a different one");
            return;
        }

        remote.RenewedScene = _number;
        Invite(remote, anew: true);
    }

    private void SpawnScenery()
    {
        foreach (var target in NetworkScenery.All)
            if (target.Exists() && !target.IsSpawned) target.Spawn();
    }
}
