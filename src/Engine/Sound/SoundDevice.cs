using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Hosting;
using Raylib_cs;

namespace Engine.Sound;

/// <summary>The sound card. Opening it can take long or fail, and it can be unplugged. The game then continues without sound.</summary>
internal static unsafe partial class SoundDevice
{
    /// <summary>A sound card that hasn't requested samples for this time is considered lost, in seconds.</summary>
    private const float RequestTimeout = 1f;

    /// <summary>
    /// The time until the next search for a sound card, in seconds, since headphones can be plugged in at any time. It doubles after each failure.
    /// </summary>
    private const float RetryInterval = 10f;

    // In seconds. Some sound systems leak a little memory with each search, so searches become rarer up to this interval.
    private const float MaxRetryInterval = 80f;

    private static Mixer? _mixer;
    private static Task _opening = Task.CompletedTask;
    private static AudioStream _stream;
    private static bool _isOpen;
    private static bool _isWanted;
    private static bool _isMissing;
    private static float _silence;
    private static float _retryInterval = RetryInterval;

    /// <summary>Whether a sound card is playing the output of the mixer.</summary>
    public static bool IsPlaying => _isOpen && _silence < RequestTimeout;

    public static void Open(Mixer mixer)
    {
        (_mixer, _isWanted) = (mixer, true);
        _opening = Task.Run(Open);
    }

    /// <summary>Searches for a sound card again if there is none or it was lost.</summary>
    public static void Step(float deltaTime)
    {
        // Long frames mustn't count as a timeout of the sound card.
        _silence += MathF.Min(deltaTime, 0.1f);
        if (!_isWanted || _silence < _retryInterval || !_opening.IsCompleted)
            return;
        (_silence, _retryInterval) = (0f, Math.Min(_retryInterval * 2f, MaxRetryInterval));
        _opening = Task.Run(static () =>
        {
            Release();
            Open();
        });
    }

    public static void Close()
    {
        _isWanted = false;
        // The timeouts keep a hanging sound system from blocking the exit of the program.
        if (_opening.Wait(TimeSpan.FromSeconds(1)))
            Task.Run(Release).Wait(TimeSpan.FromSeconds(1));
    }

    private static void Release()
    {
        if (!_isOpen)
            return;
        _isOpen = false;
        Raylib.UnloadAudioStream(_stream);
        Raylib.CloseAudioDevice();
    }

    private static void Open()
    {
        try
        {
            if (OperatingSystem.IsLinux())
                SilenceSystem();
            NativeLog.TakeOver();
            Raylib.InitAudioDevice();
            if (!Raylib.IsAudioDeviceReady())
            {
                if (!_isMissing)
                    EngineLog.Info(typeof(SoundDevice), "There is no sound card, the game is silent until there is one.");
                _isMissing = true;
                return;
            }
            _stream = Raylib.LoadAudioStream(Mixer.Rate, 32, 2);
            Raylib.SetAudioStreamCallback(_stream, &Fill);
            Raylib.PlayAudioStream(_stream);
            (_silence, _retryInterval) = (0f, RetryInterval);
            _isOpen = true;
            if (_isMissing)
                EngineLog.Info(typeof(SoundDevice), "There is a sound card now.");
            _isMissing = false;
        }
        catch (Exception error)
        {
            // The game continues without sound.
            EngineLog.Error(typeof(SoundDevice), "The sound card can't be used", error);
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames)
    {
        _silence = 0f;
        _mixer!.Render(new Span<float>(buffer, (int)frames * 2));
    }

    /// <summary>Suppresses the messages of the sound system, which writes dozens of lines to the console if there is no card.</summary>
    private static void SilenceSystem()
    {
        try
        {
            _ = SetErrorHandler(&Ignore);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Without this library, nothing writes to the console.
        }
    }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetErrorHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format)
    {
    }
}
