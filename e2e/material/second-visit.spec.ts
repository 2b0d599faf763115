import { button, page as pageOf } from '../../server/demo/workflow/layout';
import { end, screen, service, start } from '../../server/demo/workflow/steps';
import { serveCallWorkflow } from '../call-workflow';
import { callCard, press } from '../running-line/working-day';
import { inEnglish, textScreen } from '../serve-workflow';
import { logIn } from '../technician';
import { expect, test } from '../trial';
import { cancelAll, openStop, swimmingPool, total } from './driver';

const pool = 92;
const price = '{{@reduce(PurchasePackage.groups, 0) => p}}{{ p.PurchasePackage.TotalPrice }}{{/reduce}}';
const filterBy = {
  _type: 'FALSY_CHECK',
  v: { _type: 'PROPERTY_VALUE', e: 'ArticleType', p: 'CanBeReturned' },
};

test('a delivery that was refused begins anew when the office plans it again', async ({
  page,
  application,
  server,
}) => {
  const { records, received } = server.world;
  serveCallWorkflow(server, {
    Start_Call: start('Task_Way'),
    Task_Way: textScreen('On the way', 'There', 'Tell_Arrival'),
    Tell_Arrival: service('set-call-state', { State: 5 }, 'Task_Unload'),
    Task_Unload: screen({ name: 'Unload', impl: 'packages' }, 'Task_Articles'),
    Task_Articles: screen(
      {
        name: 'Articles',
        impl: 'article-overview',
        configs: {
          filterBy,
          groupBy: 'ArticleType.Name',
          totalPriceRows: [{ label: 'Total', price }],
        },
        layoutTemplates: pageOf([], [button('next', inEnglish('Next'))]),
      },
      'End_Call',
    ),
    End_Call: end(),
  });
  await logIn(page, application, server, 'L17');
  const allPackages = page.locator('oxel-packages:visible ion-checkbox').first();

  await openStop(page, swimmingPool);
  await press(page, 'There');
  await allPackages.click();
  await press(page, 'Send');
  await expect(total(page, 'Articles')).toContainText('€164.80');
  for (const group of ['Dairy', 'Other']) await cancelAll(page, group);
  await expect(total(page, 'Articles')).toContainText('€0.00');
  await page.locator('#cancelButton').click();
  await expect(callCard(page, swimmingPool)).toBeVisible();
  await expect.poll(() => records.find('Task', pool)?.Status).toBe(5);

  records.change('Task', pool, { Status: 3 });
  await page.reload();
  await expect(callCard(page, swimmingPool)).toContainText('Fixed');
  await openStop(page, swimmingPool);
  await press(page, 'There');
  await expect(allPackages).not.toBeChecked();
  await allPackages.click();
  await press(page, 'Send');
  await expect(total(page, 'Articles')).toContainText('€164.80');
  const arrivals = () => received.all.filter(({ service }) => service === 'MobileSetCallState').length;
  await expect.poll(arrivals).toBe(2);
});
