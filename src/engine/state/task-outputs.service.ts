import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { distinctUntilChanged, map } from 'rxjs';
import { parseJson } from '../../core/utility/records/json';
import { haveSameEntries } from '../../core/utility/records/records';
import { isString } from '../../core/utility/values/type-tests';
import type { Instances } from '../../state/oxel/instances';
import { RestoreTaskOutputs } from '../../state/oxel/oxel-engine.actions';
import { selectInstances } from '../../state/oxel/oxel.selectors';
import { FollowedSettings } from '../../storage/followed-settings';
import {
  restoringPatches,
  sealedOutputs,
  sealedTitles,
  type TaskOutputs,
  titlePatches,
  type Titles,
} from './sealed-outputs';

const outputsName = 'taskOutputs';
const titlesName = 'processTitles';

/** As dates are written here. A text that was filled in stays one, however much it looks like a date. */
const writtenDate = /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}:\d{2}\.\d{3}Z$/;

/** Keeps in the encrypted database what the steps of the workflow leave to each other, and what they are about. */
@Injectable({ providedIn: 'root' })
export class TaskOutputsService {
  private readonly store = inject(Store);
  private readonly settings = inject(FollowedSettings);

  /** To be awaited before the first screen and the first operation ask. */
  async restore(): Promise<void> {
    try {
      const [outputs, titles] = await Promise.all(
        [outputsName, titlesName].map((name) => this.settings.read(name)),
      );
      const instances = this.store.selectSnapshot(selectInstances);
      const patches = [
        ...restoringPatches(parseJson<TaskOutputs>(outputs, reviveDate) ?? {}, instances),
        ...titlePatches(parseJson<Titles>(titles) ?? {}, instances),
      ];
      if (patches.length) this.store.dispatch(new RestoreTaskOutputs(patches));
    } finally {
      this.follow(outputsName, sealedOutputs);
      this.follow(titlesName, sealedTitles);
    }
  }

  private follow(
    name: string,
    sealedPartOf: (instances: Instances) => Readonly<Record<string, unknown>>,
  ): void {
    const parts = this.store.select(selectInstances).pipe(map(sealedPartOf));
    this.settings.follow(name, parts.pipe(distinctUntilChanged(haveSameEntries)));
  }
}

function reviveDate(_field: string, value: unknown): unknown {
  return isString(value) && writtenDate.test(value) ? new Date(value) : value;
}
