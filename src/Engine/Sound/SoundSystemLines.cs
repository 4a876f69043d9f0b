using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>Where there is no sound card, Linux's sound library prints a dozen lines for whoever builds sound libraries. Players need none.</summary>
internal static unsafe class SoundSystemLines
{
    public static void Silence()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libasound.so.2", out var library)) return;
        if (NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var set))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void>, int>)set)(&Ignore);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format) { }
}
