/*
 * Translates operators and special forms into calls of named functions, and a typed call back into
 * the form it came from. Both directions read the same table, so they agree on which fields are
 * arguments and in what order. toCall comes first and wraps fields that are plain text as
 * primitive nodes; once that call has been typed, fromCall puts its arguments back under their
 * field names by position.
 */
import { memoizeByIdentity } from '../../../core/utility/functions/memoize-by-identity';
import type { SourceRange } from '../source/source-range';
import type {
  CallNode,
  ExpressionNode,
  PrimitiveNode,
  SugarNode,
  TypedNode,
  Typing,
} from '../syntax/expression-node';

interface Sugar<Node extends SugarNode> {
  readonly functionName: (node: Node) => string;
  readonly functionNameRange: (node: Node) => SourceRange;
  /** The fields that become arguments, in order. A text brings the field of its range along. */
  readonly args: readonly (keyof Node & string)[];
}

/**
 * Mapped over the kinds of SugarNode, so a new kind does not compile until the table has an entry
 * for it.
 */
type SugarTable = { readonly [Kind in SugarNode['kind']]: Sugar<Extract<SugarNode, { kind: Kind }>> };

/** Operators and forms are calls of library functions: one way of typing and running serves them all. */
const callDesugaring: SugarTable = {
  property: {
    functionName: () => 'property access',
    functionNameRange: (node) => node.periodRange,
    args: ['object', 'propertyName'],
  },
  unary: {
    functionName: (node) => `unary operator ${node.operator}`,
    functionNameRange: (node) => node.operatorRange,
    args: ['arg'],
  },
  binary: {
    functionName: (node) => `operator ${node.operator}`,
    functionNameRange: (node) => node.operatorRange,
    args: ['left', 'right'],
  },
  conditional: {
    functionName: () => 'if-then-else expression',
    functionNameRange: (node) => node.ifRange,
    args: ['condition', 'ifTrue', 'ifFalse'],
  },
  binding: {
    functionName: () => 'with expression',
    functionNameRange: (node) => node.withRange,
    args: ['constantName', 'constant', 'expression'],
  },
  listTransformation: {
    functionName: (node) => `list operation ${node.operator}`,
    functionNameRange: (node) => node.operatorRange,
    args: ['list', 'parameterName', 'expression'],
  },
};

type Fields = Readonly<Record<string, unknown>>;

export const toCall = memoizeByIdentity((node: SugarNode): CallNode => {
  const { functionName, functionNameRange, args } = sugarOf(node);
  const fields = node as unknown as Fields;
  // In "a.total", "object" is a node already and goes in as it is, while the text "total" becomes
  // a primitive with the range found under "propertyNameRange".
  return {
    kind: 'call',
    range: node.range,
    functionName: functionName(node),
    functionNameRange: functionNameRange(node),
    args: args.map((field) => toArgument(fields[field], fields[`${field}Range`])),
  };
});

/** The form as it was, with what the type check of its call has found out. */
export function fromCall(
  node: SugarNode,
  { args, type, valueTable }: CallNode<TypedNode> & Typing,
): TypedNode {
  const fields = node as unknown as Fields;
  // Texts stay plain strings in the form, so they are left out, but they still count as positions:
  // in a binding "constant" takes args[1] and "expression" args[2], as args[0] is the wrapped
  // name.
  const typedFields = sugarOf(node).args.flatMap((field, at) =>
    typeof fields[field] === 'string' ? [] : [[field, args[at]]],
  );
  return { ...node, ...Object.fromEntries(typedFields), type, valueTable } as TypedNode;
}

/**
 * The cast is needed because indexing by a union of kinds loses the tie between an entry and its
 * node type; the node's own kind restores it.
 */
function sugarOf(node: SugarNode): Sugar<SugarNode> {
  return callDesugaring[node.kind] as unknown as Sugar<SugarNode>;
}

function toArgument(value: unknown, range: unknown): ExpressionNode {
  if (typeof value !== 'string') return value as ExpressionNode;
  return { kind: 'primitive', range, value } as PrimitiveNode;
}
