import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { webServiceUrl } from './web-service-url';

/** Fetches the images of the map from the server. */
@Injectable({ providedIn: 'root' })
export class LeafletTileLoaderService {
  private readonly http = inject(HttpClient);
  private readonly appSettings = inject(AppSettingsService);

  /** Takes the request as the map writes it; can be handed to the map on its own. */
  readonly leafletTileLoaderFunction = (request: string): Promise<ArrayBuffer> =>
    firstValueFrom(
      this.http.post(webServiceUrl(this.appSettings.url, 'LeafletMapProvider'), request, {
        responseType: 'arraybuffer',
      }),
    );
}
