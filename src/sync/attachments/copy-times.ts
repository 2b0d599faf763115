import { inject, Injectable } from '@angular/core';
import { EncryptedSettings } from '../../storage/encrypted-settings';
import { FileLogService } from '../../storage/log/file-log.service';

interface CopyTime {
  /** When the server's file was changed. */
  readonly server: string;
  /** The time that the device gave the copy. */
  readonly own: string;
}

type CopyTimes = Readonly<Record<string, CopyTime>>;

const settingName = 'copyTimes';

/**
 * Which files are copies of the server's, and how old those are there: phones don't let the time of a file be changed.
 * All times are milliseconds since the epoch, as texts.
 */
@Injectable({ providedIn: 'root' })
export class CopyTimesService {
  private readonly settings = inject(EncryptedSettings);
  private readonly logFile = inject(FileLogService);
  private times = this.restore();

  /** Nothing when somebody has changed the file since it came from the server or went there. */
  async find(path: string, own: string): Promise<CopyTime | undefined> {
    const copy = (await this.times)[path];
    return copy?.own === own ? copy : undefined;
  }

  forget(path: string): Promise<void> {
    return this.change(({ [path]: _forgotten, ...others }) => others);
  }

  remember(path: string, copy: CopyTime): Promise<void> {
    return this.change((times) => ({ ...times, [path]: copy }));
  }

  forgetAll(): Promise<void> {
    return this.change(() => ({}));
  }

  forgetIn(folder: string): Promise<void> {
    return this.change((times) =>
      Object.fromEntries(Object.entries(times).filter(([path]) => !path.startsWith(`${folder}/`))),
    );
  }

  private async change(next: (times: CopyTimes) => CopyTimes): Promise<void> {
    this.times = this.times.then(next);
    await this.settings.keep(settingName, await this.times);
  }

  /** Without it all files count as changed here: they are sent once more. */
  private async restore(): Promise<CopyTimes> {
    try {
      return (await this.settings.read<CopyTimes>(settingName)) ?? {};
    } catch (error) {
      this.logFile.writeLogError(error, 'the times of copied files could not be read');
      return {};
    }
  }
}
