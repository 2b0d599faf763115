/*
 * Describes the syntax tree of an expression, before and after the type check. Each node has a
 * kind that tells the variants apart and a range in the source, with further ranges for the words
 * and names a message may point at. Nodes with children take the child type as a parameter, so the
 * same shapes serve the plain tree and the typed one.
 */
import type { SourceRange } from '../source/source-range';
import type { ExpressionType } from '../types/expression-type';
import type { ValueTable } from '../types/value-table';

/**
 * The values a literal can hold; lists have a node of their own because their items are
 * expressions.
 */
export type PrimitiveValue = string | number | boolean | null;
export type UnaryOperator = 'not' | '-';
/**
 * "-" is a unary operator too, so the node's kind has to be looked at before its operator.
 */
export type BinaryOperator =
  'or' | 'and' | '==' | '!=' | '<' | '<=' | '>' | '>=' | '+' | '-' | '*' | '/' | '%';
export type ListOperator = 'every' | 'any' | 'filter' | 'map' | 'find';

interface NodeBase {
  readonly range: SourceRange;
}

export interface PrimitiveNode extends NodeBase {
  readonly kind: 'primitive';
  readonly value: PrimitiveValue;
}

/**
 * The default makes a bare ListNode part of the plain tree; TypedNode passes itself instead, so
 * that typing reaches down to the items.
 */
export interface ListNode<Node = ExpressionNode> extends NodeBase {
  readonly kind: 'list';
  readonly items: readonly Node[];
}

export interface IdentifierNode extends NodeBase {
  readonly kind: 'identifier';
  readonly name: string;
}

/** "definitions.name", with the expression that stands behind the name. */
export interface IncludeNode<Node = ExpressionNode> extends NodeBase {
  readonly kind: 'include';
  /**
   * Runs from the leading word through the period, so together with the name's range it covers the
   * whole include.
   */
  readonly prefixRange: SourceRange;
  readonly definitionName: string;
  readonly definitionNameRange: SourceRange;
  /**
   * The expression itself is held here, so walking the tree can go straight into it without
   * another lookup.
   */
  readonly definition: Node;
}

export interface CallNode<Node = ExpressionNode> extends NodeBase {
  readonly kind: 'call';
  readonly functionName: string;
  readonly functionNameRange: SourceRange;
  /**
   * In the order they were written; empty for a call such as "f()".
   */
  readonly args: readonly Node[];
}

export interface PropertyNode<Node = ExpressionNode> extends NodeBase {
  readonly kind: 'property';
  readonly object: Node;
  readonly periodRange: SourceRange;
  readonly propertyName: string;
  readonly propertyNameRange: SourceRange;
}

export interface UnaryNode<Node = ExpressionNode> extends NodeBase {
  readonly kind: 'unary';
  readonly operator: UnaryOperator;
  readonly operatorRange: SourceRange;
  readonly arg: Node;
}

export interface BinaryNode<Node = ExpressionNode> extends NodeBase {
  readonly kind: 'binary';
  readonly left: Node;
  readonly operator: BinaryOperator;
  readonly operatorRange: SourceRange;
  readonly right: Node;
}

export interface ConditionalNode<Node = ExpressionNode> extends NodeBase {
  readonly kind: 'conditional';
  /**
   * Covers the word "if" alone, whereas range reaches to the end of the else branch.
   */
  readonly ifRange: SourceRange;
  readonly condition: Node;
  readonly ifTrue: Node;
  readonly ifFalse: Node;
}

/** "with name = constant: expression" */
export interface BindingNode<Node = ExpressionNode> extends NodeBase {
  readonly kind: 'binding';
  readonly withRange: SourceRange;
  /**
   * The name bound to the value of constant, for use within expression.
   */
  readonly constantName: string;
  readonly constantNameRange: SourceRange;
  readonly constant: Node;
  readonly expression: Node;
}

/** "filter name in list: expression" */
export interface ListTransformationNode<Node = ExpressionNode> extends NodeBase {
  readonly kind: 'listTransformation';
  /**
   * Not always the word in the source: "forall" is stored as "every", and operatorRange then
   * covers "forall".
   */
  readonly operator: ListOperator;
  readonly operatorRange: SourceRange;
  /**
   * Stands for one item of the list at a time while expression is worked out.
   */
  readonly parameterName: string;
  readonly parameterNameRange: SourceRange;
  readonly list: Node;
  readonly expression: Node;
}

/** The forms that are calls of library functions in disguise. */
export type SugarNode =
  PropertyNode | UnaryNode | BinaryNode | ConditionalNode | BindingNode | ListTransformationNode;

/**
 * Checking kind narrows this union to one member, which gives access to that member's own fields.
 */
export type ExpressionNode = PrimitiveNode | IdentifierNode | ListNode | IncludeNode | CallNode | SugarNode;

/** What the type check adds to a node. */
export interface Typing {
  readonly type: ExpressionType;
  /** The names in force at the node. */
  readonly valueTable: ValueTable;
}

/**
 * Typing is added to every variant, and the children are typed nodes in turn. Primitives and
 * identifiers have no child nodes, so they need no type argument.
 */
export type TypedNode = Typing &
  (
    | PrimitiveNode
    | IdentifierNode
    | ListNode<TypedNode>
    | IncludeNode<TypedNode>
    | CallNode<TypedNode>
    | PropertyNode<TypedNode>
    | UnaryNode<TypedNode>
    | BinaryNode<TypedNode>
    | ConditionalNode<TypedNode>
    | BindingNode<TypedNode>
    | ListTransformationNode<TypedNode>
  );
