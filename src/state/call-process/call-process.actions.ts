import type {
  CallProcessStateModel,
  Deliveries,
  Preparation,
  ProcessStats,
} from './call-process-state.model';
import type { PackageListEntry } from './package-list-entry';

export class SetPackageList {
  static readonly type = '[CallProcessState] Set package list';
  constructor(readonly packageList: readonly PackageListEntry[]) {}
}

export class UpdatePackageStatus {
  static readonly type = '[CallProcessState] Update package status';
  constructor(
    readonly packageId: string,
    readonly updatedPackage: Partial<PackageListEntry>,
  ) {}
}

export class UpdateProcessStats<Name extends keyof ProcessStats = keyof ProcessStats> {
  static readonly type = '[CallProcessState] Update process stats';
  constructor(
    readonly statName: Name,
    readonly statData: ProcessStats[Name],
  ) {}
}

/** The preparation isn't done again in this visit. */
export class NotePreparation {
  static readonly type = '[CallProcessState] Note preparation';
  constructor(
    readonly callNr: number,
    readonly preparation: Preparation,
  ) {}
}

export class NoteLoading {
  static readonly type = '[CallProcessState] Note loading';
  constructor(
    readonly depotNr: number,
    readonly callNrs: readonly number[],
  ) {}
}

/** Other positions of the call stay. */
export class NoteDelivered {
  static readonly type = '[CallProcessState] Note delivered';
  constructor(
    readonly callNr: number,
    readonly delivered: Deliveries,
  ) {}
}

/** The next visit of the call begins: nothing of the last one counts as done. */
export class BeginVisit {
  static readonly type = '[CallProcessState] Begin visit';
  constructor(readonly callNr: number) {}
}

/** What was collected for calls before a logout. What has been collected since then stays. */
export class TakeUpCalls {
  static readonly type = '[CallProcessState] Take up calls';
  constructor(readonly calls: CallProcessStateModel['calls']) {}
}
