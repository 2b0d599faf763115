import { ChangeDetectionStrategy, Component, inject, input, type OnInit } from '@angular/core';
import { FileLogService } from '../../storage/log/file-log.service';
import { UserTaskLayoutFormService } from '../form/user-task-layout-form.service';
import type { LayoutContext } from '../model/layout-context';
import type { ElementTemplate } from '../model/layout-template';

/** Stands where a workflow wants an element that this version hasn't. Nobody can fill it in, so it asks for nothing. */
@Component({
  selector: 'oxel-unknown-element',
  template: `<p>THE DEFINED ELEMENT {{ elementTemplate().type }} IS UNKNOWN</p>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnknownElementComponent implements OnInit {
  private readonly layoutForm = inject(UserTaskLayoutFormService);
  private readonly logFile = inject(FileLogService);

  readonly elementTemplate = input.required<ElementTemplate>();
  readonly context = input<LayoutContext>();
  readonly lastInFieldset = input(false);

  ngOnInit(): void {
    const { type, outputId } = this.elementTemplate();
    this.logFile.writeLogMessage(`layout: there is no element of the type "${type}" (${outputId})`);
    this.layoutForm.lock(this.elementTemplate(), true);
  }
}
