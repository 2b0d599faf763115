import type { Store, TypedSelector } from '@ngxs/store';
import type { ProcessInstance } from '../../state/oxel/instances';
import { selectProcessChain, selectProcessChainOfDay } from '../../state/oxel/oxel.selectors';
import { closeCoveredDialogs, closeDialogs } from './close-dialogs';

/** Closes what was opened from processes that end, also while something urgent is shown in their place. */
export function closeDialogsOf(store: Store, ended: readonly string[]): void {
  const isShownIn = (selectChain: TypedSelector<ProcessInstance[]>) =>
    store.selectSnapshot(selectChain).some(({ guid }) => ended.includes(guid));
  if (isShownIn(selectProcessChain())) void closeDialogs();
  else if (isShownIn(selectProcessChainOfDay)) void closeCoveredDialogs();
}
