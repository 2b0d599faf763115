/*
 * Shows a list of reasons under an optional hint and closes itself with the number of the one that
 * was tapped. ReturnReasonsService opens it, fills its inputs through componentProps and waits for
 * it to be dismissed. It keeps no selection of its own: the first tap is the answer.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import type { OrderReturnsReason } from '../../../core/entities/entity-types';
import { latestOf } from '../../../engine/hosting/latest-of';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { PopoverController } from '../../../platform/overlays/popover-controller';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import { GetDisplayNamePipe } from '../../../widgets/pipes/get-display-name.pipe';

/** Asks why something goes back. Closes with the number of the reason. */
@Component({
  selector: 'oxel-article-return-popover',
  imports: [GetDisplayNamePipe, IonItem, IonList],
  template: `
    @if (hint(); as hint) {
      <h2 id="return-hint">{{ hint }}</h2>
    }
    <ion-list lines="full" data-test-id="returnReasons">
      @for (reason of reasons(); track reason.NR) {
        <ion-item [button]="true" [detail]="false" (click)="reasonSelect(reason.NR)">
          {{ reason | getDisplayName }}
        </ion-item>
      }
    </ion-list>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      max-height: 60vh;
    }

    h2 {
      margin: 0;
      padding: 24px 24px 20px;
      border-bottom: 1px solid var(--look-line);
      font: var(--look-text-alert-title);
      hyphens: auto;
    }

    ion-list {
      overflow: hidden auto;
      padding: 0;
      background: transparent;
      overscroll-behavior: contain;
    }

    ion-item {
      --min-height: var(--look-touch-main);
      --padding-start: 24px;
      --inner-padding-end: 24px;

      font: var(--look-text-alert-text);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArticleReturnPopoverComponent {
  private readonly popovers = inject(PopoverController);
  private readonly texts = inject(InterpolationService);

  /**
   * Shown in the order given. NR is both the key of a row and the answer, so it has to be unique
   * in the list.
   */
  readonly reasons = input.required<readonly OrderReturnsReason[]>();
  readonly hintText = input<WorkflowText>();

  /**
   * The template leaves the heading out while this has no text, so the list also works without a
   * hint.
   */
  protected readonly hint = latestOf(() =>
    this.texts.selectCustomTextValue(this.hintText(), { parentGuid: '' }),
  );

  protected reasonSelect(nr: number): void {
    // The number arrives as the data of onDidDismiss() in ReturnReasonsService. Nothing here
    // depends on the closing, so the promise isn't awaited.
    void this.popovers.dismiss(nr);
  }
}
