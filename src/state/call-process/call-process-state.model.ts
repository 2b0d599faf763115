import type { PackageListEntry } from './package-list-entry';

/** What the steps of a call collect, kept from one screen and one start to the next. */
export interface CallProcessStateModel {
  /** By the number of the call; 0 stands for work without one. */
  readonly calls: Readonly<Record<string, CallProcessRecord>>;
}

export interface CallProcessRecord {
  /** The call was on the way, or further, in this visit. */
  readonly wasUnderWay?: boolean;
  /** When the technician has postponed the call himself. Milliseconds: no text becomes a date after a logout. */
  readonly postponedAt?: number;
  readonly packageList?: readonly PackageListEntry[];
  readonly processStats?: Partial<ProcessStats>;
  readonly prepared?: readonly Preparation[];
  /** By the number of the position: the delivery of which was last said how much the customer keeps. */
  readonly delivered?: Deliveries;
  /** The number of the depot stop where its packages are loaded. */
  readonly loadedAt?: number;
}

export type Deliveries = Readonly<Record<number, Delivery>>;

export interface Delivery {
  readonly amount: number;
  /** Of one unit. */
  readonly price: number;
}

/** What the application fills in once for each visit. From then on it is the technician's. */
export type Preparation = 'articles' | 'packages';

export interface ProcessStats {
  readonly scanStats: ScanStats;
}

/** How the packages of a call were identified. */
export interface ScanStats {
  readonly scanned: readonly string[];
  readonly manual: readonly string[];
  /** Seconds. */
  readonly duration: number;
}

export const defaultCallProcessState: CallProcessStateModel = { calls: {} };

export const defaultProcessStats: ProcessStats = { scanStats: { scanned: [], manual: [], duration: 0 } };
