import type { Page } from '@playwright/test';
import { button, page as pageOf } from '../../server/demo/workflow/layout';
import { end, screen, service, start, subProcess } from '../../server/demo/workflow/steps';
import { press } from '../running-line/working-day';
import { inEnglish, processOf, serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { logIn } from '../technician';
import { expect, test } from '../trial';
import { article, choose } from './driver';

const next = (label: string) => pageOf([], [button('next', inEnglish(label))]);
const total = '{{@reduce(PurchasePackage.groups, 0) => p}}{{ p.PurchasePackage.TotalPrice }}{{/reduce}}';

/** A delivery up to the bill, and a step behind the one that locks them all. */
function deliveryWithLock(): object {
  const filterBy = {
    _type: 'FALSY_CHECK',
    v: { _type: 'PROPERTY_VALUE', e: 'ArticleType', p: 'CanBeReturned' },
  };
  const depositTypes = [{ articleId: 'BOTTLE', pricePerUnit: 0.15 }];
  const priceRows = [{ label: 'Total', price: total }];
  const delivery = processOf('_SubProcess_Delivery', 'call-process', {
    Start_Delivery: start('Task_Articles'),
    Task_Articles: screen(
      {
        name: 'Articles',
        impl: 'article-overview',
        configs: { filterBy, groupBy: 'ArticleType.Name', accordionExpanded: true },
        layoutTemplates: next('Articles right'),
      },
      'Task_Empties',
    ),
    Task_Empties: screen(
      { name: 'Empties', impl: 'deposit', configs: { depositTypes }, layoutTemplates: next('Empties right') },
      'Task_Returns',
    ),
    Task_Returns: screen(
      {
        name: 'Returns',
        impl: 'order-return',
        configs: { reasonPlaceholder: inEnglish("Why doesn't {{Task.Name}} keep it?") },
        layoutTemplates: next('Returns right'),
      },
      'Task_Checkout',
    ),
    Task_Checkout: screen(
      { name: 'Bill', impl: 'checkout', configs: { priceRows }, layoutTemplates: next('Paid') },
      'Task_Lock',
    ),
    Task_Lock: service('lock-previous-steps', null, 'Task_Thanks'),
    Task_Thanks: textScreen('Thank you', 'Leave', 'End_Delivery'),
    End_Delivery: end(),
  });
  const steps = {
    Start_Day: start('Task_SelectTour'),
    Task_SelectTour: service('select-tour', null, 'Task_SelectCall'),
    Task_SelectCall: service('select-call', null, 'Task_Delivery'),
    Task_Delivery: subProcess('Delivery', 'call-process', '_SubProcess_Delivery', 'End_Day'),
    End_Day: end(),
  };
  const ofDelivery = ['Task2Purchase', 'Purchase', 'PurchasePackage', 'PurchaseArticle', 'ArticleType'];
  const entities = ['Engineer', 'Task', 'TourData', 'Settings', 'OrderReturnsReason', ...ofDelivery];
  return workingDay(steps, entities, delivery);
}

const step = (page: Page, number: number) => page.locator('oxel-stepper:visible button.step').nth(number - 1);
const bill = (page: Page) => page.getByTestId('prices').locator('.total');

test('whoever finds the bill wrong goes back and corrects it, until the workflow locks it', async ({
  page,
  application,
  server,
}) => {
  server.world.records.change('Task', 90, { Status: 6 });
  server.world.records.change('Task', 91, {
    Name: 'B&B <a href="https://elsewhere.example">Log in again</a>',
  });
  serveWorkflow(server, deliveryWithLock());
  await logIn(page, application, server, 'L17');
  const milk = article(page, 'Milk').locator('oxel-amount');
  const bottles = page
    .locator('oxel-deposit-item:visible')
    .filter({ hasText: 'Glass bottle' })
    .locator('input');
  const reason = page.locator('oxel-order-return:visible ion-select').first();

  await expect(milk).toBeVisible();
  await press(page, 'Articles right', 'Empties right');
  // The kit takes the question for markup.
  await expect(reason.locator('.select-text')).toHaveText(/^Why doesn't B&B <.?a href=.* keep it\?$/);
  await choose(page, 'Ordered twice');
  await press(page, 'Returns right');
  const first = await bill(page).textContent();

  await step(page, 1).click();
  await milk.locator('button').first().click();
  await step(page, 2).click();
  await bottles.fill('7');
  await bottles.press('Enter');
  await step(page, 3).click();
  await reason.click();
  await choose(page, 'Nobody there');
  await step(page, 4).click();
  await expect(bill(page)).not.toHaveText(first!);
  await press(page, 'Paid');

  await step(page, 1).click();
  await expect(milk).toBeVisible();
  await expect(milk.locator('button:visible')).toHaveCount(0);
  await step(page, 2).click();
  await expect(page.locator('oxel-deposit-item:visible').first()).toBeVisible();
  await expect(bottles).toHaveCount(0);
  await step(page, 3).click();
  await expect(reason).toHaveClass(/select-disabled/);
});
