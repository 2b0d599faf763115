import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  afterNextRender,
  computed,
  input,
  output,
  viewChild,
} from '@angular/core';
import { type Exhibit } from './exhibits';

export interface LoggedEvent {
  tag: string;
  name: string;
  detail: string;
}

interface Member {
  name: string;
  kind: 'checkbox' | 'number' | 'text' | 'record';
  value: unknown;
  shown: string;
}

/** One component at work, with an editor for each of its members. */
@Component({
  selector: 'oxel-exhibit',
  template: `
    <h3>{{ exhibit().tag }}</h3>
    <div #stage class="stage" [style.height.px]="exhibit().stageHeight"></div>
    <details>
      <summary>{{ members().length }} members</summary>
      @for (member of members(); track member.name) {
        <div class="member">
          <span>{{ member.name }}</span>
          @if (member.kind === 'checkbox') {
            <input
              type="checkbox"
              [attr.aria-label]="member.name"
              [checked]="member.value"
              (change)="write(member, $event)"
            />
          } @else if (member.kind === 'record') {
            <textarea
              rows="2"
              [attr.aria-label]="member.name"
              [value]="member.shown"
              (change)="write(member, $event)"
            ></textarea>
          } @else {
            <input
              [type]="member.kind"
              [attr.aria-label]="member.name"
              [value]="member.shown"
              (input)="write(member, $event)"
            />
          }
        </div>
      }
    </details>
  `,
  styleUrl: './exhibit.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExhibitComponent {
  readonly exhibit = input.required<Exhibit>();
  readonly told = output<LoggedEvent>();

  protected readonly members = computed(() =>
    Object.entries(this.exhibit().members)
      .filter(([, value]) => typeof value !== 'function')
      .map(toMember),
  );

  private readonly stage = viewChild.required<ElementRef<HTMLElement>>('stage');
  private element!: HTMLElement;

  constructor() {
    afterNextRender(() => this.place());
  }

  protected write(member: Member, change: Event): void {
    const field = change.target as HTMLInputElement;
    Object.assign(this.element, { [member.name]: readField(member, field) });
  }

  private place(): void {
    const { tag, content = '', members, events = [] } = this.exhibit();
    this.element = document.createElement(tag);
    this.element.innerHTML = content;
    const given = Object.entries(members).filter(([, value]) => value !== '');
    Object.assign(this.element, Object.fromEntries(given));
    for (const name of events)
      this.element.addEventListener(name, (event) => this.tell(event as CustomEvent));
    this.stage().nativeElement.append(this.element);
  }

  private tell({ type, detail }: CustomEvent): void {
    const { tag, answers = {} } = this.exhibit();
    this.told.emit({ tag, name: type, detail: describe(detail) });
    Object.assign(this.element, answers[type]?.(detail as never));
  }
}

function toMember([name, value]: [string, unknown]): Member {
  if (typeof value === 'boolean') return { name, kind: 'checkbox', value, shown: '' };
  if (typeof value === 'number') return { name, kind: 'number', value, shown: String(value) };
  if (typeof value === 'string') return { name, kind: 'text', value, shown: value };
  return { name, kind: 'record', value, shown: JSON.stringify(value instanceof Set ? [...value] : value) };
}

function readField({ kind, value }: Member, field: HTMLInputElement): unknown {
  if (kind === 'checkbox') return field.checked;
  if (field.value === '') return undefined;
  if (kind === 'number') return Number(field.value);
  if (kind === 'text') return field.value;
  const record: unknown = JSON.parse(field.value, reviveDate);
  return value instanceof Set ? new Set(record as unknown[]) : record;
}

function reviveDate(_: string, value: unknown): unknown {
  return typeof value === 'string' && /^\d{4}-\d\d-\d\dT/.test(value) ? new Date(value) : value;
}

/** Elements and native events have nothing to say here but their kind. */
function describe(detail: unknown): string {
  return JSON.stringify(detail, (_, value: unknown) => {
    if (value instanceof Element) return `<${value.localName}>`;
    return value instanceof Event ? value.type : value;
  });
}
