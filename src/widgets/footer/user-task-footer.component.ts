import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, input, output } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import type { ButtonGroupConfig, FooterButton, FooterConfig } from './footer-button';

/**
 * The buttons that finish a screen, the main one on the right. The screen may put content of its own in by the
 * attributes `footer`, above the buttons, and `buttonGroup`, before them.
 */
@Component({
  selector: 'oxel-user-task-footer',
  imports: [TranslocoPipe],
  templateUrl: './user-task-footer.component.html',
  styles: `
    /* One that isn't wide takes half of the width, on the right. */
    oxel-button:only-of-type:not(.wide) {
      width: calc(50% - 6px);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserTaskFooterComponent<Button extends FooterButton = FooterButton> {
  readonly buttons = input<readonly Button[]>([]);
  readonly buttonGroupConfig = input<ButtonGroupConfig>();
  readonly footerConfig = input<FooterConfig>();
  readonly disableFinishTask = input(false);
  readonly readonly = input(false);

  readonly footerButtonClick = output<Button>();

  protected expandOf(button: FooterButton): string | undefined {
    return 'expand' in button ? button.expand : 'block';
  }
}
