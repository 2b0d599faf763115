import { inject, Injectable } from '@angular/core';
import type { ObjectHistory } from '../../../core/entities/entity-types';
import { FormatService } from '../../../expressions/services/format.service';

/** An entry as it is read: every field a text but the date. */
export type ObjectHistoryRow = Pick<ObjectHistory, 'Nr' | 'Date'> & {
  readonly Type: string;
  readonly TaskNr: string;
  readonly Name: string;
  readonly Info: string;
};

/** Of use to the office alone. */
const hiddenType = 9;

/** Writes what happened to an object, the latest entry first. */
@Injectable({ providedIn: 'root' })
export class ObjectHistoryService {
  private readonly formatter = inject(FormatService);

  toRows(entries: readonly ObjectHistory[], objectNr: number): readonly ObjectHistoryRow[] {
    return entries
      .filter(({ ObjectNr, Type }) => ObjectNr === objectNr && Number(Type) !== hiddenType)
      .sort((a, b) => b.Nr - a.Nr)
      .map((entry) => this.toRow(entry));
  }

  private toRow(entry: ObjectHistory): ObjectHistoryRow {
    const text = (field: 'Type' | 'TaskNr' | 'Name' | 'Info') =>
      entry[field] ? String(this.formatter.format(entry[field], 'ObjectHistory', field) ?? '') : '';
    const { Nr, Date, Type } = entry;
    const type = this.formatter.format(Type, 'ObjectHistory', 'Type');
    return {
      Nr,
      Date,
      Type: String(type ?? ''),
      TaskNr: text('TaskNr'),
      Name: text('Name'),
      Info: text('Info'),
    };
  }
}

/** The call is searched as it was typed, the name in any case. */
export function filterObjectHistory(filter: string, { Name, TaskNr }: ObjectHistoryRow): boolean {
  return Name.toLowerCase().includes(filter.toLowerCase()) || TaskNr.includes(filter);
}
