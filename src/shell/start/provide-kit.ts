import { makeEnvironmentProviders } from '@angular/core';
import { AngularDelegate, ConfigToken, provideComponentInputBinding } from '@ionic/angular/common';
import type { provideIonicAngular } from '@ionic/angular/provide';
import { initialize } from '@ionic/core/components';
import { leaveByPhoneButton } from '../../platform/overlays/leave-by-phone-button';
import { closeMenusLeftBehind } from './close-menus-left-behind';
import { stopSecondTaps } from './stop-second-taps';

const config: Parameters<typeof provideIonicAngular>[0] = {
  innerHTMLTemplatesEnabled: true,
  useSetInputAPI: true,
  // One look on all phones.
  mode: 'md',
  // It makes room for an iPhone's keyboard in the kit's own pages. In ours it would hide the field that was tapped.
  scrollAssist: false,
  animated: !matchMedia('(prefers-reduced-motion: reduce)').matches,
};

/** What the first page needs of the control kit. The kit's own function would bring modals and popovers along. */
export function provideKit() {
  return makeEnvironmentProviders([
    AngularDelegate,
    provideComponentInputBinding(),
    { provide: ConfigToken, useValue: config },
  ]);
}

/** To be done before the first of the kit's elements is drawn. */
export function startKit(): void {
  // Without this mark the kit hides its elements until a loader of its own has drawn them, which is not in use.
  document.documentElement.classList.add('ion-ce');
  initialize(config);
  stopSecondTaps(document);
  closeMenusLeftBehind(window);
  leaveByPhoneButton(document);
}
