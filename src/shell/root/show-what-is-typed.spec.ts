import { showWhatIsTyped } from './show-what-is-typed';

it.each(['on the page', 'in the shadow root of an amount'])(
  'keeps a field in sight that stands %s',
  async (place) => {
    const amount = document.body.appendChild(document.createElement('div'));
    const parent = place === 'on the page' ? amount : amount.attachShadow({ mode: 'open' });
    const field = parent.appendChild(document.createElement('input'));
    const scrollIntoView = vi.fn();
    Object.assign(field, { scrollIntoView });
    field.focus();
    showWhatIsTyped();
    await vi.waitFor(() => expect(scrollIntoView).toHaveBeenCalledWith({ block: 'center' }));
    amount.remove();
  },
);
