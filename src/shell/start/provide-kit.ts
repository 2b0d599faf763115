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
      const document = inject(DOCUMENT);
      // Without this mark the kit hides its elements until a loader of its own has drawn them, which is not in use.
      document.documentElement.classList.add('ion-ce');
      initialize(config);
      ignoreTapsBelowDialogs(document);
    }),
  ]);
}

/**
 * The kit lets taps through a dialog from the moment that it begins to close: the second tap of a glove on the answer
 * to one question pressed "End of work", which lay below it.
 */
function ignoreTapsBelowDialogs(document: Document): void {
  for (const closing of ['ionAlertWillDismiss', 'ionModalWillDismiss', 'ionPopoverWillDismiss'])
    document.addEventListener(closing, async () => {
      // Behind the first page, which has hardly any dialogs and shall stay small.
      const { ignoreTaps } = await import('../../engine/hosting/ignore-taps');
      ignoreTaps(document.body);
    });
}
