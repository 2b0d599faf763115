import { createSelector } from '@ngxs/store';
import { contextEntityChain } from './entity-of-process';
import { selectProcessChain, selectRootElements } from './oxel.selectors';

/** The records that the processes on the way to an instance work on, the outermost first. */
export function selectContextEntityChain(guid?: string | null) {
  return createSelector([selectProcessChain(guid), selectRootElements], (chain, rootElements) =>
    contextEntityChain(chain, rootElements),
  );
}
