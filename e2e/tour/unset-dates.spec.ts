import { callCard, openCall, openStep, press, startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';
import { expect, test } from '../trial';

test('what the office has not filled in stands nowhere, neither as a time nor as a day of 1970', async ({
  page,
  application,
  server,
}) => {
  const { records } = server.world;
  const [yearOne, midnight] = ['0001-01-01T00:00:00', '1899-12-30T00:00:00'];
  records.change('Interruption', 900, { Start: null, Arrival: yearOne, End: midnight });
  records.change('MaterialOrder', 50, { Timestamp: midnight });
  records.change('SCService', 1, { ReportDurationConfig: null });
  await startWork(page, application, server);

  const absence = callCard(page, 'Collect spare parts');
  await expect(absence).toBeVisible();
  await expect(absence.getByText(/\d:\d\d/)).toHaveCount(0);

  await openSideLine(page, 'Material orders');
  const order = page.locator('oxel-material-order-item').filter({ hasText: 'M-501' });
  await expect(order).toBeVisible();
  await expect(order.getByText('Time')).toHaveCount(0);
  await expect(page.getByText('1970')).toHaveCount(0);
  await openSideLine(page, 'Route');

  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived', 'Next');
  const filter = openStep(page, 'Services').locator('oxel-service-row').filter({ hasText: 'Change filter' });
  await expect(filter.locator('oxel-amount')).toBeVisible();
});
