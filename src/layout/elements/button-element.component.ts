import { ChangeDetectionStrategy, Component, computed, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import type { WorkflowText } from '../../state/oxel/definitions/workflow-text';
import { CommunicationService } from '../messages/communication.service';
import type { ElementConfig, LayoutCondition } from '../model/layout-template';
import { LayoutElementComponent } from './layout-element.component';

interface ButtonConfig extends ElementConfig {
  readonly iconName?: string;
  /** "start" or "end"; without one of them there is no icon. */
  readonly iconPosition?: string;
  readonly color?: string;
  readonly fill?: string;
  readonly expand?: string;
  readonly disableIf?: LayoutCondition;
  /** A button that doesn't say finishes too, but isn't locked while something is missing. */
  readonly finishesTask?: boolean;
  readonly query?: WorkflowText;
}

/** Tells the layout that it was pressed; what follows is the layout's. */
@Component({
  selector: 'oxel-button-element',
  imports: [IonSpinner],
  template: `
    @if (!isHidden()) {
      <oxel-button
        [id]="elementTemplate().outputId"
        [attr.data-test-id]="elementTemplate().outputId"
        [attr.data-test-button-id]="isContinueButton() ? 'btnContinue' : ''"
        [color]="config().color || 'primary'"
        [fill]="config().fill || 'solid'"
        [expand]="config().expand || 'block'"
        [disabled]="isDisabled()"
        (buttonClick)="handleButtonClick()"
      >
        @if (iconSlot(); as slot) {
          <oxel-icon [slot]="slot" [name]="config().iconName" />
        }
        {{ label() }}
        @if (isBusy()) {
          <ion-spinner aria-hidden="true" name="crescent" />
        }
      </oxel-button>
    }
  `,
  // In a row of buttons two share a line, and one that is left over takes a line of its own.
  styles: `
    :host {
      display: contents;
    }

    oxel-button {
      flex: 1 1 calc(50% - 12px);
    }

    /* Held sideways, a phone has more width than height. */
    @media (width >= 35em) and (height <= 30em) {
      oxel-button {
        flex-basis: calc(25% - 12px);
      }
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ButtonElementComponent extends LayoutElementComponent<ButtonConfig> {
  private readonly communication = inject(CommunicationService);

  private readonly isLocked = computed(() => this.layoutForm?.isLocked(this.elementTemplate()));
  protected readonly isBusy = computed(() => this.context().pressedButton === this.elementTemplate().id);
  protected readonly isDisabled = computed(() => {
    // While it is busy it keeps its colour; the layout takes no second press.
    if (this.isBusy()) return false;
    const { readonly, disableFinishTask } = this.context();
    return Boolean(readonly || (disableFinishTask && this.config().finishesTask) || this.isLocked());
  });
  protected readonly isContinueButton = computed(() => !this.context().readonly && this.lastInFieldset());
  protected readonly iconSlot = computed(() => {
    const { iconName, iconPosition } = this.config();
    return iconName && (iconPosition === 'start' || iconPosition === 'end') ? iconPosition : null;
  });

  handleButtonClick(): void {
    const { id, outputId, config } = this.elementTemplate();
    this.communication.sendMessage({
      source: 'button',
      sourceGuid: id,
      activityGuid: this.context().activityGuid,
      payload: { outputId, finishesTask: config.finishesTask ?? true, config },
    });
  }
}
