import type { ConditionNode, PropertyValueNode } from '../../state/oxel/definitions/condition-node';
import type { PropertyPath } from '../conditions/identifier-key';

/** A stretch of a text with `{{ }}` templates. */
export type TemplateNode = TextNode | ExpressionNode | EachNode | ReduceNode | IfNode | ArithmeticNode;

export interface TextNode {
  readonly _type: 'NON_EXPRESSION';
  readonly value: string;
}

export interface ExpressionNode extends PropertyPath {
  readonly _type: 'EXPRESSION';
  /** Leads on from the property's value into its inside. */
  readonly pSubPath?: readonly string[];
  readonly pipes: readonly PipeNode[];
}

export type PipeNode = FilterPipeNode | ValuePipeNode;

export interface FilterPipeNode {
  readonly _type: 'PIPE';
  readonly func: 'filterByCondition';
  readonly args: readonly [ConditionNode];
}

export interface ValuePipeNode {
  readonly _type: 'PIPE';
  readonly func: ValuePipeName;
  readonly args: readonly (string | number)[];
}

export const valuePipeNames = [
  'pluck',
  'length',
  'sum',
  'replaceAll',
  'formatCurrency',
  'formatDuration',
  'formatDistance',
] as const;

export type ValuePipeName = (typeof valuePipeNames)[number];

/** Repeats its template for every item of a list. */
export interface EachNode {
  readonly _type: 'EACH';
  readonly entity: PropertyValueNode;
  readonly localVar: string;
  readonly template: readonly TemplateNode[];
}

/** Adds up the numbers that its template gives for every item of a list. */
export interface ReduceNode {
  readonly _type: 'REDUCE';
  readonly entity: PropertyValueNode;
  readonly start: number;
  readonly localVar: string;
  readonly template: readonly TemplateNode[];
}

export interface IfNode {
  readonly _type: 'IF';
  readonly condition: ConditionNode;
  readonly template: readonly TemplateNode[];
  readonly elseIfs: readonly ElseIfNode[];
  readonly fallback?: ElseNode;
}

export interface ElseIfNode {
  readonly _type: 'ELSE_IF';
  readonly condition: ConditionNode;
  readonly template: readonly TemplateNode[];
}

export interface ElseNode {
  readonly _type: 'ELSE';
  readonly template: readonly TemplateNode[];
}

export interface ArithmeticNode {
  readonly _type: 'ARITHMETIC';
  readonly op: ArithmeticOperator;
  readonly l: ArithmeticOperand;
  readonly r: ArithmeticOperand;
}

/** DEFAULT gives its right operand where the left one is empty. */
export type ArithmeticOperator = 'ADD' | 'SUBTRACT' | 'MULTIPLY' | 'DIVIDE' | 'DEFAULT';

export type ArithmeticOperand = PropertyValueNode | NumberNode | ArithmeticNode;

export interface NumberNode {
  readonly _type: 'NUMBER';
  readonly value: number;
}

/** A node that stands for a value which the template's reader must fetch. */
export type VariableNode = ExpressionNode | PropertyValueNode;
