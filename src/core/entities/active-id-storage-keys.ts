import { EntitySchema } from './entity-schema';

/** The paths in the application's state, such as "entities.Task.activeId", that survive a restart. */
export const ActiveIdStorageKeys: readonly string[] = Object.keys(EntitySchema).map(
  (name) => `entities.${name}.activeId`,
);
