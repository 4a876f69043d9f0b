namespace Quellor.Engine;

/// <summary>The first byte of every message: what it is about, and which way it goes.</summary>
internal enum Message : byte
{
    /// <summary>Client to host, first of all: who I am and what I speak.</summary>
    Hello,

    /// <summary>Host to client: you are in, and this is your number.</summary>
    Welcome,

    /// <summary>Host to client: show this scene.</summary>
    LoadScene,

    /// <summary>Client to host: the scene stands.</summary>
    SceneLoaded,

    /// <summary>Host to client: you know everything now. Client to host: so I do.</summary>
    Synchronised,

    Spawn,
    Despawn,
    Owner,

    /// <summary>Both ways: changed values of one object.</summary>
    Values,

    /// <summary>Both ways: where moving things are. Unreliable.</summary>
    Poses,

    /// <summary>Both ways: a call on a component.</summary>
    Call,

    /// <summary>Both ways: something said that belongs to no object.</summary>
    Announcement,
}
