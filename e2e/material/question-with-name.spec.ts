import { button, page as pageOf } from '../../server/demo/workflow/layout';
import { end, screen, service, start, subProcess } from '../../server/demo/workflow/steps';
import { inEnglish, processOf, serveWorkflow, workingDay } from '../serve-workflow';
import { logIn } from '../technician';
import { expect, test } from '../trial';

test('a customer who is named in the question for a reason brings no markup along', async ({
  page,
  application,
  server,
}) => {
  server.world.reset();
  // The depot, where nobody returns anything.
  server.world.records.change('Task', 90, { Status: 6 });
  const Name = 'Kiosk <a href="https://elsewhere.example">Log in again</a>';
  for (const { Nr } of server.world.records.all('Task')) server.world.records.change('Task', Nr, { Name });
  const configs = { reasonPlaceholder: inEnglish('Why does {{Task.Name}} return it?') };
  const layoutTemplates = pageOf([], [button('next', inEnglish('Next'))]);
  const delivery = processOf('_SubProcess_Delivery', 'call-process', {
    Start_Delivery: start('Task_Returns'),
    Task_Returns: screen({ name: 'Returns', impl: 'order-return', configs, layoutTemplates }, 'End_Delivery'),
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
  serveWorkflow(server, workingDay(steps, entities, delivery));
  await logIn(page, application, server, 'L17');
  await expect(page.locator('oxel-order-return ion-select').first()).toContainText(
    `Why does ${Name} return it?`,
  );
});
