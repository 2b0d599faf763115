import { inject, Injectable } from '@angular/core';
import { LocalizationService } from '../localisation/localization.service';
import { ActionSheetController } from '../overlays/action-sheet-controller';

export interface ActionSheetItem<Value> {
  /** A translation key. */
  readonly label: string;
  readonly value: Value;
}

@Injectable({ providedIn: 'root' })
export class ActionSheetService {
  private readonly sheets = inject(ActionSheetController);
  private readonly localization = inject(LocalizationService);

  /** One of the items must be chosen: the sheet has no way around it. */
  showActionSheet<Value>(
    header: string,
    items: readonly ActionSheetItem<Value>[],
  ): Promise<ActionSheetItem<Value>> {
    return new Promise((resolve, reject) => {
      const buttons = items.map((item) => ({
        text: this.localization.translate(item.label),
        handler: () => resolve(item),
      }));
      this.sheets
        .create({
          header: this.localization.translate(header),
          buttons,
          backdropDismiss: false,
          keyboardClose: false,
        })
        .then((sheet) => sheet.present())
        .catch(reject);
    });
  }
}
