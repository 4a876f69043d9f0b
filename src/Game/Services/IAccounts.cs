namespace Quellor;

/// <summary>Who plays, as the online service knows him. He needs no more than a first <see cref="SignIn"/> for it.</summary>
public interface IAccounts
{
    /// <summary>The signed-in player's lasting id; empty while nobody is signed in.</summary>
    string Player { get; }

    /// <summary>
    /// This installation, as only the present service knows it: says nothing of the machine, and no two services could compare it. Empty while none is known.
    /// </summary>
    string Device { get; }

    /// <summary>Not by a time that ran out, which signs in anew by itself.</summary>
    Signal SignedOut { get; }

    /// <summary>As the player this machine remembers, or as a new one. Done at once when somebody is signed in.</summary>
    Task<Answer<Account>> SignIn();

    /// <summary>As the player whom a one-time code of the games service stands for.</summary>
    Task<Answer<Account>> SignInWith(string code);

    /// <summary>From now on the games service's identity stands for the signed-in player. <see cref="OnlineError.AlreadyLinked"/>: it has one.</summary>
    Task<Answer<Account>> Link(string code);

    /// <summary>The service adds digits that make the name his alone: RAVEN#4821.</summary>
    Task<Answer<Account>> Rename(string name);

    /// <summary>This machine forgets him, too.</summary>
    void SignOut();

    /// <summary>Addresses of all services that know a player of this machine, also of those that it no longer uses.</summary>
    string[] KnownAt();

    /// <summary>The service at this address forgets everybody whom this machine has been there. Who is gone already is no fault.</summary>
    Task<Answer<Done>> DeleteAt(string address);
}
