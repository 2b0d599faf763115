import { DOCUMENT, inject, makeEnvironmentProviders, provideEnvironmentInitializer } from '@angular/core';
import { AngularDelegate, ConfigToken, provideComponentInputBinding } from '@ionic/angular/common';
import type { provideIonicAngular } from '@ionic/angular/provide';
import { initialize } from '@ionic/core/components';
import { stopSecondTaps } from './stop-second-taps';

type KitConfig = Parameters<typeof provideIonicAngular>[0];

/** What the first page needs of the control kit. The kit's own function would bring modals and popovers along. */
export function provideKit(config: KitConfig) {
  return makeEnvironmentProviders([
    AngularDelegate,
    provideComponentInputBinding(),
    { provide: ConfigToken, useValue: config },
    provideEnvironmentInitializer(() => {
      const document = inject(DOCUMENT);
      // Without this mark the kit hides its elements until a loader of its own has drawn them, which is not in use.
      document.documentElement.classList.add('ion-ce');
      initialize(config);
      stopSecondTaps(document);
    }),
  ]);
}
