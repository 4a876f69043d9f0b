namespace Quellor;

/// <summary>Rules that the service keeps, as players mustn't: gift codes, invitations.</summary>
public interface IScripts
{
    /// <summary>One try. Answers with what the script said, as JSON.</summary>
    /// <param name="args">A JSON object.</param>
    Task<Answer<string>> Call(string script, string action, string args);
}
