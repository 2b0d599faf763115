import { DOCUMENT, inject, Injectable } from '@angular/core';

/** Leads the technician to a place. The application may provide one that knows the phone's navigation apps. */
@Injectable({ providedIn: 'root', useFactory: () => new GeoLinkNavigation() })
export abstract class NavigationStarter {
  /** @param x the longitude, @param y the latitude */
  abstract jumpToNavigation(destinationName: string, x: number, y: number): void;
}

/** Hands the place to whatever the system opens for one. */
class GeoLinkNavigation extends NavigationStarter {
  private readonly window = inject(DOCUMENT).defaultView;

  jumpToNavigation(destinationName: string, x: number, y: number): void {
    const name = encodeURIComponent(destinationName);
    this.window?.open(`geo:${y},${x}?q=${y},${x}(${name})`, '_system');
  }
}
