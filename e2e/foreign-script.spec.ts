/*
 * Puts inline code and a foreign script element into the page of a logged-in technician and
 * expects the content security policy to refuse them. The page hands each violation to the list in
 * the test through `tellRefused`, so both that function and the listener must be there before the
 * markup is.
 */
import { logIn } from './technician';
import { expect, test } from './trial';

test('no script comes into the page with a text from outside', async ({ page, application, server }) => {
  await logIn(page, application, server);
  await expect(page.locator('oxel-root-process')).toBeVisible();
  const refused: string[] = [];
  await page.exposeFunction('tellRefused', (directive: string) => refused.push(directive));
  const attempts = [
    '<img src="x:" onerror="document.title = \'taken\'">',
    '<iframe srcdoc="<script>parent.document.title = \'taken\'</script>"></iframe>',
    '<a id="trap" href="javascript:document.title = \'taken\'">here</a>',
  ];
  await page.evaluate((markup) => {
    const { tellRefused } = window as unknown as { tellRefused: (directive: string) => void };
    document.addEventListener('securitypolicyviolation', ({ violatedDirective }) =>
      tellRefused(violatedDirective),
    );
    const outside = document.createElement('div');
    outside.innerHTML = markup;
    document.body.append(outside);
    document.getElementById('trap')!.click();
    const script = document.createElement('script');
    script.src = 'http://127.0.0.1:9/taken.js';
    document.body.append(script);
  }, attempts.join(''));
  // Violations arrive later and in no fixed order, hence the poll. A handler in an attribute
  // counts as `script-src-attr`, a script element as `script-src-elem`.
  await expect.poll(() => refused).toEqual(expect.arrayContaining(['script-src-elem', 'script-src-attr']));
  expect(await page.title()).not.toBe('taken');
});
