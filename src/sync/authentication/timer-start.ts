/** Starts what runs by the clock while someone is logged in. The application's start provides it. */
export abstract class TimerStart {
  abstract initTimerServices(): void;
}
