import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { parseJsonWithDates } from '../../core/utility/records/json';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { findActivity, InstanceState } from '../../state/oxel/instances';
import { selectInstances } from '../../state/oxel/oxel.selectors';
import { EncryptedSettings } from '../../storage/encrypted-settings';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { contextOfPlace, type LayoutContext, nameOfPlace, placeOf } from '../model/layout-context';
import { type TypedValues, TypedValuesService } from './typed-values.service';

export interface LeftValues {
  readonly owner: string;
  readonly bySteps: Readonly<Record<string, TypedValues>>;
  /** What was begun in no form, by the names of those who look after it. */
  readonly others?: Readonly<Record<string, string>>;
}

const settingName = 'leftValues';

/**
 * Keeps what was typed and not finished over a logout, for the same technician alone. The workflow begins anew with
 * his next login: its steps are found again by what they are and by their call.
 */
@Injectable({ providedIn: 'root' })
export class LeftValuesService {
  private readonly store = inject(Store);
  private readonly settings = inject(EncryptedSettings);
  private readonly appSettings = inject(AppSettingsService);
  private readonly loginSubject = inject(LoginSubject);
  private readonly entityData = inject(EntityDataService);
  private readonly typedValues = inject(TypedValuesService);
  private readonly gatherings = new Map<string, () => unknown>();
  private left?: LeftValues;

  /** To be awaited before the first screen asks. */
  async restore(): Promise<void> {
    this.left = await this.settings.read<LeftValues>(settingName);
  }

  /** To be asked before the logout, which empties the stores and the device. */
  gather(): LeftValues {
    const steps = Object.entries(this.typedValues.all).flatMap(([place, values]) => {
      const step = this.stepOf(contextOfPlace(place));
      return step ? [[step, values] as const] : [];
    });
    const others = [...this.gatherings].map(([name, gather]) => [name, JSON.stringify(gather())]);
    return {
      owner: this.owner,
      bySteps: Object.fromEntries(steps),
      others: Object.fromEntries(others),
    };
  }

  /** For work that is begun in no form: a logout asks for it. */
  gatherAlso(name: string, gather: () => unknown): void {
    this.gatherings.set(name, gather);
  }

  /**
   * What was gathered under the name. From then on whoever asks looks after it again. The application also starts
   * without a login, and still knows then who was logged in last.
   */
  takeBack<Work>(name: string): Work | null {
    if (!this.loginSubject.value) return null;
    const text = this.left?.owner === this.owner && this.left.others?.[name];
    if (!text) return null;
    const { [name]: _taken, ...others } = this.left!.others!;
    void this.leave({ ...this.left!, others });
    return parseJsonWithDates<Work>(text);
  }

  /** Nothing for a device that shall be empty. */
  async leave(left?: LeftValues): Promise<void> {
    this.left = left;
    if (left) await this.settings.keep(settingName, left);
  }

  /** Done before the screen asks what was typed there: from then on this counts as typed. */
  putBack(context: LayoutContext): void {
    if (this.left?.owner !== this.owner) return;
    const step = this.stepOf(context);
    if (!step || !Object.hasOwn(this.left.bySteps, step)) return;
    const { [step]: found, ...bySteps } = this.left.bySteps;
    this.typedValues.keep(placeOf(context), found);
    void this.leave({ ...this.left, bySteps });
  }

  /** Null for a step that is finished. */
  private stepOf(context: LayoutContext): string | null {
    const { activityGuid, parentGuid, selectedEntityName, selectedEntityId, entry } = context;
    const activity = findActivity(this.store.selectSnapshot(selectInstances), activityGuid);
    if (activity?.state !== InstanceState.ACTIVE) return null;
    const call = this.entityData.getActiveId({ parentGuid }, 'Task');
    return nameOfPlace([activity.id, call, selectedEntityName, selectedEntityId], entry);
  }

  private get owner(): string {
    return `${this.appSettings.activeResourceId} ${this.appSettings.url}`;
  }
}
