/** Sends what the forms and buttons of the page change, and keeps its lists fresh. */
const refreshed = ['received', 'planned', 'situation'];

// Listening on the document keeps forms and buttons working after `refresh` has replaced their
// sections.
document.addEventListener('submit', (event) => {
  event.preventDefault();
  const form = event.target;
  // Blank fields go, since `Number('')` would send them as 0.
  const values = Object.fromEntries([...new FormData(form)].filter(([, value]) => value !== ''));
  attempt(() => send(form.dataset.change === 'answers' ? plannedAnswer(values) : changedRecord(values)));
});

document.addEventListener('click', ({ target }) => {
  if (target.dataset?.send) attempt(() => send(JSON.parse(target.dataset.send)));
});

setInterval(async () => {
  // The section "planned" holds a form, and replacing it would lose what is being typed.
  if (document.hidden || document.activeElement.closest('form')) return;
  const isAnswering = await refresh().then(
    () => true,
    () => false,
  );
  document.getElementById('silence').hidden = isAnswering;
}, 2000);

function plannedAnswer({ service, connection, ...numbers }) {
  // Form values are texts: `status` "500" and `times` "2" become 500 and 2. `connection` is kept
  // apart because it is a word.
  const plan = Object.fromEntries(Object.entries(numbers).map(([name, value]) => [name, Number(value)]));
  return { answers: { [service]: { ...plan, ...(connection && { connection }) } } };
}

function changedRecord({ entity, id, fields }) {
  // Faulty JSON throws here, within `attempt`, and is shown as an alert.
  return { records: { [entity]: { [id]: JSON.parse(fields) } } };
}

async function send(change) {
  const response = await fetch('/__demo', { method: 'POST', body: JSON.stringify(change) });
  if (!response.ok) throw new Error((await response.json()).error);
  await refresh();
}

async function attempt(action) {
  try {
    await action();
  } catch (error) {
    alert(error.message);
  }
}

/** What was unfolded stays unfolded. */
async function refresh() {
  const text = await (await fetch('/__demo', { headers: { Accept: 'text/html' } })).text();
  const fresh = new DOMParser().parseFromString(text, 'text/html');
  // Must come before the swap below, while the old entries still tell which are open.
  for (const { id } of document.querySelectorAll('details[open]')) {
    fresh.getElementById(id)?.setAttribute('open', '');
  }
  for (const id of refreshed) document.getElementById(id).replaceWith(fresh.getElementById(id));
}
