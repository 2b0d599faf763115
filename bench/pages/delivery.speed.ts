import { workingDay, serveWorkflow } from '../../e2e/serve-workflow';
import { logIn } from '../../e2e/technician';
import { expect, test } from '../../e2e/trial';
import { button, page as layout } from '../../server/demo/workflow/layout';
import { end, flowElements, screen, service, start, subProcess } from '../../server/demo/workflow/steps';
import type { StandInServer } from '../../server/start-server';
import { slowDown } from './slow-down';

const articles = 400;
const groups = 20;
const frames = 200;

const entities = ['Engineer', 'Task', 'TourData', 'Settings', 'Purchase', 'Task2Purchase', 'PurchasePackage'];

/** How long the articles of a large delivery take to appear, and how evenly they scroll on a slow phone. */
test('a delivery of 400 articles', async ({ page, application, server }) => {
  test.slow();
  serveWorkflow(server, callWithArticles());
  putArticles(server);
  await logIn(page, application, server);
  await slowDown(page, 4);
  const call = page.getByText('Badgasse 12').first();
  await call.waitFor();
  const from = Date.now();
  await call.click();
  await expect(page.locator('oxel-article-item').first()).toBeVisible();
  const opening = Date.now() - from;

  const times = await page.evaluate(async (frames) => {
    const area = document
      .querySelector('oxel-article-overview oxel-content')!
      .shadowRoot!.querySelector('.scroll')!;
    const times: number[] = [];
    let last = performance.now();
    for (let frame = 0; frame < frames; frame++) {
      area.scrollTop += 60;
      await new Promise(requestAnimationFrame);
      times.push(performance.now() - last);
      last = performance.now();
    }
    return times.sort((a, b) => a - b);
  }, frames);
  const [middle, worst] = [times[frames / 2], times[frames - 1]].map(Math.round);
  console.log(
    `${articles} articles on a slow phone: there after ${opening} ms, a frame of scrolling takes ${middle} ms, the longest ${worst} ms`,
  );
});

function callWithArticles(): object {
  const next = [{ lang: 'en', text: 'Next' }];
  const day = workingDay(
    {
      Start_Day: start('Task_SelectTour'),
      Task_SelectTour: service('select-tour', null, 'Task_Tour'),
      Task_Tour: subProcess('Tour', 'tour-process', '_SubProcess_Tour', 'End_Day'),
      End_Day: end(),
    },
    [...entities, 'PurchaseArticle', 'ArticleType'],
  ) as { rootElements: object };
  const configs = { callSelectionType: 'FreeSelection' };
  const tour = {
    id: '_SubProcess_Tour',
    $type: 'bpmn:SubProcess',
    name: 'Tour',
    impl: 'tour-process',
    configs: {},
    flowElements: flowElements({
      Start_Tour: start('Task_List'),
      Task_List: screen({ name: 'Calls', impl: 'call-list', configs }, 'Task_Call'),
      Task_Call: subProcess('Call', 'call-process', '_SubProcess_Call', 'End_Tour'),
      End_Tour: end(),
    }),
  };
  const call = {
    id: '_SubProcess_Call',
    $type: 'bpmn:SubProcess',
    name: 'Call',
    impl: 'call-process',
    configs: {},
    flowElements: flowElements({
      Start_Call: start('Task_Articles'),
      Task_Articles: screen(
        {
          name: 'Articles',
          impl: 'article-overview',
          configs: {
            filterBy: {
              _type: 'TRUTHY_CHECK',
              v: { _type: 'PROPERTY_VALUE', e: 'PurchasePackage', p: 'NR' },
            },
            groupBy: 'ArticleType.Name',
            accordionExpanded: true,
          },
          layoutTemplates: layout([], [button('next', next)]),
        },
        'End_Call',
      ),
      End_Call: end(),
    }),
  };
  return { ...day, rootElements: { ...day.rootElements, [tour.id]: tour, [call.id]: call } };
}

function putArticles({ world: { records } }: StandInServer): void {
  records.create('Purchase', 1000, { TaskNr: 17 });
  records.create('Task2Purchase', 1000, { TaskNr: 17, PurchaseNr: 1000 });
  for (let nr = 1000; nr < 1000 + groups; nr++) records.create('ArticleType', nr, { Name: `Type ${nr}` });
  for (let nr = 1000; nr < 1000 + articles; nr++) {
    records.create('PurchaseArticle', nr, { Name: `Article ${nr}`, ArticleType_Nr: 1000 + (nr % groups) });
    records.create('PurchasePackage', nr, {
      PurchaseNr: 1000,
      Article_Nr: nr,
      DeliverQuantity: 5,
      OrderQuantity: 5,
      DeliverUnit: 'pc',
      PricePerDeliverUnit: 1.29,
    });
  }
}
