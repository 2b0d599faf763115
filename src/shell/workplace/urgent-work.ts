import { Location } from '@angular/common';
import { inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { Store } from '@ngxs/store';
import { closeDialogs } from '../../platform/overlays/close-dialogs';
import { bringDialogsBack, coverDialogs } from '../../platform/overlays/cover-dialogs';
import { selectIsDayBeneath } from '../../state/oxel/oxel.selectors';

const workPage = '/root-process';

/** Makes room for what a message has started, wherever the technician is, and gives him back what he did before. */
@Injectable({ providedIn: 'root' })
export class UrgentWork {
  private readonly store = inject(Store);
  private readonly navigation = inject(NavController);
  private readonly location = inject(Location);

  follow(): void {
    this.store
      .select(selectIsDayBeneath)
      .subscribe((isDayBeneath) => (isDayBeneath ? this.makeRoom() : bringDialogsBack()));
  }

  /** A page beside the work is left for good, and with it what was opened there. */
  private makeRoom(): void {
    if (this.location.path() !== workPage) void closeDialogs();
    coverDialogs();
    // Also from there: he may be on his way to another page.
    void this.navigation.navigateRoot(workPage);
  }
}
