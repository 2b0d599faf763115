import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, inject, resource } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '../../platform/overlays/modal-controller';
import { TranslocoPipe } from '@jsverse/transloco';
import { FileLogService } from '../../storage/log/file-log.service';
import { LicenseService } from './license.service';

@Component({
  selector: 'oxel-legal',
  imports: [IonContent, IonHeader, IonToolbar, TranslocoPipe],
  template: `
    <ion-header>
      <ion-toolbar>
        <oxel-button
          slot="start"
          [attr.aria-label]="'global_back' | transloco"
          (buttonClick)="closeLicenceModal()"
        >
          <oxel-icon slot="icon-only" name="arrow-back" />
        </oxel-button>
        <oxel-title>{{ 'settings_label_licenses' | transloco }}</oxel-title>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <p>{{ text.value() }}</p>
    </ion-content>
  `,
  styles: `
    p {
      margin: 0;
      padding: var(--size-L) var(--look-page-side);
      font-size: 0.875rem;
      white-space: pre-wrap;
      overflow-wrap: anywhere;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LegalComponent {
  private readonly licenses = inject(LicenseService);
  private readonly modals = inject(ModalController);
  private readonly logFile = inject(FileLogService);

  protected readonly text = resource({ loader: () => this.read() });

  protected closeLicenceModal(): void {
    void this.modals.dismiss();
  }

  private async read(): Promise<string> {
    try {
      return await this.licenses.fetchLicenseText();
    } catch (error) {
      this.logFile.writeLogError(error, 'licence notices');
      return 'Third party licences could not be presented';
    }
  }
}
