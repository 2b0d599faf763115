import { Injectable } from '@angular/core';
import { Action, State, StateContext } from '@ngxs/store';
import { EntitySchema } from '../../core/entities/entity-schema';
import type { EntitySlice } from '../../core/entities/entity-slice';
import { applyChanges } from './apply-changes';
import { EntitiesStateModel, EntitiesStateToken, sliceOf } from './entities-state.model';
import { ApplyWorkerChange, CreateOrReplace, Remove, SetActive, Update } from './entities.actions';
import { removeRecords, storeRecords, updateRecords } from './slice-operators';

type Context = StateContext<EntitiesStateModel>;

/** Every record that screens, services and conditions read. It never writes the database itself. */
@State<EntitiesStateModel>({ name: EntitiesStateToken, defaults: EntitySchema })
@Injectable()
export class EntitiesState {
  @Action(ApplyWorkerChange)
  applyWorkerChange(context: Context, { changes }: ApplyWorkerChange) {
    context.setState((state) => applyChanges(state, changes));
  }

  @Action(CreateOrReplace)
  createOrReplace(context: Context, { entityName, data }: CreateOrReplace) {
    // Copies, since the caller may go on working on its own records.
    changeSlice(context, entityName, (slice) =>
      storeRecords(
        slice,
        data.map((record) => ({ ...record })),
      ),
    );
  }

  @Action(Remove)
  remove(context: Context, { entityName, ids }: Remove) {
    changeSlice(context, entityName, (slice) => removeRecords(slice, ids));
  }

  @Action(Update)
  update(context: Context, { entityName, ids, data }: Update) {
    changeSlice(context, entityName, (slice) => updateRecords(slice, ids, data));
  }

  @Action(SetActive)
  setActive(context: Context, { entityName, id }: SetActive) {
    changeSlice(context, entityName, (slice) => ({ ...slice, activeId: id ?? null }));
  }
}

function changeSlice(context: Context, name: string, change: (slice: EntitySlice) => EntitySlice): void {
  context.setState((state) => {
    const slice = sliceOf(state, name);
    const changed = slice && change(slice);
    return changed === slice ? state : { ...state, [name]: changed! };
  });
}
