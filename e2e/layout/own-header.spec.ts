import { button, headline, page as screenWith, words } from '../../server/demo/workflow/layout';
import { end, screen, start, subProcess } from '../../server/demo/workflow/steps';
import { inEnglish, processOf, serveWorkflow, workingDay } from '../serve-workflow';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';

/** A screen whose upper part is higher than the phone, and whose buttons are pinned to the bottom. */
function screenWithHeader() {
  const [upper, lower] = ['Upper part', 'Lower part'].map((text) => headline(words(inEnglish(text))));
  const long = headline(words(inEnglish('what the office has written '.repeat(50))));
  const { base } = screenWith([lower], [button('next', inEnglish('Next'))]);
  const [{ sections, ...breakpoint }] = base?.['breakpoints'] as [{ sections: object[] }];
  const header = { type: 'header', config: {}, fieldsets: [upper, long] };
  const pinned = sections.map((section) => ({ ...section, config: { fixed: true } }));
  return { base: { ...base, breakpoints: [{ ...breakpoint, sections: [header, ...pinned] }] } };
}

const document = workingDay(
  {
    Start_Day: start('Task_Call'),
    Task_Call: subProcess('Call', 'call-process', '_SubProcess_Call', 'End_Day'),
    End_Day: end(),
  },
  undefined,
  processOf('_SubProcess_Call', 'call-process', {
    Start_Call: start('Task_First'),
    Task_First: screen({ name: 'First', layoutTemplates: screenWithHeader() }, 'Task_Second'),
    Task_Second: screen({ name: 'Second', layoutTemplates: screenWithHeader() }, 'End_Call'),
    End_Call: end(),
  }),
);

test('neither the steps at the top nor pinned buttons cover anything of a screen', async ({
  page,
  application,
  server,
}) => {
  serveWorkflow(server, document);
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Lower part')).toBeVisible();
  const steps = await page.locator('oxel-stepper').boundingBox();
  const [upper, lower] = await Promise.all(
    ['Upper part', 'Lower part'].map((text) => laidOutText(page, text).boundingBox()),
  );
  expect(upper!.y).toBeGreaterThanOrEqual(steps!.y + steps!.height);
  expect(lower!.y).toBeGreaterThanOrEqual(upper!.y + upper!.height);
  const [content, buttons] = await Promise.all(
    ['oxel-content', 'oxel-footer'].map((name) =>
      page.locator(`oxel-user-task-layout > ${name}`).boundingBox(),
    ),
  );
  expect(buttons!.y).toBeGreaterThanOrEqual(content!.y + content!.height);
  await page.locator('#next').click();
  await expect(page.locator('#next')).toHaveCount(2);
});
