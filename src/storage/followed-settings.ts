import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { oneAfterAnother } from '../core/utility/functions/one-after-another';
import { EncryptedSettings } from './encrypted-settings';
import { FileLogService } from './log/file-log.service';

/** Keeps in the encrypted database what changes with every step of the work. */
@Injectable({ providedIn: 'root' })
export class FollowedSettings {
  private readonly settings = inject(EncryptedSettings);
  private readonly logFile = inject(FileLogService);

  /** Null before the first time. */
  async read(name: string): Promise<string | null> {
    return (await this.settings.read<string>(name)) ?? null;
  }

  /** As a text: the database would take for a date whatever looks like one. */
  follow(name: string, values: Observable<unknown>): void {
    const inTurn = oneAfterAnother();
    let latest: unknown;
    values.subscribe((value) => {
      latest = value;
      inTurn(async () => {
        // A newer one is on its way already.
        if (value === latest) await this.settings.keep(name, JSON.stringify(value));
      }).catch((error: unknown) => this.logFile.writeLogError(error, `${name} are not stored`));
    });
  }
}
