import { listConditionProperties } from '../conditions/list-condition-properties';
import type { ArithmeticOperand, TemplateNode, VariableNode } from './template-node';

/** The properties that rendering the nodes may read, in the order of the text and as often as they occur. */
export function listTemplateProperties(nodes: readonly TemplateNode[]): VariableNode[] {
  return nodes.flatMap(propertiesOf);
}

function propertiesOf(node: TemplateNode | ArithmeticOperand): VariableNode[] {
  switch (node._type) {
    case 'EXPRESSION':
    case 'PROPERTY_VALUE':
      return [node];
    case 'EACH':
    case 'REDUCE':
      return [node.entity, ...listTemplateProperties(node.template)];
    case 'IF':
      return [
        ...[node, ...node.elseIfs].flatMap(({ condition, template }) => [
          ...listConditionProperties(condition),
          ...listTemplateProperties(template),
        ]),
        ...listTemplateProperties(node.fallback?.template ?? []),
      ];
    case 'ARITHMETIC':
      return [...propertiesOf(node.l), ...propertiesOf(node.r)];
    default:
      return [];
  }
}
