import { LayoutWorld, part, ShownLayout, templateOf } from '../../shown-layout.fixture';

it('shows a choice that is offered no more as long as it is chosen', async () => {
  new LayoutWorld();
  const options = [{ value: 'A', label: 'Pump' }];
  const select = part('select', 'part', { options, defaultValue: 'B' });
  const { element } = await new ShownLayout(templateOf({ elements: [select] })).settle();
  const shown = [...element.querySelectorAll('ion-select-option')].map(({ textContent }) =>
    textContent?.trim(),
  );
  expect(shown).toEqual(['Pump', 'B']);
});
