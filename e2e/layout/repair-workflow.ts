import { button, details, headline, input, page, words } from '../../server/demo/workflow/layout';
import { end, screen, start } from '../../server/demo/workflow/steps';
import type { StandInServer } from '../../server/start-server';
import { inEnglish, serveWorkflow, textScreen, workingDay } from '../serve-workflow';

const field = (type: string, outputId: string, label: string, config = {}) => ({
  type,
  outputId,
  config: { label: inEnglish(label), ...config },
});

const reasonScreen = {
  name: 'Reason',
  layoutTemplates: page(
    [
      details(
        field('customInput', 'reason', 'Reason', { required: true }),
        field('customInput', 'pressure', 'Pressure', { inputType: 'number', max: 480 }),
        field('select', 'part', 'Part', {
          required: true,
          options: [
            { value: 'seal', label: 'Seal' },
            { value: 'pump', label: 'Pump' },
          ],
        }),
        field('customCheckbox', 'tested', 'Tested', { required: true }),
      ),
    ],
    [button('next', inEnglish('Next'))],
  ),
};

const question = {
  query: inEnglish('Really go on?'),
};

/** What a technician fills in on a repair: a form, its summary, the fields of the call, and the call's own data. */
const document = workingDay({
  Start: start('Task_Reason'),
  Task_Reason: screen(reasonScreen, 'Task_Said'),
  Task_Said: screen(
    {
      name: 'Said',
      layoutTemplates: page(
        [headline(words(inEnglish('{{Output.reason}}, {{Output.pressure}} bar, {{Output.part}}')))],
        [button('next', inEnglish('Right'), question)],
      ),
    },
    'Task_Again',
  ),
  Task_Again: screen(reasonScreen, 'Task_Call'),
  Task_Call: screen(
    {
      name: 'Call',
      layoutTemplates: page(
        [
          details(
            input('Task', 'FloorNumber', inEnglish('Floor')),
            input('Task', 'PlanDuration', inEnglish('Duration')),
            input('Task', 'ElevatorForUse', inEnglish('Elevator')),
            input('Task', 'DateFrom', inEnglish('Appointment')),
            input('Task', 'Comment', inEnglish('Comment')),
          ),
        ],
        [button('next', inEnglish('Next'))],
      ),
    },
    'Task_Data',
  ),
  Task_Data: screen(
    {
      name: 'Data',
      impl: 'call-details',
      layoutTemplates: page(
        [
          details(
            input('Task', 'Phone', inEnglish('Phone'), { required: true }),
            input('Task', 'ContactPerson', inEnglish('Contact')),
          ),
        ],
        [button('save', inEnglish('Save'))],
      ),
    },
    'Task_End',
  ),
  Task_End: textScreen('All done', 'Close', 'End'),
  End: end(),
});

export function serveRepairWorkflow(server: StandInServer): void {
  serveWorkflow(server, document);
}
