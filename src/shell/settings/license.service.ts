import { inject, Injectable } from '@angular/core';
import { HttpClient } from '@angular/common/http';
import { firstValueFrom } from 'rxjs';

/** The notices of all that others wrote, as the build collects them. */
@Injectable({ providedIn: 'root' })
export class LicenseService {
  private readonly http = inject(HttpClient);

  readonly licenseUrl = '3rdpartylicenses.txt';

  fetchLicenseText(): Promise<string> {
    return firstValueFrom(this.http.get(this.licenseUrl, { responseType: 'text' }));
  }
}
