import { Component, Element, Event, type EventEmitter, Prop, h } from '@stencil/core';
import { defineCustomElement as defineIonItem } from '@ionic/core/components/ion-item.js';
import { defineCustomElement as defineIonList } from '@ionic/core/components/ion-list.js';

defineIonItem();
defineIonList();

export interface ContextMenuOption {
  /** Also the element id of the row. */
  id: string;
  icon?: string;
  label: string;
}

export interface ContextMenuSelection {
  option: ContextMenuOption;
  parentId: unknown;
}

/** The options in a popover; the choice is heard on the document, since the popover lies outside its opener. */
@Component({ tag: 'oxel-context-menu', styleUrl: 'oxel-context-menu.css', shadow: true })
export class OxelContextMenu {
  @Prop() options?: ContextMenuOption[];
  /** Comes back with the choice: what the menu was opened for. */
  @Prop() parentId?: any; // eslint-disable-line @typescript-eslint/no-explicit-any

  @Event() kvxContextMenuSelection!: EventEmitter<ContextMenuSelection>;

  @Element() host!: HTMLElement;

  private select(option: ContextMenuOption) {
    this.kvxContextMenuSelection.emit({ option, parentId: this.parentId });
    void this.host.closest('ion-popover')?.dismiss();
  }

  render() {
    const options = this.options ?? [];
    return (
      <ion-list lines="inset">
        {options.map((option, index) => (
          <ion-item
            key={option.id}
            id={option.id}
            button
            detail={false}
            lines={index === options.length - 1 ? 'none' : 'inset'}
            onClick={() => this.select(option)}
          >
            {option.icon && <oxel-icon slot="start" name={option.icon} size="medium" />}
            <oxel-label-ion>{option.label}</oxel-label-ion>
          </ion-item>
        ))}
      </ion-list>
    );
  }
}
