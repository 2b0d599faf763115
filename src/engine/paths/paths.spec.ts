import { InstanceState } from '../../state/oxel/instances';
import { processOf } from '../operators/workflow.fixture';
import { buildActivityPath } from './build-activity-path';
import { getResumeElementForTaskStatus } from './resume-element';

const elementsOf = (lines: string) => processOf('Day', {}, lines).flowElements!;
const path = (lines: string, from = 'Start', to?: string) =>
  buildActivityPath(elementsOf(lines), 'process', from, to).map(({ id }) => id);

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
    const done = buildActivityPath(elementsOf(lines), 'process', 'Start', 'User_C');
    expect(done.every(({ state }) => state === InstanceState.COMPLETED)).toBe(true);
  });

  it('are refused when nothing ends them, or when they lead nowhere', () => {
    expect(() => path('Start > User_A > User_B > User_A')).toThrow('no path to an end event');
    const { Flow_User_A_End: _missing, ...elements } = elementsOf('Start > User_A > End');
    expect(() => buildActivityPath(elements, 'process', 'Start')).toThrow('elementId: User_A');
  });
});

describe('a call under way', () => {
  const elements = elementsOf('Start > State4 > User_A > State6 > User_B > End');

  it.each([
    [3, null],
    [4, 'State4'],
    [5, null],
    [6, 'State6'],
  ])('with status %i goes on behind %s', (status, element) => {
    expect(getResumeElementForTaskStatus(elements, status)).toBe(element);
  });

  it('goes on, however the document writes the name of the step', () => {
    const State4 = { ...elements['State4'], impl: 'Set-Call-State' };
    const nameless = { ...elementsOf('Service_A > End')['Service_A'], impl: null as unknown as string };
    expect(getResumeElementForTaskStatus({ nameless, ...elements, State4 }, 4)).toBe('State4');
  });
});
