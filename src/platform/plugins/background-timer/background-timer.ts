import { registerWithFallback } from '../register-with-fallback';

/** Known to the phone's half of the application; no screen uses it. */
export interface BackgroundTimerPlugin {
  checkPermissions(): Promise<unknown>;
  requestPermissions(): Promise<unknown>;
  getCurrentPosition(): Promise<unknown>;
  startTimer(options: unknown, callback: unknown): Promise<unknown>;
  cancelTimer(id: unknown): Promise<unknown>;
}

registerWithFallback<BackgroundTimerPlugin>(
  'BackgroundTimer',
  async () => new (await import('./background-timer-web')).BackgroundTimerWeb(),
);
