/*
 * Leads from the type name in a template to the Angular component that shows it. The interface
 * states the signal inputs that each of these components has: the template with its configuration,
 * the context and the mark for the last element of a fieldset. A new type needs an entry in the
 * table, otherwise it ends as the unknown element. Names may share a component, as the two kinds
 * of table do.
 */
import type { InputSignal, Type } from '@angular/core';
import type { LayoutContext } from '../model/layout-context';
import type { ElementTemplate } from '../model/layout-template';
import { ButtonElementComponent } from './button-element.component';
import { CustomAddressElementComponent } from './display/custom-address-element.component';
import { CustomArrivalElementComponent } from './display/custom-arrival-element.component';
import { CustomTextElementComponent } from './display/custom-text-element.component';
import { EntityFieldElementComponent } from './display/entity-field-element.component';
import { MapElementComponent } from './display/map-element.component';
import { OpeningHoursElementComponent } from './display/opening-hours-element.component';
import { SeparatorElementComponent } from './display/separator-element.component';
import { CustomCheckboxElementComponent } from './fields/custom-checkbox-element.component';
import { CustomInputElementComponent } from './fields/custom-input-element.component';
import { InputElementComponent } from './fields/input-element.component';
import { SelectComponent } from './fields/select.component';
import { ListInputComponent } from './list/list-input.component';
import { SignatureComponent } from './signature/signature.component';
import { TableComponent } from './tables/table.component';
import { UnknownElementComponent } from './unknown-element.component';

/** What a component must take to be an element; most get it from `LayoutElementComponent`. */
export interface LayoutElement {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each element has options of its own
  readonly elementTemplate: InputSignal<ElementTemplate<any>>;
  /**
   * The union lets a component either count on a context or do without one. Code that reads the
   * input through this interface must reckon with undefined.
   */
  readonly context: InputSignal<LayoutContext> | InputSignal<LayoutContext | undefined>;
  readonly lastInFieldset: InputSignal<boolean>;
}

/** The component of every type of element that workflows and report forms can name. */
const elements: Readonly<Record<string, Type<LayoutElement>>> = {
  button: ButtonElementComponent,
  customCheckbox: CustomCheckboxElementComponent,
  customInput: CustomInputElementComponent,
  select: SelectComponent,
  inputElement: InputElementComponent,
  customText: CustomTextElementComponent,
  entityFieldElement: EntityFieldElementComponent,
  customAddress: CustomAddressElementComponent,
  openingHours: OpeningHoursElementComponent,
  customArrival: CustomArrivalElementComponent,
  mapElement: MapElementComponent,
  listInput: ListInputComponent,
  materialTable: TableComponent,
  separator: SeparatorElementComponent,
  serviceTable: TableComponent,
  signature: SignatureComponent,
};

/**
 * Gives a component for any string, so callers need no check of their own for types that the table
 * does not know.
 */
export function componentOf(type: string): Type<LayoutElement> {
  // A plain look-up would also find what objects inherit: "constructor" or "toString" would give a
  // function that is no component. hasOwn is false for these, so they end as the unknown element
  // like any other name without an entry.
  return Object.hasOwn(elements, type) ? elements[type] : UnknownElementComponent;
}
