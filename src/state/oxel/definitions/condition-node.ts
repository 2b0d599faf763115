/** A condition as workflow documents carry it: a finished syntax tree. */
export type ConditionNode =
  AndNode | OrNode | BinaryNode | TruthyCheckNode | FalsyCheckNode | QuantificationNode;

export interface AndNode {
  readonly _type: 'AND';
  readonly l: ConditionNode;
  readonly r: ConditionNode;
}

export interface OrNode {
  readonly _type: 'OR';
  readonly l: ConditionNode;
  readonly r: ConditionNode;
}

export interface BinaryNode {
  readonly _type: 'BINARY';
  readonly bin: '==' | '!=' | '<' | '<=' | '>' | '>=';
  readonly l: ConditionOperand;
  readonly r: ConditionOperand;
}

export interface TruthyCheckNode {
  readonly _type: 'TRUTHY_CHECK';
  readonly v: ConditionOperand;
}

export interface FalsyCheckNode {
  readonly _type: 'FALSY_CHECK';
  readonly v: ConditionOperand;
}

export interface QuantificationNode {
  readonly _type: 'QUANTIFICATION';
  readonly q: 'forall' | 'exists';
  readonly vars: readonly QuantifiedVariable[];
  readonly exp: ConditionNode;
}

export interface QuantifiedVariable {
  readonly x: string;
  readonly e: string;
}

export type ConditionOperand = ConditionLiteral | PropertyValueNode | DateCastNode | NowNode;

export type ConditionLiteral = string | number | boolean | null;

export interface PropertyValueNode {
  readonly _type: 'PROPERTY_VALUE';
  readonly p: string;
  /** The entity, pseudo-entity or quantified variable that has the property. */
  readonly e?: string;
  /** The loop variable of a template. */
  readonly l?: string;
}

export interface DateCastNode {
  readonly _type: 'DATE_CAST';
  readonly func: 'date' | 'datetime' | 'time';
  readonly args: string | PropertyValueNode | NowNode;
}

export interface NowNode {
  readonly _type: 'NOW_FUNC';
  readonly args?: NowShift | null;
}

export interface NowShift {
  readonly subtract: boolean;
  readonly day: number;
  readonly hour: number;
  readonly minute: number;
}
