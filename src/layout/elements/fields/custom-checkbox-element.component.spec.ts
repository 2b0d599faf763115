import { FormGroup } from '@angular/forms';
import { LayoutWorld, nextButton, part, ShownLayout, templateOf } from '../../shown-layout.fixture';

it('draws many boxes without computing the whole form for each of them', async () => {
  new LayoutWorld();
  const computing = vi.spyOn(FormGroup.prototype, 'updateValueAndValidity');
  const computedFor = async (count: number) => {
    computing.mockClear();
    const boxes = Array.from({ length: count }, (_, at) => part('customCheckbox', `box${at}`));
    const layout = await new ShownLayout(templateOf({ elements: [...boxes, nextButton] }), {
      activityGuid: `with ${count}`,
    }).settle();
    expect(layout.has(`box${count - 1}`)).toBe(true);
    return computing.mock.calls.length;
  };
  expect(await computedFor(12)).toBe(await computedFor(1));
});
