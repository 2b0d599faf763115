/*
 * Keeps the process title and the payable total in step with the records, as long as somebody
 * subscribes. Both begin as a workflow template whose text is given out again when its data
 * change; the title ends in an action, the total in an update of the call. No state is held here:
 * each stream carries the guid of its process, and the call is looked up at the moment of use.
 */
import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { distinctUntilChanged, EMPTY, filter, map, type Observable, tap } from 'rxjs';
import type { Task } from '../../../core/entities/entity-types';
import { floatEquals, parseDecimal, roundTo } from '../../../core/utility/values/numbers';
import { isDefined } from '../../../core/utility/values/type-tests';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { WorkflowMistakesService } from '../../../expressions/services/workflow-mistakes.service';
import { betweenActions } from '../../../state/between-actions';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import { SetProcessTitle } from '../../../state/oxel/oxel-engine.actions';
import { EntityDataService } from '../../../sync/data/entity-data.service';

export interface CallProcess {
  readonly guid: string;
  readonly configs: {
    readonly customTitle?: WorkflowText;
    /** A template that gives what the customer has to pay. */
    readonly paymentTotalAmountCalc?: WorkflowText;
  };
}

/** Keeps what depends on the records of a call up to date while its process is shown. */
@Injectable({ providedIn: 'root' })
export class CallSubscriptionService {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly texts = inject(InterpolationService);
  private readonly mistakes = inject(WorkflowMistakesService);

  followTitle({ guid, configs }: CallProcess): Observable<string> {
    // Without a configured title the Id of the call is used. While the process has no active call
    // nothing is dispatched, so a template filled from no record does not replace the title.
    return this.texts.selectCustomTextValue(configs.customTitle || '{{Task.Id}}', { parentGuid: guid }).pipe(
      filter(() => this.findCall(guid) !== null),
      tap((title) => this.store.dispatch(new SetProcessTitle(guid, title))),
    );
  }

  followPaymentTotal({ guid, configs }: CallProcess): Observable<number> {
    const text = configs.paymentTotalAmountCalc;
    // Without a template the amount in the record stays as it is. EMPTY completes at once, which
    // does not end the other streams it is merged with.
    if (!text) return EMPTY;
    const context = { parentGuid: guid };
    // Only the plain value can be read back: a written amount may hold a comma or a separator of thousands.
    const readPlain = () => this.texts.getTextForData(text, context);
    // The formatted text serves only as a signal that something has changed; the number comes from
    // readPlain. What cannot be read becomes null and is filtered out, so the last total stays.
    return this.texts.selectCustomTextValue(text, context).pipe(
      betweenActions(),
      map(() => parseDecimal(this.mistakes.orElse(readPlain, null))),
      filter(isDefined),
      distinctUntilChanged(),
      tap((total) => this.writePaymentTotal(guid, roundTo(total))),
    );
  }

  private writePaymentTotal(guid: string, total: number): void {
    const call = this.findCall(guid);
    // A missing amount becomes NaN, which equals no number, so a first total is written even if it
    // is 0. An equal amount is left alone, or a template that reads PaymentTotalAmount would write
    // its own result once more.
    if (!call || floatEquals(call.PaymentTotalAmount ?? NaN, total)) return;
    this.entityData.updateAndWrite('Task', call.Nr, { PaymentTotalAmount: total });
  }

  /**
   * Null if the process has no active call, which both followers take as nothing to do.
   */
  private findCall(guid: string): Task | null {
    return this.entityData.getActive({ parentGuid: guid }, 'Task');
  }
}
