import { serveSmallWorkflow } from './small-workflow';
import { configurationLink, enterPassword, laidOutText, logIn } from './technician';
import { expect, test } from './trial';

test.beforeEach(({ server }) => {
  serveSmallWorkflow(server);
});

test('a configuration link fills the login, and the password opens the first task of the workflow', async ({
  page,
  application,
  server,
  complaints,
  foreignRequests,
}) => {
  await page.goto(`${application}#${configurationLink(server)}`);
  await expect(page.getByTestId('loginUsername').locator('input')).toHaveValue('R17');
  await expect(page.getByTestId('loginPassword').locator('input')).toBeFocused();
  expect(page.url()).toBe(`${application}#/login`);

  await enterPassword(page, 'demo');
  await expect(laidOutText(page, 'Good morning')).toBeVisible();

  await page.getByTestId('rootProcessMenuButton').click();
  const workingDay = page.getByRole('button', { name: 'Working day' });
  await expect(workingDay).toHaveAttribute('aria-current', 'true');
  await page.getByRole('button', { name: 'Car stock' }).click();
  await expect(laidOutText(page, 'Twelve seals')).toBeVisible();
  expect(complaints).toEqual([]);
  expect(foreignRequests.filter((url) => !url.startsWith(server.url))).toEqual([]);
});

test('a phone that gets no newer browser lets its technician in, too', async ({
  page,
  application,
  server,
}) => {
  await page.addInitScript(() => {
    Reflect.deleteProperty(URL, 'canParse');
    Reflect.deleteProperty(Element.prototype, 'checkVisibility');
  });
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
});

test('a configuration link brings its language', async ({ page, application, server }) => {
  await page.goto(`${application}#${configurationLink(server, 'R17', 'de')}`);
  await expect(page.getByRole('button', { name: 'Anmelden' })).toBeVisible();
  await expect(page.locator('html')).toHaveAttribute('lang', 'de');
});

test('a configuration link that comes while the login page is open fills it too', async ({
  page,
  application,
  server,
}) => {
  await page.goto(application);
  await expect(page.getByTestId('loginUsername').locator('input')).toHaveValue('');
  await page.getByTestId('loginSettings').click();
  await expect(page.getByTestId('loginSettingsServerUrl')).toBeVisible();
  await page.evaluate((link) => (location.hash = link), configurationLink(server, 'R17', 'de'));
  await expect(page.getByTestId('loginUsername').locator('input')).toHaveValue('R17');
  await expect(page.getByRole('button', { name: 'Anmelden' })).toBeVisible();
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('a link to another server is followed only by whoever has seen where it leads', async ({
  page,
  application,
  server,
}) => {
  await page.goto(`${application}#${configurationLink(server)}`);
  await expect(page.getByTestId('loginUsername').locator('input')).toHaveValue('R17');
  await page.goto('about:blank');
  const foreign = configurationLink({ ...server, url: 'http://127.0.0.1:9' }, 'X99');
  await page.goto(`${application}#${foreign}`);
  const question = page.locator('ion-alert');
  await expect(question).toContainText('http://127.0.0.1:9');
  await expect(question).toContainText('The connection to the server is not secure.');
  await question.getByRole('button', { name: 'No' }).click();
  await expect(question).toHaveCount(0);
  await expect(page.getByTestId('loginUsername').locator('input')).toHaveValue('R17');
  await enterPassword(page, 'demo');
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
});

test('a wrong password is told, and the next try may be right', async ({ page, application, server }) => {
  await page.goto(`${application}#${configurationLink(server)}`);
  await enterPassword(page, 'wrong');
  await expect(page.getByText('Wrong user name or password.')).toBeVisible();
  await expect(page.getByTestId('loginUsername').locator('input')).toHaveValue('R17');
  await enterPassword(page, 'demo');
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
});

test('blanks that the keyboard adds, and an address without "http://", let the technician in', async ({
  page,
  application,
  server,
}) => {
  await page.goto(application);
  // A glove taps twice; they open once.
  await page.getByTestId('loginSettings').dblclick();
  await page
    .getByTestId('loginSettingsServerUrl')
    .locator('input')
    .fill(`${new URL(server.url).host} `);
  await expect(page.getByTestId('loginSettingsUnsecureUrlWarning')).toBeVisible();
  await page.getByTestId('loginSettingsConfirmationBtn').click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await page.getByTestId('loginUsername').locator('input').fill('R17 ');
  await enterPassword(page, 'demo');
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
});

test('a device that is locked shows its number', async ({ page, application, server }) => {
  await page.goto(`${application}#${configurationLink(server, 'locked')}`);
  await enterPassword(page, 'demo');
  await expect(page.getByText(/^Device ID: \S{8}/)).toBeVisible();
});

test('a server that does not answer is told', async ({ page, application, server }) => {
  // A browser tries a cut line again by itself.
  server.world.answers.set('MobileLogin', [{ times: 3, connection: 'cut' }]);
  await logIn(page, application, server);
  await expect(page.getByText('Server not reachable')).toBeVisible();
  await expect(page.getByTestId('loginButton').locator('oxel-button')).toBeEnabled();
});

test('who was logged in goes on where he stood, also without the server', async ({
  page,
  application,
  server,
}) => {
  await logIn(page, application, server);
  await page.getByText('Begin').click();
  await expect(laidOutText(page, 'Enjoy your meal')).toBeVisible();

  await page.route(`${server.url}/**`, (route) => route.abort());
  await page.goto('about:blank');
  await page.goto(application);
  await expect(laidOutText(page, 'Enjoy your meal')).toBeVisible();
});

test('a logout leaves the user’s name and nothing of the work', async ({ page, application, server }) => {
  await logIn(page, application, server);
  await page.getByTestId('rootProcessMenuButton').click();
  await page.getByTestId('sideMenuComponentLogout').click();
  await expect(page.getByTestId('loginUsername').locator('input')).toHaveValue('R17');

  await page.goto('about:blank');
  await page.goto(`${application}#/root-process`);
  await expect(page.getByTestId('loginButton')).toBeVisible();
  await enterPassword(page, 'demo');
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
});

test('a link for someone else leaves the work alone until the user agrees', async ({
  page,
  application,
  server,
}) => {
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
  const offer = () => page.evaluate((link) => (location.hash = link), configurationLink(server, 'S17'));

  await offer();
  await page.getByRole('button', { name: 'No', exact: true }).click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
  expect(page.url()).toBe(`${application}#/root-process`);

  await offer();
  await page.getByRole('button', { name: 'Yes', exact: true }).click();
  await expect(page.getByTestId('loginUsername').locator('input')).toHaveValue('S17');
});
