import { EnumDistanceUnit } from '../../core/entities/enums/reports/enum-distance-unit';

/** What the request indicator and the menu's counter show of the request queue. */
export interface RequestQueueStatus {
  /** Web-service names of the requests that wait, in their order. */
  readonly requests: readonly string[];
  /** How many of them wait for one that the server fails to take. */
  readonly numOfHeldUp?: number;
  readonly currentRequest: string;
  /** The local database holds changes that no synchronisation has carried yet. */
  readonly localChanges: boolean;
  readonly latestRequestStatus: RequestStatus;
}

/** "proceed" while a run sends, "fail" after a run stopped on a failure. */
export type RequestStatus = 'idle' | 'proceed' | 'fail';

export interface TrackingOptions {
  /** Seconds; 0 means that nothing is tracked. */
  readonly trackingInterval: number;
  /** Metres. */
  readonly distanceFilter: number;
}

export enum PictureQuality {
  MIN = 10,
  LOW = 25,
  MEDIUM = 50,
  HIGH = 75,
  MAX = 100,
}

/** The settings of the device and its status, kept from one start to the next. */
export interface AppStateModel {
  readonly navigationApp: string;
  readonly requestQueue: RequestQueueStatus;
  /** Nobody is logged in while it is empty. */
  readonly activeResource: string;
  readonly serverUrl: string;
  readonly isLivePreviewActive: boolean;
  /** The address that the router follows. */
  readonly currentPage: string;
  readonly scrollPositionY: number;
  readonly currentTrackingOptions: TrackingOptions;
  readonly pictureQuality: number;
  /** An ISO text; read back as a date after a restart. */
  readonly lastStateChangeTimestamp: string | Date;
  readonly serverIp: string;
  readonly serverPort: number;
  readonly language: string;
  readonly ssl: boolean;
  readonly pushToken: string;
  readonly deviceId: string;
  readonly distanceUnit: EnumDistanceUnit;
  readonly lastMobileDataSync?: Date;
}

export const defaultAppState: AppStateModel = {
  navigationApp: '',
  requestQueue: { requests: [], currentRequest: '', localChanges: false, latestRequestStatus: 'idle' },
  activeResource: '',
  serverUrl: '',
  isLivePreviewActive: false,
  currentPage: '',
  scrollPositionY: 0,
  currentTrackingOptions: { trackingInterval: 0, distanceFilter: 0 },
  pictureQuality: PictureQuality.MEDIUM,
  lastStateChangeTimestamp: '',
  serverIp: '',
  serverPort: 0,
  language: '',
  ssl: false,
  pushToken: '',
  deviceId: '',
  distanceUnit: EnumDistanceUnit.enumdistanceunit_kilometer,
  lastMobileDataSync: undefined,
};

/** What a logout leaves as it is. */
export const keptAtLogout = [
  'activeResource',
  'serverUrl',
  'serverPort',
  'serverIp',
  'ssl',
  'navigationApp',
  'pictureQuality',
  'language',
  'distanceUnit',
] as const satisfies (keyof AppStateModel)[];
