import { DOCUMENT, inject, makeEnvironmentProviders, provideEnvironmentInitializer } from '@angular/core';
import { AngularDelegate, ConfigToken, provideComponentInputBinding } from '@ionic/angular/common';
import type { provideIonicAngular } from '@ionic/angular/provide';
import { initialize } from '@ionic/core/components';

type KitConfig = Parameters<typeof provideIonicAngular>[0];

/** What the first page needs of the control kit. The kit's own function would bring modals and popovers along. */
export function provideKit(config: KitConfig) {
  return makeEnvironmentProviders([
    AngularDelegate,
    provideComponentInputBinding(),
    { provide: ConfigToken, useValue: config },
    provideEnvironmentInitializer(() => {
      // Without this mark the kit hides its elements until a loader of its own has drawn them, which is not in use.
      inject(DOCUMENT).documentElement.classList.add('ion-ce');
      initialize(config);
    }),
  ]);
}
