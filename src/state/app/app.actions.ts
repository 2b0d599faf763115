import type { EnumDistanceUnit } from '../../core/entities/enums/reports/enum-distance-unit';
import type { RequestQueueStatus } from './app-state.model';

/** What a configuration link carries. */
export interface ConfigLinkData {
  readonly URL: string;
  readonly Server: string;
  readonly Port: number;
  readonly FMExtID: string;
  readonly Locale: string;
  readonly SSL: boolean;
}

/** Has no handler: the reset of all stores stands in the store's plug-in for it. */
export class Logout {
  static readonly type = '[AppState] Logout';
}

export class SetLivePreviewActive {
  static readonly type = '[AppState] SetLivePreviewActive';
  constructor(readonly isLivePreviewActive: boolean) {}
}

export class SetNavigationApp {
  static readonly type = '[AppState] SetNavigationApp';
  constructor(readonly appName: string) {}
}

export class SetRequestQueueStatus {
  static readonly type = '[AppState] RequestQueue';
  constructor(readonly queueStatus: RequestQueueStatus) {}
}

export class NavigatePage {
  static readonly type = '[AppState] Navigate Page';
  constructor(readonly url: string) {}
}

export class SetActiveResource {
  static readonly type = '[AppState] Set Active Resource';
  constructor(readonly resourceID: string) {}
}

export class SetPictureQuality {
  static readonly type = '[AppState] Set Picture Quality';
  constructor(readonly pictureQuality: number) {}
}

export class SetServerUrl {
  static readonly type = '[AppState] Set Server Url';
  constructor(readonly serverUrl: string) {}
}

export class SetCurrentTrackingInterval {
  static readonly type = '[AppState] Set Current Tracking Interval';
  constructor(
    readonly trackingInterval: number,
    readonly distanceFilter: number,
  ) {}
}

export class SetAppSettings {
  static readonly type = '[AppState] SetAppSettings';
  constructor(readonly configLinkData: ConfigLinkData) {}
}

export class SetLastStateChangeTimestamp {
  static readonly type = '[AppState] Set Last State Change Timestamp';
  constructor(readonly timestamp: string) {}
}

export class SetLastMobileDataSync {
  static readonly type = '[AppState] Set last mobileData Sync timestamp';
  constructor(readonly date: Date) {}
}

export class SetDistanceUnit {
  static readonly type = '[AppState] Set distance unit';
  constructor(readonly distanceUnit: EnumDistanceUnit) {}
}

export class SetPushToken {
  static readonly type = '[AppState] Set push token';
  constructor(readonly pushToken: string) {}
}

export class SetLanguage {
  static readonly type = '[AppState] Set language';
  constructor(readonly languageTag: string) {}
}

export class SetDeviceId {
  static readonly type = '[AppState] Set device id';
  constructor(readonly deviceId: string) {}
}
