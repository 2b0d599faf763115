import { DOCUMENT, Location } from '@angular/common';
import { inject, Injectable, Injector } from '@angular/core';
import { decodeHash, isConfigLink } from './config-link';
import { ProcessConfigLinkService } from './process-config-link.service';

/** Takes a configuration link out of the address, so that the address names a page again. */
@Injectable({ providedIn: 'root' })
export class AddressLink {
  private readonly document = inject(DOCUMENT);
  private readonly location = inject(Location);
  private readonly injector = inject(Injector);

  take(): void {
    const { hash } = this.document.location;
    if (!isConfigLink(hash)) return;
    this.location.replaceState('');
    void this.injector.get(ProcessConfigLinkService).processAppConfigString(decodeHash(hash));
  }
}
