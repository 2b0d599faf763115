import { end, service, start } from '../../server/demo/workflow/steps';
import { serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { laidOutText, logIn, untilKept } from '../technician';
import { expect, test } from './phone';
import { press } from './working-day';

/** Unlike a break it can begin again without an end. */
const standbyStart = 8;

const day = workingDay({
  Start_Day: start('Task_SelectTour'),
  Task_SelectTour: service('select-tour', null, 'Task_Work'),
  Task_Work: textScreen('Good morning', 'On stand-by', 'Task_Report'),
  Task_Report: service('send-timestamp', { Type: standbyStart }, 'Task_Standby'),
  Task_Standby: textScreen('Wait for a call', 'Go on', 'End_Day'),
  End_Day: end(),
});

test('a stand-by begins once, however soon after the tap the application is killed', async ({
  phone,
  application,
  server,
}) => {
  serveWorkflow(server, day);
  const { received } = server.world;
  const reports = () => received.all.filter(({ service }) => service === 'MobileSendTimeStamp');
  let page = await phone.start('online');
  await logIn(page, application, server);
  await untilKept(page);

  for (const milliseconds of [20, 30, 40, 50]) {
    await expect(laidOutText(page, 'Good morning')).toBeVisible();
    const earlier = reports().length;
    await press(page, 'On stand-by');
    await new Promise((resolve) => setTimeout(resolve, milliseconds));
    await phone.kill();

    page = await phone.start('online');
    const wait = laidOutText(page, 'Wait for a call');
    await expect(wait.or(laidOutText(page, 'Good morning'))).toBeVisible();
    // Behind the last report the server is asked for its news.
    await expect.poll(() => received.all.at(-1)?.service).toBe('MobileData');
    await expect(page.locator('oxel-request-indicator > *')).toHaveCount(0);
    // A tap that the phone had no time to store is one that nobody has made.
    const isTaken = await wait.isVisible();
    const times = reports()
      .slice(earlier)
      .map(({ body }) => /<TimeStamp>(.*?)</.exec(body)?.[1]);
    expect(new Set(times).size, `killed after ${milliseconds} ms`).toBe(Number(isTaken));
    if (isTaken) await press(page, 'Go on');
  }
});
