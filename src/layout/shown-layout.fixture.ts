import {
  importProvidersFrom,
  type OutputEmitterRef,
  provideZonelessChangeDetection,
  type Type,
} from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { AlertController } from '../platform/overlays/alert-controller';
import { ModalController } from '../platform/overlays/modal-controller';
import { PopoverController } from '../platform/overlays/popover-controller';
import { ToastController } from '@ionic/angular/toast-controller';
import { TranslocoTestingModule } from '@jsverse/transloco';
import type { EntityRecord } from '../core/entities/entity-slice';
import { stubObservers } from '../core/utility/functions/idle-observers.fixture';
import { parseJson } from '../core/utility/records/json';
import { forgetEmpty } from '../engine/definitions/forget-empty';
import { RunningEngine } from '../engine/running-engine.fixture';
import { DraftDisk } from '../storage/drafts/draft-disk.fixture';
import { SetActiveResource } from '../state/app/app.actions';
import { CreateOrReplace } from '../state/entities/entities.actions';
import { DataService } from '../sync/data/data.service';
import { RequestService } from '../sync/queue/request.service';
import type { LayoutContext } from './model/layout-context';
import { readLayoutTemplate } from './model/read-layout-template';
import { type LayoutFinishedEvent, UserTaskLayoutComponent } from './screen/user-task-layout.component';

type Config = Readonly<Record<string, unknown>>;

export interface Part {
  readonly type: string;
  readonly outputId: string;
  readonly config: Config;
}

export interface PartGroup {
  readonly type?: string;
  readonly config?: Config;
  readonly elements: readonly Part[];
}

export const part = (type: string, outputId: string, config: Config = {}): Part => ({
  type,
  outputId,
  config,
});
export const nextButton = part('button', 'next', { finishesTask: true, label: 'Next' });

/** What a workflow would give for a screen with these fieldsets. */
export function templateOf(...fieldsets: readonly PartGroup[]) {
  const withIds = fieldsets.map(({ type = 'details', config = {}, elements }) => ({
    type,
    config,
    elements: elements.map((element) => ({ id: `id-${element.outputId}`, ...element })),
  }));
  const template = { breakpoints: [{ sections: [{ type: 'main', config: {}, fieldsets: withIds }] }] };
  return readLayoutTemplate(parseJson(JSON.stringify(template), forgetEmpty));
}

/** The application around a layout: records can be stored, and what goes to the database or the server is noted. */
export class LayoutWorld {
  readonly upsert = vi.fn().mockResolvedValue(undefined);
  readonly executeRequest = vi.fn();
  readonly disk = new DraftDisk();
  /** The messages that the technician sees over the screen. */
  readonly told: string[] = [];
  readonly engine = startFresh(
    provideZonelessChangeDetection(),
    importProvidersFrom(TranslocoTestingModule.forRoot({ langs: {} })),
    {
      provide: DataService,
      useValue: { registerEntities: vi.fn(), reportAppStart: vi.fn(), upsert: this.upsert },
    },
    { provide: RequestService, useValue: { executeRequest: this.executeRequest, getRequests: () => [] } },
    this.disk.provider,
    ...[ModalController, PopoverController].map((provide) => ({ provide, useValue: { create: vi.fn() } })),
    ...[AlertController, ToastController].map((controller) => ({
      provide: controller,
      useValue: {
        create: async ({ message }: { message: string }) => ({
          present: async () => this.told.push(message),
          onDidDismiss: async () => ({}),
        }),
      },
    })),
  );

  constructor() {
    this.engine.store.dispatch(new SetActiveResource('R17'));
  }

  store(entity: string, ...records: readonly EntityRecord[]): void {
    this.engine.store.dispatch(new CreateOrReplace(entity, records));
  }

  /** The fields that the next synchronisation takes to the server, as they stand in the store. */
  sent(entity: string): EntityRecord[] {
    return this.upsert.mock.calls
      .filter(([name, , fields]) => name === entity && fields)
      .map(([, [record], fields]) =>
        Object.fromEntries(fields.map((field: string) => [field, record[field]])),
      );
  }
}

/** Without what the device has kept of the test before. */
function startFresh(...providers: ConstructorParameters<typeof RunningEngine>): RunningEngine {
  localStorage.clear();
  stubObservers();
  return new RunningEngine(...providers);
}

/** A layout on the screen, with the hands of a technician. */
export class ShownLayout {
  readonly finished: LayoutFinishedEvent[] = [];
  readonly pressed: string[] = [];
  private readonly fixture: ComponentFixture<UserTaskLayoutComponent>;

  constructor(template: ReturnType<typeof templateOf>, context: LayoutContext = { activityGuid: 'a' }) {
    this.fixture = TestBed.createComponent(UserTaskLayoutComponent);
    this.fixture.componentRef.setInput('layoutTemplate', template);
    this.fixture.componentRef.setInput('context', context);
    this.fixture.componentInstance.userTaskFinished.subscribe((event) => this.finished.push(event));
    this.fixture.componentInstance.layoutButtonClick.subscribe(({ outputId }) => this.pressed.push(outputId));
  }

  async settle(): Promise<this> {
    await new Promise((resolve) => setTimeout(resolve));
    await this.fixture.whenStable();
    return this;
  }

  async show(context: LayoutContext): Promise<void> {
    this.fixture.componentRef.setInput('context', context);
    await this.settle();
  }

  async type(outputId: string, value: string): Promise<void> {
    const field = this.find(outputId) as HTMLInputElement;
    field.value = value;
    field.dispatchEvent(new CustomEvent('ionInput', { detail: { value }, bubbles: true }));
    await this.settle();
  }

  /** What a browser tells of a text that is no number or date: nothing, and that there is one. */
  async typeUnreadable(outputId: string): Promise<void> {
    const field = this.find(outputId) as HTMLInputElement;
    field.value = '';
    const target = document.createElement('input');
    Object.defineProperty(target, 'validity', { value: { badInput: true } });
    field.dispatchEvent(new CustomEvent('ionInput', { detail: { value: '', event: { target } } }));
    await this.settle();
  }

  async tick(outputId: string, checked: boolean): Promise<void> {
    const box = this.find(outputId) as HTMLInputElement;
    box.checked = checked;
    box.dispatchEvent(new CustomEvent('ionChange', { detail: { checked }, bubbles: true }));
    await this.settle();
  }

  /** Lets the first field of a kind report what was picked. */
  async pick(field: Type<{ valueChanged: OutputEmitterRef<{ detail: { value: string } }> }>, value: string) {
    this.component(field).valueChanged.emit({ detail: { value } });
    await this.settle();
  }

  /** The first component of a kind. */
  component<Component>(type: Type<Component>): Component {
    return this.fixture.debugElement.query(By.directive(type)).componentInstance;
  }

  async press(outputId: string): Promise<void> {
    this.find(outputId).dispatchEvent(new CustomEvent('buttonClick'));
    await this.settle();
  }

  /** A member of a component on the screen, such as the value of a field. */
  read(outputId: string, member: string): unknown {
    return (this.find(outputId) as unknown as Config)[member];
  }

  has(outputId: string): boolean {
    return this.element.querySelector(`[id="${outputId}"]`) !== null;
  }

  get text(): string {
    return this.element.textContent?.trim() ?? '';
  }

  get element(): HTMLElement {
    return this.fixture.nativeElement as HTMLElement;
  }

  private find(outputId: string): Element {
    const found = this.element.querySelector(`[id="${outputId}"]`);
    if (!found) throw new Error(`there is no ${outputId} on the screen`);
    return found;
  }
}
