import { inject, Injectable } from '@angular/core';
import { parseJsonWithDates } from '../../core/utility/records/json';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { EncryptedSettings } from '../../storage/encrypted-settings';
import { LoginSubject } from '../../sync/authentication/login-subject';

export interface LeftValues {
  readonly owner: string;
  /** What was begun in no form, by the names of those who look after it. */
  readonly others?: Readonly<Record<string, string>>;
}

const settingName = 'leftValues';

/** Keeps work that was begun in no form over a logout, for the same technician alone. */
@Injectable({ providedIn: 'root' })
export class LeftValuesService {
  private readonly settings = inject(EncryptedSettings);
  private readonly appSettings = inject(AppSettingsService);
  private readonly loginSubject = inject(LoginSubject);
  private readonly gatherings = new Map<string, () => unknown>();
  private left?: LeftValues;

  /** To be awaited before the first screen asks. */
  async restore(): Promise<void> {
    this.left = await this.settings.read<LeftValues>(settingName);
  }

  /** To be asked before the logout, which empties the stores and the device. */
  gather(): LeftValues {
    const others = [...this.gatherings].map(([name, gather]) => [name, JSON.stringify(gather())]);
    return { owner: this.owner, others: Object.fromEntries(others) };
  }

  /** A logout asks for it. */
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

  private get owner(): string {
    return `${this.appSettings.activeResourceId} ${this.appSettings.url}`;
  }
}
