using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>
/// Whoever taps SHIFT five times is asked by Windows whether its keys should stick, and two more questions come when other keys are held: in the middle of a fight, before
/// the game. While he plays, these shortcuts rest. Whoever has switched such help on keeps all of it.
/// </summary>
public sealed partial class HelpShortcuts : IDisposable
{
    private const uint IsOn = 1, ByShortcut = 4, Asks = 8;

    /// <summary>What Windows calls reading and writing sticky keys, sounds for toggles, and filtered keys, and how many numbers each of them has: its size, its flags, and others.</summary>
    private static readonly (uint Read, uint Write, int Numbers)[] Helps = [(0x3A, 0x3B, 2), (0x34, 0x35, 2), (0x32, 0x33, 6)];

    private readonly Settings _system;
    private readonly uint[]?[] _before = new uint[]?[Helps.Length];
    private bool _rest;

    public HelpShortcuts() : this(Ask) { }

    internal HelpShortcuts(Settings system) => _system = system;

    /// <returns>False when it can't be done.</returns>
    internal delegate bool Settings(uint action, uint[] numbers);

    /// <summary>Each frame. Other programs have them back at once.</summary>
    public void Follow()
    {
        if (_rest != Device.Focused) Rest(Device.Focused);
    }

    public void Dispose() => Rest(false);

    private void Rest(bool rest)
    {
        _rest = rest;
        foreach (var (i, help) in Helps.Index())
        {
            if (_before[i] is { } before) _system(help.Write, before);
            _before[i] = null;
            if (!rest) continue;
            var now = new uint[help.Numbers];
            now[0] = (uint)(now.Length * sizeof(uint));
            if (!_system(help.Read, now) || (now[1] & IsOn) != 0 || (now[1] & ByShortcut) == 0) continue;
            _before[i] = [.. now];
            now[1] &= ~(ByShortcut | Asks);
            _system(help.Write, now);
        }
    }

    /// <summary>Until the player logs out: nothing is written down, should the game end without a word.</summary>
    private static bool Ask(uint action, uint[] numbers) => SetOrGet(action, numbers[0], numbers, 0);

    [LibraryImport("user32.dll", EntryPoint = "SystemParametersInfoW")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool SetOrGet(uint action, uint size, [In, Out] uint[] numbers, uint announces);
}
