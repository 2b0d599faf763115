import { inject, Injectable, Injector } from '@angular/core';
import { App } from '@capacitor/app';
import { SplashScreen } from '@capacitor/splash-screen';
import { base64DecodeUtf8 } from '../../core/utility/files/base64';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { getBase64FromUrl } from '../links/config-link';
import { ProcessConfigLinkService } from '../links/process-config-link.service';

/** Answers the phone: the splash screen goes, links that it opens are taken, and a return brings new records. */
@Injectable({ providedIn: 'root' })
export class PhoneEvents {
  private readonly injector = inject(Injector);
  private readonly loginSubject = inject(LoginSubject);
  private readonly logFile = inject(FileLogService);

  follow(): void {
    const listening = [
      SplashScreen.hide(),
      App.addListener('appUrlOpen', ({ url }) => void this.takeLink(url)),
      App.addListener('appStateChange', ({ isActive }) => void (isActive && this.synchronise())),
    ];
    Promise.all(listening).catch((error: unknown) =>
      this.logFile.writeLogError(error, 'the phone is silent'),
    );
  }

  private takeLink(url: string): Promise<void> {
    const text = base64DecodeUtf8(getBase64FromUrl(url) ?? '');
    return this.injector.get(ProcessConfigLinkService).processAppConfigString(text);
  }

  private async synchronise(): Promise<void> {
    if (!this.loginSubject.value) return;
    const { DataService } = await import('../../sync/data/data.service');
    await this.injector.get(DataService).sync();
  }
}
