import { defineCustomElements } from '@oxel/components/loader';

const day = 86_400_000;
const monday = new Date(2025, 6, 14);

defineCustomElements(window);
document.body.style.height = '800px';
document.body.innerHTML = '<oxel-scheduler-calendar view="week"></oxel-scheduler-calendar>';
const calendar = document.querySelector('oxel-scheduler-calendar')!;
calendar.selectedDate = monday;

/** Milliseconds from handing over the entries until each stands in its place. */
async function layOutCalendar(count: number): Promise<number> {
  await showEntries(0);
  const start = performance.now();
  await showEntries(count);
  return performance.now() - start;
}

async function showEntries(count: number): Promise<void> {
  calendar.events = Array.from({ length: count }, (_, index) => ({
    id: String(index),
    start: new Date(monday.getTime() + (index % 7) * day + (index % 96) * 900_000),
    duration: 45,
    text: 'Hallenbad Lindhofen',
    color: '#fbc02d',
    statusColor: 'green',
  }));
  const ready = () => calendar.shadowRoot?.querySelectorAll('.event').length;
  while (ready() !== count) await nextFrame();
  // Not before the last of them has its place.
  calendar.getBoundingClientRect();
}

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve));

/** Once the code of both components is there. */
await layOutCalendar(1);

declare global {
  interface Window {
    layOutCalendar: typeof layOutCalendar;
  }
}

window.layOutCalendar = layOutCalendar;
