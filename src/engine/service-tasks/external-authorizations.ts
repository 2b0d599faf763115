import { inject, Injectable } from '@angular/core';
import { EncryptedSettings } from '../../storage/encrypted-settings';
import type { Authorizations } from './take-authorizations';

const settingName = 'externalAuthorizations';

/** Keeps the workflow's credentials for other systems: only encrypted, never in a store. */
@Injectable({ providedIn: 'root' })
export class ExternalAuthorizations {
  private readonly settings = inject(EncryptedSettings);
  private latest?: Authorizations;

  /** Those of the workflow before are forgotten. */
  keep(authorizations: Authorizations): Promise<void> {
    this.latest = authorizations;
    return this.settings.keep(settingName, authorizations, true);
  }

  async find(elementId: string): Promise<string | undefined> {
    this.latest ??= await this.settings.read<Authorizations>(settingName);
    return this.latest?.[elementId];
  }
}
