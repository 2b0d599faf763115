import type { PluginListenerHandle } from '@capacitor/core';

export interface DeviceActionsPlugin {
  lockOrientation(options: { orientation: string }): Promise<void>;
  keepScreenOn(options: { enable: boolean }): Promise<void>;
  addListener(
    event: 'logMessage',
    listener: (message: DeviceLogMessage) => void,
  ): Promise<PluginListenerHandle>;
}

/** A line that the native side of the application wants in the log. */
export interface DeviceLogMessage {
  readonly message: string;
  readonly timestamp: string | number;
}
