import { inject, Injectable } from '@angular/core';
import { App } from '@capacitor/app';
import { CameraDirection, CameraResultType, CameraSource, type Photo } from '@capacitor/camera';
import { Capacitor } from '@capacitor/core';
import { filter, map, type Observable } from 'rxjs';
import { pluginEvents } from '../../../../platform/plugins/plugin-events';
import { AppSettingsService } from '../../../../platform/settings/app-settings.service';
import { FileLogService } from '../../../../storage/log/file-log.service';

export type TakenPhoto = Pick<Photo, 'dataUrl' | 'format'>;

interface RestoredResult {
  readonly pluginId: string;
  readonly methodName: string;
  readonly data?: unknown;
}

/** The phone's camera and its photo library. */
@Injectable({ providedIn: 'root' })
export class CameraService {
  private readonly appSettings = inject(AppSettingsService);
  private readonly logFile = inject(FileLogService);

  /** Browsers choose pictures from files. */
  readonly isAvailable = Capacitor.isNativePlatform();

  /** Null when the technician turns back. */
  async getPhoto(from: 'camera' | 'gallery'): Promise<TakenPhoto | null> {
    try {
      const { Camera } = await import('@capacitor/camera');
      return await Camera.getPhoto({
        quality: this.appSettings.pictureQuality,
        direction: CameraDirection.Rear,
        resultType: CameraResultType.DataUrl,
        source: from === 'camera' ? CameraSource.Camera : CameraSource.Photos,
      });
    } catch (error) {
      this.logFile.writeLogMessage(`no photo was taken: ${error}`);
      return null;
    }
  }

  /** Android may end the application behind its camera: the photo then comes with the next start. */
  restoredPhotos(): Observable<TakenPhoto> {
    return pluginEvents<RestoredResult>((listener) => App.addListener('appRestoredResult', listener)).pipe(
      filter(({ pluginId, methodName }) => pluginId === 'Camera' && methodName === 'getPhoto'),
      map(({ data }) => data as Partial<TakenPhoto> | undefined),
      filter((photo): photo is TakenPhoto => !!photo?.format && !!photo.dataUrl),
    );
  }
}
