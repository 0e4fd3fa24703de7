using System.IO.Pipelines;
using Game.Common.Protocol;
using GameServer.Connections;
using Microsoft.AspNetCore.Connections;

namespace GameServer.Tests;

public class PlayerConnectionTests
{
    // The buffer size of the server's real connections.
    private const int MaxBufferedBytes = 0x10000;

    /// <summary>Clients that keep sending requests without reading must not fill the memory, whatever the size of the replies.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(300)]
    [InlineData(30_000)]
    public void ClientsThatDontReadCostAtMostThreeMegabytes(int length)
    {
        var answers = new Pipe(new PipeOptions(pauseWriterThreshold: MaxBufferedBytes, useSynchronizationContext: false));
        var context = new Context { Transport = new DuplexPipe(new Pipe().Reader, answers.Writer) };
        var connection = new PlayerConnection(context);
        _ = connection.RunAsync(static _ => ValueTask.CompletedTask);
        var answer = new PlayerMessage.AccountSignInS2C { Token = new string('x', length) };
        connection.Send(answer);

        // The connection keeps its buffers until the client reads, so nearly everything that is allocated stays in memory.
        var before = GC.GetAllocatedBytesForCurrentThread();
        while (!context.IsAborted)
            connection.Send(answer);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 100_000, 3_000_000);
    }

    /// <summary>Notices at once that the connection was aborted. Events would have to wait for a free thread.</summary>
    private sealed class Context : DefaultConnectionContext
    {
        public bool IsAborted { get; private set; }

        public override void Abort(ConnectionAbortedException abortReason)
        {
            IsAborted = true;
            base.Abort(abortReason);
        }
    }

    private sealed record DuplexPipe(PipeReader Input, PipeWriter Output) : IDuplexPipe;
}
