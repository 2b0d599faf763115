import { button, details, headline, page as pageOf, words } from '../../server/demo/workflow/layout';
import { end, screen, start, subProcess } from '../../server/demo/workflow/steps';
import { serveCallWorkflow } from '../call-workflow';
import { callCard, press, sign } from '../running-line/working-day';
import { inEnglish, processOf } from '../serve-workflow';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';

const { _SubProcess_Device: device } = processOf('_SubProcess_Device', 'container-process', {
  Start_Device: start('Task_Sign'),
  Task_Sign: screen(
    {
      name: 'Acceptance',
      layoutTemplates: pageOf(
        [
          headline(words(inEnglish('Device {{Process.LoopCounter}}'))),
          details({
            type: 'signature',
            outputId: 'sign',
            config: { required: true, fileName: 'acceptance' },
          }),
        ],
        [button('check', inEnglish('Check'), { finishesTask: false }), button('next', inEnglish('Next'))],
      ),
    },
    'End_Device',
  ),
  End_Device: end(),
});

test('each device of a call has a signature of its own, and a correction replaces that one alone', async ({
  application,
  page,
  server,
}) => {
  serveCallWorkflow(
    server,
    {
      Start_Call: start('Task_Devices'),
      Task_Devices: subProcess('Devices', 'container-process', '_SubProcess_Device', 'End_Call'),
      End_Call: end(),
    },
    { _SubProcess_Device: { ...device, loopCharacteristics: { loopCardinality: { body: '2' } } } },
  );
  const { records, received } = server.world;
  const sent = () =>
    received.all
      .filter(({ service }) => service === 'AddAttachment')
      .map(({ body }) => /<Name>(.*?)</.exec(body)?.[1]);

  await logIn(page, application, server);
  await callCard(page, 'Hallenbad Lindhofen').getByText('Hallenbad Lindhofen').click();
  for (const round of [1, 2]) {
    await expect(laidOutText(page, `Device ${round}`).locator('visible=true')).toBeVisible();
    await sign(page.locator('oxel-signature-pad:visible'));
    await press(page, 'Check', 'Next');
  }
  await expect
    .poll(sent)
    .toEqual(['acceptance', 'acceptance', 'acceptance(2)', 'acceptance(2)'].map((name) => `${name}.jpeg`));
  const files = records.all('Attachments').filter(({ Name }) => Name?.startsWith('acceptance'));
  expect(files).toHaveLength(2);
});
