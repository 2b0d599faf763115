/** A condition tree, as workflows carry it in JSON and as templates write it between their braces. */
export type ConditionNode = JunctionNode | ComparisonNode | EmptinessNode | QuantificationNode;

export interface JunctionNode {
  readonly _type: 'AND' | 'OR';
  readonly l: ConditionNode;
  readonly r: ConditionNode;
}

export interface ComparisonNode {
  readonly _type: 'BINARY';
  readonly bin: ComparisonOperator;
  readonly l: Operand;
  readonly r: Operand;
}

export type ComparisonOperator = '==' | '!=' | '<' | '<=' | '>' | '>=';

export interface EmptinessNode {
  readonly _type: 'TRUTHY_CHECK' | 'FALSY_CHECK';
  readonly v: Operand;
}

export interface QuantificationNode {
  readonly _type: 'QUANTIFICATION';
  readonly q: 'forall' | 'exists';
  readonly vars: readonly QuantifierVariable[];
  readonly exp: ConditionNode;
}

export interface QuantifierVariable {
  /** The name under which `exp` speaks of an item. */
  readonly x: string;
  readonly e: string;
}

export type Operand = PropertyNode | DateCastNode | NowNode | string | number | boolean | null;

export interface PropertyNode extends PropertyPath {
  readonly _type: 'PROPERTY_VALUE';
}

export interface PropertyPath {
  /** The loop variable of a template. */
  readonly l?: string;
  /** An entity, a `PseudoEntity` or the variable of a quantification. */
  readonly e?: string;
  readonly p: string;
}

export interface DateCastNode {
  readonly _type: 'DATE_CAST';
  readonly func: 'date' | 'datetime' | 'time';
  readonly args: string | PropertyNode | NowNode;
}

export interface NowNode {
  readonly _type: 'NOW_FUNC';
  readonly args?: NowOffset | null;
}

export interface NowOffset {
  readonly subtract: boolean;
  readonly day: number;
  readonly hour: number;
  readonly minute: number;
}

/** Names that stand where an entity's stands and whose values come from elsewhere than the entity store. */
export const PseudoEntity = {
  /** What the last finished task left behind. */
  Output: 'Output',
  /** The process that a text belongs to. */
  Process: 'Process',
  /** Whether the device is online. */
  Device: 'Device',
  /** The fields of the screen's form. */
  Values: 'Values',
} as const;
