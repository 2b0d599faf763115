import type { Locator } from '@playwright/test';
import { button, details, headline, page as screenWith, words } from '../../server/demo/workflow/layout';
import { end, screen, start, subProcess } from '../../server/demo/workflow/steps';
import { inEnglish, processOf, serveWorkflow, workingDay } from '../serve-workflow';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';

const [upper, lower, long] = ['Upper part', 'Lower part', 'what the office has written '.repeat(50)].map(
  (text) => headline(words(inEnglish(text))),
);

/** With buttons that are pinned to the bottom. */
function screenWithHeader(header: object[], main: (typeof lower)[]) {
  const { base } = screenWith(main, [button('next', inEnglish('Next'))]);
  const [{ sections, ...breakpoint }] = base?.['breakpoints'] as [{ sections: object[] }];
  const pinned = sections.map((section) => ({ ...section, config: { fixed: true } }));
  const all = [{ type: 'header', config: {}, fieldsets: header }, ...pinned];
  return { base: { ...base, breakpoints: [{ ...breakpoint, sections: all }] } };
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
    Task_First: screen(
      { name: 'First', layoutTemplates: screenWithHeader([upper, long], [lower]) },
      'Task_Second',
    ),
    Task_Second: screen(
      { name: 'Second', layoutTemplates: screenWithHeader([upper], [long, lower]) },
      'End_Call',
    ),
    End_Call: end(),
  }),
);

test('a header stays in sight where it leaves room to work, and covers nothing', async ({
  page,
  application,
  server,
}) => {
  serveWorkflow(server, document);
  await logIn(page, application, server);
  const parts = {
    upper: laidOutText(page, 'Upper part').last(),
    lower: laidOutText(page, 'Lower part').last(),
  };
  const boxOf = async (part: Locator) => (await part.boundingBox())!;

  await expect(parts.upper).toBeInViewport();
  const steps = await boxOf(page.locator('oxel-stepper'));
  expect((await boxOf(parts.upper)).y).toBeGreaterThanOrEqual(steps.y + steps.height);
  await expect(parts.lower).not.toBeInViewport();
  await parts.lower.scrollIntoViewIfNeeded();
  await expect(parts.upper).not.toBeInViewport();
  const { y, height } = await boxOf(parts.lower);
  expect((await boxOf(page.locator('oxel-user-task-layout > oxel-footer'))).y).toBeGreaterThanOrEqual(
    y + height,
  );

  await page.locator('#next').click();
  await expect(page.locator('#next')).toHaveCount(2);
  await expect(parts.upper).toBeInViewport();
  await parts.lower.scrollIntoViewIfNeeded();
  await expect(parts.lower).toBeInViewport();
  await expect(parts.upper).toBeInViewport();
});

test('what is typed stays in sight where the keyboard leaves too little room for the header', async ({
  page,
  application,
  server,
}) => {
  const header = headline(words(inEnglish('what the office has written '.repeat(7))));
  const fields = Array.from({ length: 12 }, (_, at) => ({
    type: 'customInput',
    outputId: `field${at}`,
    config: { inputType: 'text', label: 'Found' },
  }));
  const form = { name: 'form', layoutTemplates: screenWithHeader([header], [details(...fields)]) };
  const steps = { Start_Day: start('Task_Form'), Task_Form: screen(form, 'End_Day'), End_Day: end() };
  serveWorkflow(server, workingDay(steps));
  await page.setViewportSize({ width: 360, height: 640 });
  await logIn(page, application, server);

  const field = page.locator('#field6 input');
  await field.click();
  await page.setViewportSize({ width: 360, height: 330 });
  await expect(field).toBeInViewport({ ratio: 1 });
});
