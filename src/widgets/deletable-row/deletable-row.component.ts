import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, input, output } from '@angular/core';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { TranslocoPipe } from '@jsverse/transloco';

/** Slides the `ion-item` in it aside for a red bin. A keyboard deletes it by its own key. */
@Component({
  selector: 'oxel-deletable-row',
  imports: [IonItemOption, IonItemOptions, IonItemSliding, TranslocoPipe],
  template: `
    <ion-item-sliding
      #sliding
      [disabled]="!isDeletable()"
      [attr.tabindex]="isDeletable() ? 0 : null"
      [attr.aria-keyshortcuts]="isDeletable() ? 'Delete' : null"
      (keydown.delete)="deleteByKey($event, sliding)"
    >
      <ng-content />
      <ion-item-options side="end">
        <ion-item-option
          color="danger"
          [attr.aria-label]="'reporting_delete_list_input_item_label' | transloco"
          (click)="delete(sliding)"
        >
          <oxel-icon slot="icon-only" name="trash-outline" size="medium" />
        </ion-item-option>
      </ion-item-options>
    </ion-item-sliding>
  `,
  styles: `
    :host {
      display: block;
    }

    ion-item-sliding {
      height: 100%;
    }

    ion-item-option {
      width: 88px;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeletableRowComponent {
  readonly isDeletable = input(true);
  /** The row is closed again: whoever hears it may still ask. */
  readonly deleted = output();

  /** In a field of the row the key belongs to the text. */
  protected deleteByKey({ target, currentTarget }: Event, sliding: IonItemSliding): void {
    if (this.isDeletable() && target === currentTarget) void this.delete(sliding);
  }

  protected async delete(sliding: IonItemSliding): Promise<void> {
    await sliding.close();
    this.deleted.emit();
  }
}
