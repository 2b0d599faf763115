import { forgetEmptyOptions } from './forget-empty-options';

it('takes options that were left empty for missing, and leaves conditions and false values as they are', () => {
  const condition = { _type: 'BINARY', bin: '==', l: 'Task.Info', r: '' };
  const elements = {
    Ask: {
      id: 'Ask',
      $type: 'bpmn:ServiceTask',
      configs: { result: '', path: null, condition, isAsked: false },
    },
    Beside: {
      id: 'Beside',
      $type: 'bpmn:StartEvent',
      parallelProcessConfig: { label: 'Stock', excludedActivities: '' },
    },
    Flow: { id: 'Flow', $type: 'bpmn:SequenceFlow', configs: null },
  };
  const day = { id: 'Day', $type: 'bpmn:Process', configs: { entitiesToKeep: '' }, flowElements: elements };
  expect(forgetEmptyOptions({ Day: day as never })).toEqual({
    Day: {
      ...day,
      configs: {},
      flowElements: {
        ...elements,
        Ask: { ...elements.Ask, configs: { condition, isAsked: false } },
        Beside: { ...elements.Beside, parallelProcessConfig: { label: 'Stock' } },
      },
    },
  });
});
