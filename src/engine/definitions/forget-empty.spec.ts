import { base64EncodeUtf8 } from '../../core/utility/files/base64';
import { transformWorkflow } from '../loader/transform-workflow';
import { parseEngineState } from '../state/parse-engine-state';

it('takes for missing what the editor left empty, but not what a condition compares with', () => {
  const condition = { _type: 'BINARY', bin: '==', l: 'Task.Info', r: '' };
  const empty = { impl: null, default: '', outgoing: null, eventDefinitions: '', configs: null };
  const workflow = (nothing: object, noOptions: object) => {
    const Ask = { id: 'Ask', $type: 'bpmn:ServiceTask', ...nothing };
    const Flow = { id: 'Flow', $type: 'bpmn:SequenceFlow', conditionExpression: condition };
    const Stock = {
      id: 'Stock',
      $type: 'bpmn:StartEvent',
      configs: { condition, isAsked: false, limit: 0, ...noOptions },
      parallelProcessConfig: { label: 'Stock', ...noOptions },
    };
    const Day = { id: 'Day', $type: 'bpmn:Process', ...nothing, flowElements: { Ask, Flow, Stock } };
    return { rootElements: { Day } };
  };
  const document = workflow({ ...empty, loopCharacteristics: null }, { excludedActivities: '', path: null });
  const definitions = workflow({}, {});
  expect(transformWorkflow(base64EncodeUtf8(JSON.stringify(document)))).toEqual(definitions);
  // An earlier version has stored it as it came.
  expect(parseEngineState(JSON.stringify({ definitions: document }))).toEqual({ definitions });
});
