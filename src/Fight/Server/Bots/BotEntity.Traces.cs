/*
 * Logs changes in a bot's goal, direction and shooting by comparing new values with remembered
 * ones. The behaviour's steps store markers and flags as they run, and Step calls TraceMovement
 * last, so only the final marker of a step is logged. Shoot doesn't read _canShoot, so setting it
 * doesn't hold back fire.
 */
namespace Game.Server.Fight.Bot;

// Trace logs for developers. They cost nothing unless this log level is enabled.
public sealed partial class BotEntity
{
    private const float MinTurn = 0.001f;

    private string _moveDebugMarker = "NULL";
    private string _moveDebugMarkerOld = "NULL";
    private Vector2 _walkAxis;
    private Vector2 _oldWalkAxis;
    private bool _canShoot;
    private bool _isShooting;

    private static new ILogger Log => field ??= LogManager.GetLogger<BotEntity>();

    private static bool IsTraced => Log.IsEnabled(LogLevel.Trace);

    public void SetDebugMarker(string marker) => _moveDebugMarker = marker;

    public void SetCanShoot(bool canShoot, string reason)
    {
        if (_canShoot == canShoot)
            return;
        _canShoot = canShoot;
        if (IsTraced)
            Log.Trace((canShoot ? "NOW SHOOTING " : "CANT SHOOT ") + reason);
    }

    private void TraceMovement()
    {
        if (!IsTraced)
            return;
        var turn = _walkAxis - _oldWalkAxis;
        if (Math.Abs(turn.x) > MinTurn && Math.Abs(turn.y) > MinTurn)
        {
            // Replaced only when a turn is logged, so small turns add up until they are large
            // enough on both axes.
            _oldWalkAxis = _walkAxis;
            Log.Trace($"MOVING TO ::: ${_walkAxis}");
        }
        if (_moveDebugMarker != _moveDebugMarkerOld)
        {
            _moveDebugMarkerOld = _moveDebugMarker;
            Log.Trace("MOVING TARGET WAS CHANGED : " + _moveDebugMarker);
        }
    }

    private void TraceShooting(bool isShooting)
    {
        if (_isShooting == isShooting)
            return;
        // Kept up to date even without tracing, so that a log enabled later starts from the
        // current state.
        _isShooting = isShooting;
        if (IsTraced)
            Log.Trace($"Shooting ! {isShooting} {(isShooting ? "Manual_Shooting" : "ABSENT")}");
    }
}
