import type { ExpressionEvaluator } from '../../expressions/expression-evaluator';
import type { ConditionNode } from '../../state/oxel/definitions/condition-node';
import type { WorkflowText } from '../../state/oxel/definitions/workflow-text';

/** One screen, or one row of a list, as data. */
export interface LayoutTemplate {
  readonly name?: string;
  /** Only the first one is drawn. */
  readonly breakpoints: readonly LayoutBreakpoint[];
  /** A flat form: stands in place of all sections but the footer. */
  readonly fieldsets?: readonly LayoutFieldset[];
}

export interface LayoutBreakpoint extends Partial<LayoutGrid> {
  readonly id?: string;
  /** Of each type only the first one is drawn. */
  readonly sections: readonly LayoutSection[];
}

/** How many columns the page and the fieldsets that stand on the grid have. */
export interface LayoutGrid {
  readonly pageColumns: number;
  readonly fieldsetColumns: number;
}

export interface LayoutSection {
  readonly id?: string;
  readonly outputId?: string;
  /** "header", "main", "footer" or "item"; any other isn't drawn. */
  readonly type: string;
  readonly config: SectionConfig;
  readonly fieldsets: readonly LayoutFieldset[];
}

/** Only the footer has options. */
export interface SectionConfig {
  readonly edge?: string;
  readonly fixed?: boolean;
}

export interface LayoutFieldset {
  readonly id?: string;
  readonly outputId?: string;
  /** "buttonGroup", "details", or any other text for a plain block. */
  readonly type: string;
  readonly config: FieldsetConfig;
  readonly elements: readonly ElementTemplate[];
}

export interface FieldsetConfig {
  readonly hideIf?: LayoutCondition;
  /** The elements stand on the grid only where this is given and false. */
  readonly ignoreLayoutGrid?: boolean;
  /** Of a button group: a flex justification and wrapping. */
  readonly align?: string;
  readonly wrap?: string;
  /** Of details: they open and close under a summary line, a translation key. */
  readonly expandable?: boolean;
  readonly initialExpand?: boolean;
  readonly caption?: string;
  /** What the display elements in it have in common. */
  readonly condensed?: boolean;
  readonly prefixed?: boolean;
  readonly color?: string;
  readonly headingType?: string;
}

/** Options that only the element itself knows. */
type AnyElementConfig = ElementConfig & Readonly<Record<string, unknown>>;

export interface ElementTemplate<Config extends ElementConfig = AnyElementConfig> {
  /** Unique within a layout. */
  readonly id: string;
  /** The key of its value in the form and in the task's output. */
  readonly outputId: string;
  readonly type: string;
  readonly layout?: TemplateLayout;
  readonly config: Config;
  /** Options that depend on what the form holds; they win over those of `config`. */
  readonly compiled?: Readonly<Record<string, ExpressionEvaluator | undefined>>;
  /** Its texts are meant as they stand. A report has filled in what others wrote: braces in that are no template. */
  readonly isFilled?: boolean;
}

/** A rectangle in cells of the grid; without a place it goes where there is room. */
export interface TemplateLayout {
  readonly x?: number | null;
  readonly y?: number | null;
  readonly width: number;
  readonly height: number;
}

/** What most elements know; each adds its own. */
export interface ElementConfig {
  readonly label?: WorkflowText;
  readonly hideIf?: LayoutCondition;
  readonly prefixIcon?: string;
}

/** A condition of the workflow, or one compiled from a report form. Anything else is no condition. */
export type LayoutCondition = ConditionNode | ExpressionEvaluator;
