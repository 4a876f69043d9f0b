/*
 * Prints the wall, thread, process-wide, JIT and collector milliseconds since the previous call if
 * more than 8 ms of wall time passed; each call then sets a new baseline, and an empty name does
 * only that.
 */
using System.Diagnostics; using System.Runtime.InteropServices;
namespace Quellor.Engine;
public static class Mark {
  [DllImport("libc", EntryPoint = "clock_gettime")] static extern int CG(int c, [Out] long[] t);
  static double C(int c) { var t = new long[2]; CG(c, t); return t[0]*1e3+t[1]/1e6; }
  static double w, p, a, j; static TimeSpan g;
  public static void At(string what) {
    var (W,P,A,J,G)=(C(1),C(3),C(2),System.Runtime.JitInfo.GetCompilationTime(true).TotalMilliseconds,GC.GetTotalPauseDuration());
    if (what != "" && W-w > 8) Console.WriteLine($"MARK {what,-28} wall {W-w,6:0} thread {P-p,6:0} all {A-a,6:0} jit {J-j,5:0} gc {(G-g).TotalMilliseconds:0}");
    (w,p,a,j,g)=(C(1),C(3),C(2),J,G);
  }
}
