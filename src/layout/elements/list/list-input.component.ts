/*
 * Keeps a list of entries as the value of one form control and shows it as a table. Rows and
 * columns are computed from that value and the configured items. Adding and editing go through
 * `openForm`, which shows a form in a modal and gets the filled-in entry by a callback; deleting
 * acts at once. All three end in `change`, which writes a new array to the control. An open form
 * is closed together with the list, as its callback writes to the list's control.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { combineLatest } from 'rxjs';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { DataTableComponent } from '../../../widgets/data-table/data-table.component';
import type { DataTableActionEvent } from '../../../widgets/data-table/data-table-column';
import type { FormValues } from '../../form/expression-values';
import type { FormElement } from '../../form/form-elements';
import { TypedValuesService } from '../../form/typed-values.service';
import type { LayoutContext } from '../../model/layout-context';
import { FormFieldComponent, type FormFieldConfig } from '../fields/form-field.component';
import { InputElementErrorMessagesComponent } from '../fields/input-element-error-messages.component';
import { columnOf, fieldsOfEntry, rowOfEntry, shownInEntryForm, valuesToEdit } from './list-columns';

interface ListInputConfig extends FormFieldConfig {
  /** Says what an entry is made of. */
  readonly items?: readonly FormElement[];
  readonly minItems?: number;
}

