using System.IO.Pipelines;
using Game.Common.Protocol;
using GameServer.Connections;
using Microsoft.AspNetCore.Connections;

namespace GameServer.Tests;

public class PlayerConnectionTests
{
    // As much as the server's own lines keep before they wait for the client.
    private const int MostInLine = 0x10000;

    /// <summary>Whoever asks on and on and never reads must not fill the memory of all, whatever the answers are.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(300)]
    [InlineData(30_000)]
    public void NobodyMakesTheServerKeepMoreThanThreeMegabytesForHim(int length)
    {
        var answers = new Pipe(new PipeOptions(pauseWriterThreshold: MostInLine, useSynchronizationContext: false));
        var context = new Context { Transport = new Line(new Pipe().Reader, answers.Writer) };
        var connection = new PlayerConnection(context);
        _ = connection.RunAsync(static _ => ValueTask.CompletedTask);
        var answer = new PlayerMessage.AccountSignInS2C { Token = new string('x', length) };
        connection.Send(answer);

        // Nothing comes back from the line, so that all that is taken is kept.
        var before = GC.GetAllocatedBytesForCurrentThread();
        while (!context.IsAborted)
            connection.Send(answer);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 100_000, 3_000_000);
    }

    /// <summary>Others hear of the end only when a thread has time for it.</summary>
    private sealed class Context : DefaultConnectionContext
    {
        public bool IsAborted { get; private set; }

        public override void Abort(ConnectionAbortedException abortReason)
        {
            IsAborted = true;
            base.Abort(abortReason);
        }
    }

    private sealed record Line(PipeReader Input, PipeWriter Output) : IDuplexPipe;
}
