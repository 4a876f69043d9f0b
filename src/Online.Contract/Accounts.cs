namespace Quellor.Contract;

/// <summary><c>POST accounts</c>: a new player. Only his game knows the secret.</summary>
public sealed record NewAccount(string Player, string Secret, string Token);

/// <summary><c>POST tokens</c>: who is there, by his secret or by a one-time code of his passport. With a code, the secret tells who this machine was before.</summary>
public sealed record SignIn(string? Player = null, string? Secret = null, string? Code = null);

/// <summary>Good for an hour. The secret comes along when a passport's code brought somebody to a machine that didn't know it.</summary>
public sealed record SignedIn(string Player, string Token, string? Secret = null);

/// <summary><c>GET me</c>.</summary>
/// <param name="Name">"RAVEN#4821"; empty before the first <c>PUT me/name</c>.</param>
/// <param name="Passport">The identity that he is linked to; empty without one.</param>
public sealed record Account(string Player, string Name, string Passport);

/// <summary><c>PUT me/name</c>: the service adds the digits and answers with an <see cref="Account"/>.</summary>
public sealed record NewName(string Name);

/// <summary><c>POST passports</c>: an identity that outlives a machine. Who knows its secret gets one-time codes for it.</summary>
public sealed record Passport(string Id, string Secret);

/// <summary><c>POST passports/codes</c>: good for one machine, for ten minutes. Typed on a second machine, it takes the identity over there.</summary>
public sealed record PassportCode(string Code)
{
    public const int Length = 8;
}

/// <summary><c>PUT me/link</c>: the signed-in player is whom this passport stands for from now on.</summary>
public sealed record Link(string Code);