/** A list of like entries, each with a small form of its own. A saved report's screen fills it like any other field. */
@Component({
  selector: 'oxel-list-input',
  imports: [DataTableComponent, InputElementErrorMessagesComponent],
  template: `
    @if (isShown()) {
      <oxel-data-table
        [attr.data-test-id]="elementTemplate().outputId"
        [class.locked]="state()?.disabled"
        [columns]="columns()"
        [items]="rows()"
        [title]="label()"
        [mandatory]="isMandatory()"
        [error]="state()?.isMarkedWrong"
        [headerAction]="state()?.disabled ? undefined : addition"
        [actions]="state()?.disabled ? [] : changes()"
        (headerActionClick)="add()"
        (actionClick)="act($event)"
      />
    }
    <oxel-input-element-error-messages [inputControl]="inputControl()" />
  `,
  styles: `
    :host {
      display: block;
      margin-inline-start: calc(-1 * var(--layout-indent, 0px));
      padding-block: 6px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListInputComponent extends FormFieldComponent<ListInputConfig> {
  private readonly modals = inject(ModalController);
  private readonly localization = inject(LocalizationService);
  private readonly entityData = inject(EntityDataService);
  private readonly typedValues = inject(TypedValuesService);
  private readonly language = toSignal(this.localization.translationChanged);

  private readonly call = this.follow(() => this.entityData.selectActive(this.context(), 'Task'));
  /** A list belongs to a call. */
  protected override readonly hasPurpose = computed(() => Boolean(this.call()));

  private readonly fields = computed(() => fieldsOfEntry(this.config().items));
  /**
   * `combineLatest` emits only once each label has given a text, so until then the columns have no
   * titles. Its results keep the order of `fields`, on which the lookup by position in `columns`
   * relies.
   */
  private readonly columnTitles = this.follow(() => {
    const { parentGuid } = this.context();
    return combineLatest(this.fields().map(({ config }) => this.selectText(config.label, { parentGuid })));
  });
  /**
   * Depends on the entries too, because a select column must also know values that are chosen in
   * an entry but no longer among the options.
   */
  protected readonly columns = computed(() =>
    this.fields().map((field, at) => columnOf(field, this.columnTitles()?.[at], this.entries())),
  );
  protected readonly rows = computed(() => this.entries().map((entry) => rowOfEntry(entry, this.fields())));
  /**
   * A missing `minItems` becomes NaN, which is not above 0, so it asks for nothing.
   */
  protected override readonly isMandatory = computed(() => {
    const { required, minItems } = this.config();
    return !this.isLocked() && (Boolean(required) || Number(minItems) > 0);
  });

  /**
   * The label is a translation key here, while `changes` holds translated texts.
   */
  protected readonly addition = { icon: 'add-outline', label: 'reporting_add_list_input_item_label' };
  protected readonly changes = computed(() => {
    // Read only for the dependency: the labels are translated again when the language changes.
    this.language();
    return [
      { icon: 'pencil-outline', id: 'edit' },
      { icon: 'trash-outline', id: 'delete' },
    ].map((action) => ({
      ...action,
      label: this.localization.translate(`reporting_${action.id}_list_input_item_label`),
    }));
  });

  /**
   * Passes no values, so the fields begin with their initial ones. The entries are read when the
   * form is applied, not when it opens, so the new one joins whatever the list holds by then.
   */
  protected async add(): Promise<void> {
    await this.openForm(shownInEntryForm(this.config().items), undefined, (entry) =>
      this.change([...this.entries(), entry]),
    );
  }

  /**
   * The index of a row is also that of its entry, since `rows` maps the entries one by one in
   * their order.
   */
  protected act({ action, index }: DataTableActionEvent): void {
    if (action.id === 'delete') this.change(this.entries().toSpliced(index, 1));
    else void this.edit(index);
  }

  /**
   * The position is fixed on opening, the rest is read on applying: with index 1, Leak and Noise
   * become Leak and Knocking. The new entry replaces the old one completely.
   */
  private async edit(index: number): Promise<void> {
    const values = valuesToEdit(this.entries()[index], this.fields());
    await this.openForm(this.fields(), values, (entry) =>
      this.change(this.entries().toSpliced(index, 1, entry)),
    );
  }

  /** None where a careless workflow has given the value to an element of another type. */
  private entries(): readonly FormValues[] {
    const value = this.state()?.value;
    return Array.isArray(value) ? value : [];
  }

  /**
   * The control is marked before its value is set, so whatever reacts to the new value already
   * finds it dirty and touched.
   */
  private change(entries: readonly FormValues[]): void {
    const control = this.inputControl();
    control?.markAsDirty();
    control?.markAsTouched();
    control?.setValue(entries);
  }

  private async openForm(
    elements: readonly FormElement[],
    values: FormValues | undefined,
    apply: (entry: FormValues) => void,
  ): Promise<void> {
    // Fetched on demand, so the list may have been destroyed by the time this and the creation of
    // the modal are done.
    const { DynamicFormComponent } = await import('./dynamic-form.component');
    const { activityGuid, parentGuid } = this.context();
    // Names the entry by the list and its starting values, so that text typed before an
    // interruption is found again. A new entry of `faults` gives ["faults",null], as JSON writes
    // undefined in an array as null. Entries with equal values share a name.
    const entry = JSON.stringify([this.elementTemplate().outputId, values]);
    // A function rather than a snapshot: expressions in the form see the values around it as they
    // are at each call.
    const formAround = () => this.layoutForm.evaluationContext();
    const context: LayoutContext = { activityGuid, parentGuid, entry, formAround };
    const modal = await this.modals.create({
      component: DynamicFormComponent,
      cssClass: 'entry-modal',
      componentProps: {
        layoutTemplateElement: elements,
        context,
        title: this.label(),
        values,
        // The entry is written first and the modal dismissed after it; the role then lets the
        // typed values be forgotten.
        onApplyCallback: (filledIn: FormValues) => {
          apply(filledIn);
          void modal.dismiss(undefined, 'apply');
        },
        cancelCallback: () => void modal.dismiss(undefined, 'cancel'),
      },
    });
    // A reminder may take the place of the list: what is applied after that would be lost.
    if (this.destroyed.destroyed) return modal.remove();
    // Dismisses without a role, so the typed values are kept when the list goes away under an open
    // form. It is taken back after closing, so that a later destruction doesn't dismiss the modal
    // once more.
    const unregister = this.destroyed.onDestroy(() => void modal.dismiss());
    await modal.present();
    const { role } = await modal.onDidDismiss();
    unregister();
    // Who hasn't left the form himself finds there what he has typed.
    if (role) this.typedValues.forget(context);
  }
}
