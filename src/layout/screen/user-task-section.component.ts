import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { LayoutContext } from '../model/layout-context';
import type { LayoutSection } from '../model/layout-template';
import { UserTaskFieldsetComponent } from './user-task-fieldset.component';

/** The fieldsets of a section. What is put inside stands first in its row of buttons. */
@Component({
  selector: 'oxel-user-task-section',
  imports: [UserTaskFieldsetComponent],
  template: `
    @for (fieldset of section().fieldsets; track $index) {
      @if (fieldset === buttonGroup()) {
        <oxel-user-task-fieldset [fieldset]="fieldset" [context]="sectionContext()">
          <ng-content />
        </oxel-user-task-fieldset>
      } @else {
        <oxel-user-task-fieldset [fieldset]="fieldset" [context]="sectionContext()" />
      }
    }
    @if (!buttonGroup()) {
      <ng-content />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserTaskSectionComponent {
  readonly section = input.required<LayoutSection>();
  readonly context = input.required<LayoutContext>();

  protected readonly buttonGroup = computed(() =>
    this.section().fieldsets.find(({ type }) => type === 'buttonGroup'),
  );
  protected readonly sectionContext = computed((): LayoutContext => ({
    ...this.context(),
    sectionConfig: this.section().config,
    sectionType: this.section().type,
  }));
}
