import { inject, Injectable } from '@angular/core';
import type { ReportData } from '../../core/entities/entity-types';
import { Drafts } from '../../storage/drafts/drafts';
import { EntityDataService } from '../../sync/data/entity-data.service';

/** Whose report it is, and which of his reports. */
export type ReportName = Pick<ReportData, 'CallNo' | 'Type'>;

interface KnownVersion {
  /** What the office had when the report was saved here. */
  readonly seen: string;
  /** The office has got one from here since, and brings that next. */
  readonly isOwnNext: boolean;
}

const kind = 'reportVersions';

/**
 * Knows which version of the office somebody has seen who saves a report here. What he saves is about that one: a later one,
 * such as a colleague's, must neither be hidden by it nor overwritten.
 */
@Injectable({ providedIn: 'root' })
export class ReportVersions {
  private readonly drafts = inject(Drafts);
  private readonly entityData = inject(EntityDataService);

  noteSaved(report: ReportName): void {
    const seen = this.versionOfOffice(report);
    const known = this.find(report);
    this.keep(report, { seen, isOwnNext: known?.seen === seen && known.isOwnNext });
  }

  noteSent(report: ReportName): void {
    this.keep(report, { seen: this.versionOfOffice(report), isOwnNext: true });
  }

  /** Whether the office has brought another version since the report was saved or sent. */
  hasLater(report: ReportName): boolean {
    const version = this.versionOfOffice(report);
    return version !== '' && version !== this.find(report)?.seen;
  }

  /** Whether that comes from here. Nobody can say so of a report without a note, so none is taken for a colleague's. */
  isOwnNext(report: ReportName): boolean {
    return this.find(report)?.isOwnNext ?? true;
  }

  private find({ CallNo, Type }: ReportName): KnownVersion | undefined {
    return this.drafts.find<KnownVersion>(kind, `${CallNo}-${Type}`);
  }

  private keep({ CallNo, Type }: ReportName, value: KnownVersion): void {
    void this.drafts.keep(kind, [{ name: `${CallNo}-${Type}`, value, about: [['Task', CallNo ?? 0]] }]);
  }

  /** By what it says: the server numbers the rows anew whenever it gets the report. */
  private versionOfOffice({ CallNo, Type }: ReportName): string {
    return this.entityData
      .getAllEntityItems('ReportData')
      .filter((row) => row.NR > 0 && row.CallNo === CallNo && row.Type === Type)
      .map(({ ReportIndex, ParentIndex, Name, Value }) =>
        JSON.stringify([ReportIndex, ParentIndex, Name, Value]),
      )
      .sort()
      .join();
  }
}
