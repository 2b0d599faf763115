import { HttpClient, type HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { RequestQueue } from '../queue/request-queue';
import { failedCall, isAnswered } from './qv-response';
import { webServiceUrl } from './web-service-url';

/** Takes the request as the map writes it. */
export type TileLoader = (request: string) => Promise<ArrayBuffer>;

/** Fetches the images of the map from the server. */
@Injectable({ providedIn: 'root' })
export class LeafletTileLoaderService {
  private readonly http = inject(HttpClient);
  private readonly appSettings = inject(AppSettingsService);

  private hasFailed = false;
  private readonly current = signal(this.createLoader());
  /** Another one as soon as the server can be reached again: with it, maps ask for the images that they lack. */
  readonly loadTile = this.current.asReadonly();

  constructor() {
    inject(RequestQueue).synchronised.subscribe(() => {
      if (this.hasFailed) this.current.set(this.createLoader());
      this.hasFailed = false;
    });
  }

  private createLoader(): TileLoader {
    return async (request) => {
      const url = webServiceUrl(this.appSettings.url, 'LeafletMapProvider');
      try {
        return await firstValueFrom(this.http.post(url, request, { responseType: 'arraybuffer' }));
      } catch (error) {
        const { message, status } = error as HttpErrorResponse;
        // A server that has no map would be asked for it all day.
        this.hasFailed ||= !isAnswered(failedCall(message, status));
        throw error;
      }
    };
  }
}
