/** A package that the driver unloads at a stop, with how far it has come. */
export interface PackageListEntry {
  readonly id: string;
  readonly identCode: string;
  readonly status: PackageScanStatus;
  /** The code was typed in, not scanned. */
  readonly manualMode?: boolean;
  readonly caption?: PackageText;
  readonly header?: PackageText;
  readonly details?: readonly PackageDetail[];
}

export enum PackageScanStatus {
  Untreated = 0,
  Scanned = 1,
  Missed = 2,
}

export interface PackageText {
  readonly attrName: string;
  readonly customText: string;
}

export interface PackageDetail {
  readonly label: string;
  /** The value shown. */
  readonly attrName: string;
}
