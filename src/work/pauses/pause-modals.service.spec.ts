/*
 * Checks what PauseModalsService does with a form that is still opening when everything is closed,
 * and with one that is open when closeDialogs runs. The fake controllers put real ion-modal
 * elements into the document, because the code under test works on elements.
 */
import { TestBed } from '@angular/core/testing';
import { closeDialogs, pageOfDay } from '../../platform/overlays/close-dialogs';
import { createOnce } from '../../platform/overlays/create-once';
import { ModalController } from '../../platform/overlays/modal-controller';
import { PauseModalsService } from './pause-modals.service';

class Form {}

// A modal left behind would be found by the next test's query.
afterEach(() => document.body.replaceChildren());

it('asks anew while a form still opens that nobody waits for any more', async () => {
  // The Promise executor runs at once, so finishOpening is set before anyone calls it.
  let finishOpening!: () => void;
  const opened = new Promise<void>((resolve) => (finishOpening = resolve));
  const create = vi.fn(async () => {
    await opened;
    const present = async () => undefined;
    const onDidDismiss = async () => ({ data: 30 });
    const modal = Object.assign(document.createElement('ion-modal'), { present, onDidDismiss });
    document.body.append(modal);
    return modal;
  });
  const modals = { create: () => createOnce({ component: Form }, create) };
  TestBed.configureTestingModule({ providers: [{ provide: ModalController, useValue: modals }] });
  const service = TestBed.inject(PauseModalsService);
  const ask = () => service.ask<number>(async () => Form, {});

  const first = ask();
  // The first form has to be inside create before closeAll runs. Nothing is in the open set yet,
  // so only the raised counter can tell that form it is no longer wanted.
  await vi.waitFor(() => expect(create).toHaveBeenCalled());
  service.closeAll();
  const second = ask();
  // The second one has reached the controller, too, where nothing holds it back.
  await new Promise((resolve) => setTimeout(resolve));
  finishOpening();
  // The first ask gives undefined although its modal would answer 30, and the second gets a modal
  // of its own.
  expect(await Promise.all([first, second])).toEqual([undefined, 30]);
});

it('leaves a form open when the call at hand has to be left', async () => {
  const dismiss = vi.fn();
  const create = async ({ cssClass }: { cssClass: string }) => {
    // Never settles, so the form stays open for the whole test.
    const onDidDismiss = () => new Promise(() => undefined);
    const modal = Object.assign(document.createElement('ion-modal'), {
      present: vi.fn(),
      onDidDismiss,
      dismiss,
    });
    modal.className = cssClass;
    document.body.append(modal);
    return modal;
  };
  TestBed.configureTestingModule({ providers: [{ provide: ModalController, useValue: { create } }] });
  void TestBed.inject(PauseModalsService).ask(async () => Form, {});
  // The class is what marks the form as one that closeDialogs has to pass over.
  await vi.waitFor(() => expect(document.querySelector(`.${pageOfDay}`)).not.toBeNull());
  await closeDialogs();
  expect(dismiss).not.toHaveBeenCalled();
});
