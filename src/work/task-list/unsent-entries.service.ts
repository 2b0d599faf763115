import { inject, Injectable } from '@angular/core';
import { TypedValuesService } from '../../layout/form/typed-values.service';
import { RecordDrafts } from '../../sync/data/record-drafts';

/** Knows the calls for which the technician has entered something that the office doesn't have. */
@Injectable({ providedIn: 'root' })
export class UnsentEntriesService {
  private readonly records = inject(RecordDrafts);
  private readonly typedValues = inject(TypedValuesService);

  existFor(callNr: number): boolean {
    return [this.records, this.typedValues].some((entries) => entries.existFor(['Task', callNr]));
  }
}
