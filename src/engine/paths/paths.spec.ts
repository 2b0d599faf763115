import { InstanceState } from '../../state/oxel/instances';
import { processOf, workflowOf } from '../operators/workflow.fixture';
import { buildActivityPath } from './build-activity-path';
import { getResumeElementForTaskStatus } from './resume-element';

const day = { id: 'Day', guid: 'process' };
const layOut = (lines: string, from = 'Start', to?: string) =>
  buildActivityPath(workflowOf(processOf('Day', {}, lines)), day, from, to);
const path = (...way: Parameters<typeof layOut>) => layOut(...way).map(({ id }) => id);

describe('the steps laid out for a process', () => {
  it.each([
    [
      'to the farthest end event',
      'Start > Gate > User_A > End_A\nGate > User_B > User_C > End_B',
      'Gate User_B User_C',
    ],
    ['to the first of two as far', 'Start > Gate > User_A > End_A\nGate > User_B > End_B', 'Gate User_A'],
    ['by the shortest way to it', 'Start > Gate > User_A > User_B > End\nGate > User_B', 'Gate User_B'],
    [
      'once each, whatever leads back',
      'Start > User_A > Gate > User_B > End\nGate > User_A',
      'User_A Gate User_B',
    ],
  ])('lead %s', (_, lines, expected) => {
    expect(path(lines).join(' ')).toBe(expected);
  });

  it('begin with the element they start from and end before the one to stop at', () => {
    const lines = 'Start > User_A > User_B > User_C > End';
    expect(path(lines, 'User_B')).toEqual(['User_B', 'User_C']);
    expect(path(lines, 'Start', 'User_C')).toEqual(['User_A', 'User_B']);
    expect(path(lines, 'End')).toEqual([]);
    const done = layOut(lines, 'Start', 'User_C');
    expect(done.every(({ state }) => state === InstanceState.COMPLETED)).toBe(true);
  });

  it('are refused when nothing ends them, or when they lead nowhere', () => {
    expect(() => path('Start > User_A > User_B > User_A')).toThrow('no path to an end event');
    const part = processOf('Day', {}, 'Start > User_A > End');
    const { Flow_User_A_End: _missing, ...flowElements } = part.flowElements!;
    expect(() => buildActivityPath({ Day: { ...part, flowElements } }, day, 'Start')).toThrow(
      'elementId: User_A',
    );
  });

  it('tell which called processes have nothing to show: those that only run operations or wait', () => {
    const rootElements = workflowOf(
      processOf('Day', {}, 'Start > Call_A:Sub_Silent > Call_B:Sub_Screen > Call_C:Sub_Around > End'),
      processOf('Sub_Silent', {}, 'Start > Service_A > Call:Sub_Within > End'),
      processOf('Sub_Within', {}, 'Start > Catch > Call:Sub_Silent > End'),
      processOf('Sub_Screen', {}, 'Start > Service_A > User_A > End'),
      processOf('Sub_Around', {}, 'Start > Call:Sub_Screen > End'),
    );
    const steps = buildActivityPath(rootElements, day, 'Start');
    expect(steps.filter(({ isUnseen }) => isUnseen).map(({ id }) => id)).toEqual(['Call_A']);
  });
});

describe('a call under way', () => {
  const call = processOf('Sub_Call', {}, 'Start > State4 > User_A > Call_Leave:Sub_Leave > User_B > End');
  const rootElements = workflowOf(
    call,
    processOf('Sub_Leave', {}, 'Start > Call:Sub_Report > End'),
    processOf('Sub_Report', {}, 'Start > Service_A > State6 > End'),
  );

  it.each([
    [3, null],
    [4, 'State4'],
    [5, null],
    [6, 'Call_Leave'],
  ])('with status %i goes on behind %s', (status, element) => {
    expect(getResumeElementForTaskStatus(rootElements, call, status)).toBe(element);
  });

  it('goes on, however the document writes the name of the step', () => {
    const { State4 } = call.flowElements!;
    const flowElements = { State4: { ...State4, impl: 'Set-Call-State' } };
    expect(getResumeElementForTaskStatus(rootElements, { ...call, flowElements }, 4)).toBe('State4');
  });
});
