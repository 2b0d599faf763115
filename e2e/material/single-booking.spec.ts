import type { Page } from '@playwright/test';
import { button, details, input, page as pageOf } from '../../server/demo/workflow/layout';
import { choice, compare, end, screen, service, start, subProcess } from '../../server/demo/workflow/steps';
import type { StandInServer } from '../../server/start-server';
import { inEnglish, processOf, serveWorkflow, workingDay } from '../serve-workflow';
import { logIn, loseNetwork } from '../technician';
import { expect, test } from '../trial';
import { useMaterial } from './use-material';

// Without network, what was not opened before comes from the device.
test.use({ serviceWorkers: 'allow' });

/** A tap on material that was used books it, and leads to a form about that one booking. */
function bookingByBooking(): object {
  const call = processOf('_SubProcess_Call', 'call-process', {
    Start_Call: start('Task_Material'),
    Task_Material: screen(
      {
        name: 'Material',
        impl: 'material-stock',
        configs: {
          showMaterialMaster: true,
          enableItemClick: { _type: 'TRUTHY_CHECK', v: 1 },
          outputIdOnItemClick: 'details',
        },
        layoutTemplates: pageOf([], [button('next', inEnglish('Next'))]),
      },
      'Gateway_Details',
    ),
    Gateway_Details: choice(compare('Output', 'Id', '==', 'details'), 'Task_Book', 'End_Call'),
    Task_Book: service('material-booking', null, 'Task_Booking'),
    Task_Booking: subProcess('Booking', 'container-process', '_SubProcess_Booking', 'Task_Material'),
    End_Call: end(),
  });
  const fields = details(
    input('MaterialPosting', 'Userfield1', inEnglish('Built in at')),
    input('MaterialPosting', 'Userfield2', inEnglish('Batch')),
  );
  const booking = processOf(
    '_SubProcess_Booking',
    'container-process',
    {
      Start_Booking: start('Task_Details'),
      Task_Details: screen(
        { name: 'Details', layoutTemplates: pageOf([fields], [button('save', inEnglish('Save'))]) },
        'End_Booking',
      ),
      End_Booking: end(),
    },
    { mainEntity: 'MaterialPosting' },
  );
  return workingDay(
    {
      Start_Day: start('Task_SelectTour'),
      Task_SelectTour: service('select-tour', null, 'Task_SelectCall'),
      Task_SelectCall: service('select-call', null, 'Task_Call'),
      Task_Call: subProcess('Call', 'call-process', '_SubProcess_Call', 'End_Day'),
      End_Day: end(),
    },
    [
      'Engineer',
      'Task',
      'TourData',
      'Settings',
      'MaterialMaster',
      'MaterialGroup',
      'MaterialStock',
      'MaterialPosting',
    ],
    { ...call, ...booking },
  );
}

/** The step that is open; those before it are kept. */
const form = (page: Page) => page.locator('.step:not([inert])');

const booked = ({ world }: StandInServer) => world.records.all('MaterialPosting').at(-1);

test('what is typed on a booking arrives with it, though the office numbers it with the form open', async ({
  page,
  context,
  application,
  server,
}) => {
  serveWorkflow(server, bookingByBooking());
  await logIn(page, application, server);
  await useMaterial(page);
  await loseNetwork(page);
  const open = page.getByRole('button', { name: 'Cable', exact: true });
  await open.click();
  await form(page).getByLabel('Built in at').fill('Cellar');
  await form(page).getByRole('button', { name: 'Save' }).click();
  await open.click();
  await expect(form(page).getByLabel('Built in at')).toHaveValue('Cellar');
  await form(page).getByLabel('Batch').fill('B 7');

  const before = booked(server)?.NR;
  await context.setOffline(false);
  await expect.poll(() => booked(server)).toMatchObject({ Userfield1: 'Cellar' });
  expect(booked(server)?.NR).not.toBe(before);
  await expect(form(page).getByLabel('Built in at')).toHaveValue('Cellar');
  await expect(form(page).getByLabel('Batch')).toHaveValue('B 7');
  await form(page).getByRole('button', { name: 'Save' }).click();
  // It would go with the next synchronisation, which may be a minute away.
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await expect.poll(() => booked(server)).toMatchObject({ Userfield1: 'Cellar', Userfield2: 'B 7' });
  const told = server.world.received.all.filter(({ service }) => service === 'MobileData');
  expect(told.filter(({ body }) => body.includes('"-1"'))).toEqual([]);
});
