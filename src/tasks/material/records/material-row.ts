import type { MaterialGroup, MaterialMaster } from '../../../core/entities/entity-types';
import { getEntityLabel } from '../../../core/entities/get-entity-label';
import { sortBy } from '../../../core/utility/records/lists';

/** From a call to the material used on it. */
export const pathToPostings = ['Task', 'MaterialPosting', 'MaterialMaster', 'MaterialGroup'];

/** A material as the lists show it, with its group if it has one. */
export interface MaterialRow {
  readonly MaterialMaster: MaterialMaster;
  readonly MaterialGroup?: MaterialGroup;
}

/** The empty text for a material without a group. */
export function getMaterialGroupHeader({ MaterialGroup }: Pick<MaterialRow, 'MaterialGroup'>): string {
  return MaterialGroup ? getEntityLabel(MaterialGroup) : '';
}

/** By group, then by name: capitals come first. */
export function sortMaterials<Row extends MaterialRow>(rows: readonly Row[]): Row[] {
  return sortBy(rows, ['MaterialMaster', 'GroupNr'], ['MaterialMaster', 'Name']);
}

/** By name, article number or group; a list may offer more texts to be found by. */
export function isFound(search: string, row: MaterialRow, ...more: readonly (string | undefined)[]): boolean {
  const wanted = search.trim().toLowerCase();
  if (!wanted) return true;
  const { MaterialMaster } = row;
  return [getEntityLabel(MaterialMaster), MaterialMaster.ID, getMaterialGroupHeader(row), ...more].some(
    (text) => text?.toLowerCase().includes(wanted),
  );
}
