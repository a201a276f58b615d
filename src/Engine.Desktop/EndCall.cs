using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop;

/// <summary>
/// Ends the game cleanly when the system asks for it: at logout, when the terminal is closed, or after Ctrl+C. It saves as if the window had been
/// closed. A second request ends it at once.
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
