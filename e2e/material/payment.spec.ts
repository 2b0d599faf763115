import { button, page as pageOf } from '../../server/demo/workflow/layout';
import { compare, end, screen, service, start, subProcess } from '../../server/demo/workflow/steps';
import { inEnglish, processOf, serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';
import { article } from './driver';

const entities = [
  ...['Engineer', 'Task', 'TourData', 'Settings', 'Task2Purchase', 'Purchase'],
  ...['PurchasePackage', 'PurchaseArticle', 'ArticleType'],
];
const allPrices = '{{@reduce(PurchasePackage.groups, 0) => p}}{{ p.PurchasePackage.TotalPrice }}{{/reduce}}';

/** The next delivery, of which the office wants to know what the customer pays. */
function deliveryWithTotal(): object {
  const articles = {
    name: 'Articles',
    impl: 'article-overview',
    configs: {
      filterBy: compare('PurchasePackage', 'DeliverQuantity', '>=', 0),
      totalPriceRows: [{ label: 'Total', price: allPrices }],
    },
    layoutTemplates: pageOf([], [button('next', inEnglish('Next'))]),
  };
  const delivery = processOf(
    '_SubProcess_Delivery',
    'call-process',
    {
      Start_Delivery: start('Task_Articles'),
      Task_Articles: screen(articles, 'End_Delivery'),
      End_Delivery: end(),
    },
    { paymentTotalAmountCalc: allPrices },
  );
  const tour = processOf('_SubProcess_Tour', 'tour-process', {
    Start_Tour: start('Task_Next'),
    Task_Next: service('select-call', null, 'Task_Call'),
    Task_Call: subProcess('Delivery', 'call-process', '_SubProcess_Delivery', 'Task_Delivered'),
    Task_Delivered: textScreen('Delivered', 'Go on', 'End_Tour'),
    End_Tour: end(),
  });
  const steps = {
    Start_Day: start('Task_SelectTour'),
    Task_SelectTour: service('select-tour', null, 'Task_Tour'),
    Task_Tour: subProcess('Route', 'tour-process', '_SubProcess_Tour', 'End_Day'),
    End_Day: end(),
  };
  return workingDay(steps, entities, { ...tour, ...delivery });
}

test('the office gets what a delivery comes to, also when the last piece goes back at the end', async ({
  page,
  application,
  server,
}) => {
  const { records } = server.world;
  const depot = 90;
  const delivery = 91;
  const tea = 9;
  records.change('Task', depot, { Status: 6 });
  records.change('PurchasePackage', tea, { PricePerDeliverUnit: 1308.3 });
  serveWorkflow(server, deliveryWithTotal());
  await logIn(page, application, server, 'L17');

  await expect(page.locator('oxel-total-price-bar')).toContainText('€1,456.30');
  await article(page, 'Milk').locator('oxel-amount button').first().click();
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(laidOutText(page, 'Delivered')).toBeVisible();
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByTestId('requestQueueSync').click();
  await expect.poll(() => records.find('Task', delivery)?.['PaymentTotalAmount']).toBe(1454.86);
});
