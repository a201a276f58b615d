using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop;

/// <summary>
/// The system ends the program: somebody logs out, closes the terminal or presses Ctrl+C in it. The game then leaves as if its window had
/// been closed, and saves. Whoever calls twice does not wait for it.
/// </summary>
internal sealed class EndCall : IDisposable
{
    private readonly PosixSignalRegistration[] signals;
    private volatile bool hasCome;

    public EndCall() => signals =
        [.. new[] { PosixSignal.SIGTERM, PosixSignal.SIGHUP, PosixSignal.SIGINT }.Select(signal => PosixSignalRegistration.Create(signal, Hear))];

    public bool HasCome => hasCome;

    private void Hear(PosixSignalContext call) => (call.Cancel, hasCome) = (!hasCome, true);

    public void Dispose()
    {
        foreach (PosixSignalRegistration signal in signals) signal.Dispose();
    }
}
