type Attribute =
  | 'id'
  | 'type'
  | 'title'
  | 'sequence'
  | 'top'
  | 'left'
  | 'width'
  | 'height'
  | 'font'
  | 'visibleIf'
  | 'enabledIf'
  | 'text'
  | 'default'
  | 'readOnly'
  | 'useBarcode'
  | 'multiLine'
  | 'checked'
  | 'dataSource'
  | 'dataType'
  | 'dataSet'
  | 'filterBy'
  | 'target'
  | 'minItems'
  | 'maxItems'
  | 'allowAppend'
  | 'allowDelete'
  | 'displayMember'
  | 'data'
  | 'key'
  | 'val'
  | 'filter'
  | 'value';

type Attributes = Readonly<Partial<Record<Attribute, string>>>;

/** One element of the designer's document: an item of a page, or a rule, an option or a column of an item. */
export interface TemplateElement extends Attributes {
  /** The tag. */
  readonly $type: string;
  readonly pages: readonly TemplateElement[];
  readonly children: readonly TemplateElement[];
  /** What one entry of a list holds. */
  readonly cmplx?: TemplateElement;
}

/** An attribute without which the template makes no sense. */
export function requireAttribute(element: TemplateElement, name: Attribute): string {
  const value = element[name];
  if (value === undefined) throw new Error(`Report template: "${element.$type}" has no "${name}".`);
  return value;
}

/** The items inside a group or an entry of a list; other items hold none. */
export function itemsIn(item: TemplateElement): readonly TemplateElement[] {
  if (item.$type === 'group') return item.children;
  if (item.$type !== 'list') return [];
  if (!item.cmplx) throw new Error('Report template: "list" has no "cmplx".');
  return item.cmplx.children;
}
