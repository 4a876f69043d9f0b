namespace Quellor;

/// <summary>What a phone brings to show advertisements with. An answer that never comes counts as false.</summary>
public interface IAdKit
{
    /// <param name="minor">He may be under 18: nothing personal, and nothing for adults.</param>
    Task<bool> Start(bool minor);

    /// <summary>Takes the place of what is loaded.</summary>
    Task<bool> Load(bool minor);

    Task<AdResult> Show();
}

/// <summary>What a phone brings to ask the player whether he agrees.</summary>
public interface IAdConsent
{
    /// <summary>By his last answer, or because nobody has to ask.</summary>
    bool MayRequest { get; }

    /// <summary>Nothing is left to ask him.</summary>
    bool IsAnswered { get; }

    bool OptionsRequired { get; }

    /// <summary>Asks if that is needed. True once it is known.</summary>
    Task<bool> Ask(bool minor);

    /// <summary>Lets him change his answer.</summary>
    Task<bool> ShowOptions();
}
