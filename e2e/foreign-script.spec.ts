import { logIn } from './technician';
import { expect, test } from './trial';

test('no script comes into the page with a text from outside', async ({ page, application, server }) => {
  await logIn(page, application, server);
  await expect(page.locator('oxel-root-process')).toBeVisible();
  const attempts = [
    '<img src="x:" onerror="document.title = \'taken\'">',
    '<iframe srcdoc="<script>parent.document.title = \'taken\'</script>"></iframe>',
    '<a id="trap" href="javascript:document.title = \'taken\'">here</a>',
  ];
  const refused = await page.evaluate(async (markup) => {
    const violations: string[] = [];
    document.addEventListener('securitypolicyviolation', ({ violatedDirective }) =>
      violations.push(violatedDirective),
    );
    const outside = document.createElement('div');
    outside.innerHTML = markup;
    document.body.append(outside);
    document.getElementById('trap')!.click();
    const script = document.createElement('script');
    script.src = 'http://127.0.0.1:9/taken.js';
    await new Promise((resolve) => {
      script.onerror = resolve;
      document.body.append(script);
    });
    return violations;
  }, attempts.join(''));
  expect(refused).toContain('script-src-elem');
  expect(refused).toContain('script-src-attr');
  expect(await page.title()).not.toBe('taken');
});
