namespace Quellor.Desktop;

/// <summary>The device that the command line asks to pretend.</summary>
internal static class Pretended
{
    private const string Switch = "--phone";

    /// <param name="device">Null for the machine as it is.</param>
    /// <returns>False, with a word about it, when nobody knows such a device.</returns>
    public static bool TryRead(string[] arguments, out DeviceProfile? device)
    {
        device = null;
        if (NameOf(arguments) is not { } name || DeviceProfile.Simulated.TryGetValue(name, out device)) return true;
        Console.Error.WriteLine($"There is no device \"{name}\". There are: {string.Join(", ", DeviceProfile.Simulated.Keys.Select(known => known.Length > 0 ? $"{Switch}={known}" : Switch))}.");
        return false;
    }

    /// <summary>As it stands behind the switch; null without one.</summary>
    public static string? NameOf(string[] arguments) =>
        arguments.FirstOrDefault(IsSwitch)?[Switch.Length..].TrimStart('=');

    public static bool IsSwitch(string argument) => argument == Switch || argument.StartsWith(Switch + "=", StringComparison.Ordinal);
}
