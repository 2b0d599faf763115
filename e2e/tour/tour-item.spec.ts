import { expect, test } from '../components/gallery';

test('a tour item tells a tap on its card or its plate, but not on what does something of its own', async ({
  gallery,
}) => {
  const item = await gallery.show('Lists', 'oxel-tour-item');
  await item.getByText('Calls in container').click();
  await item.getByRole('link').click();
  expect(await gallery.told()).toEqual([]);

  await item.locator('.tour-item-content').click({ position: { x: 8, y: 8 } });
  await item.locator('.tour-item-content').press('Enter');
  await item.getByText('15:40').click();
  expect(await gallery.told()).toEqual(Array(3).fill('tourItemClick 3'));
});

test('a tour item that is disabled still leads to related ones', async ({ gallery }) => {
  const item = await gallery.show('Lists', 'oxel-tour-item', { disabled: true });
  await item.locator('.tour-item-content').click({ position: { x: 8, y: 8 } });
  await item.getByRole('button', { name: 'S-20421' }).click();
  expect(await gallery.told()).toEqual([expect.stringMatching(/^relationDotClick .*S-20421/)]);
});
