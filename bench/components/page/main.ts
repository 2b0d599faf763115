import { defineCustomElements } from '@oxel/components/loader';

const day = 86_400_000;
const monday = new Date(2025, 6, 14);

await defineCustomElements(window);
document.body.style.height = '800px';
document.body.innerHTML = '<oxel-scheduler-calendar view="week"></oxel-scheduler-calendar>';
const calendar = document.querySelector('oxel-scheduler-calendar')!;
calendar.selectedDate = monday;

/** Milliseconds of work until each entry stands in its place. The wait for the screen's next frame is none. */
async function layOutCalendar(count: number): Promise<number> {
  await showEntries(0);
  await nextFrame();
  return showEntries(count);
}

async function showEntries(count: number): Promise<number> {
  const start = nextFrame();
  calendar.events = Array.from({ length: count }, (_, index) => ({
    id: String(index),
    start: new Date(monday.getTime() + (index % 7) * day + (index % 96) * 900_000),
    duration: 45,
    text: 'Hallenbad Lindhofen',
    color: '#fbc02d',
    statusColor: 'green',
  }));
  await drawn(count);
  // Not before the last of them has its place.
  calendar.getBoundingClientRect();
  return performance.now() - (await start);
}

/** When the screen's next frame begins, in which the calendar draws. */
const nextFrame = () =>
  new Promise<number>((resolve) => requestAnimationFrame(() => resolve(performance.now())));

/** As soon as the elements stand, not when somebody looks a frame later. */
function drawn(count: number): Promise<void> {
  return new Promise((resolve) => {
    const look = () => {
      if (calendar.shadowRoot?.querySelectorAll('.event').length !== count) return;
      observer.disconnect();
      resolve();
    };
    const observer = new MutationObserver(look);
    observer.observe(calendar.shadowRoot!, { childList: true, subtree: true });
    look();
  });
}

await calendar.componentOnReady();

declare global {
  interface Window {
    layOutCalendar: typeof layOutCalendar;
  }
}

window.layOutCalendar = layOutCalendar;
