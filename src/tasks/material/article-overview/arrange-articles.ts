import type { PurchaseArticle, PurchasePackage } from '../../../core/entities/entity-types';
import { TaskArticleTypePath } from '../../../core/entities/relations/relation-paths';
import { splitFieldSpec } from '../../../core/entities/split-field-spec';
import { sortBy } from '../../../core/utility/records/lists';
import { isPlainObject } from '../../../core/utility/values/type-tests';
import {
  compareByEntityProperty,
  createConditionPredicate,
} from '../../../expressions/conditions/entity-group-rows';
import { type ArticleRow, isAtCustomer } from '../articles/article-row';
import type { ArticleOverviewConfig, ListGroup } from './article-overview-config';

/** An article as the overview lists it. */
export interface ArticleData {
  readonly PurchasePackage: PurchasePackage;
  readonly PurchaseArticle?: PurchaseArticle;
  readonly readOnly: boolean;
}

export interface ArticleGroup {
  readonly title: string;
  /** The numbers of the packages, each once. */
  readonly articleIds: readonly number[];
}

export interface ArrangedArticles {
  readonly articles: readonly ArticleData[];
  /** Nothing where the workflow puts no groups together. */
  readonly groups?: readonly ArticleGroup[];
}

const articlePath: readonly string[] = TaskArticleTypePath;

/** Chooses, groups and sorts the articles of a delivery. Throws when the workflow's rules can't be followed. */
export function arrangeArticles(
  rows: readonly ArticleRow[],
  config: ArticleOverviewConfig,
  defaultLabel: string,
): ArrangedArticles {
  const shown = rows.filter(isAtCustomer).filter(createConditionPredicate(config.filterBy!));
  const isLocked = isPlainObject(config.itemReadonly)
    ? createConditionPredicate(config.itemReadonly!)
    : () => false;
  return {
    groups: generateAccordionGroups(shown, config, defaultLabel),
    articles: sortArticles(shown, config.sortBy).map((row) => {
      const { PurchasePackage, PurchaseArticle } = row;
      return { PurchasePackage, PurchaseArticle, readOnly: isLocked(row) };
    }),
  };
}

function sortArticles(rows: readonly ArticleRow[], spec: string | undefined): readonly ArticleRow[] {
  const [entity, field, direction] = splitFieldSpec(spec ?? '');
  return entity && field ? sortBy(rows, compareByEntityProperty(entity, field, direction === 'DESC')) : rows;
}

function generateAccordionGroups(
  rows: readonly ArticleRow[],
  { groupBy, listGroups, showDefaultGroupFirst = false }: ArticleOverviewConfig,
  defaultLabel: string,
): readonly ArticleGroup[] | undefined {
  if (groupBy) return groupByField(rows, groupBy, defaultLabel, showDefaultGroupFirst);
  return listGroups?.length ? groupByConditions(rows, listGroups, defaultLabel) : undefined;
}

function groupByField(
  rows: readonly ArticleRow[],
  spec: string,
  defaultLabel: string,
  isDefaultFirst: boolean,
): readonly ArticleGroup[] {
  const [entity, field] = splitFieldSpec(spec);
  if (!entity || !field)
    throw new Error('Invalid group string parameter. Value has to match pattern "entity.field".');
  if (!articlePath.includes(entity)) throw new Error(`Invalid value ${entity} for entity.`);
  const groups = new Groups();
  // An article whose type the server has yet to send is to be delivered all the same.
  for (const row of rows) groups.add(String(row[entity]?.[field] || defaultLabel), row);
  const isDefault = ({ title }: ArticleGroup) => title === defaultLabel;
  const placeOfDefault = isDefaultFirst ? -1 : 1;
  return sortBy(
    groups.toList(),
    (a, b) => placeOfDefault * (Number(isDefault(a)) - Number(isDefault(b))),
    byCapitals,
  );
}

function groupByConditions(
  rows: readonly ArticleRow[],
  listGroups: readonly ListGroup[],
  defaultLabel: string,
): readonly ArticleGroup[] {
  const groups = new Groups();
  for (const { label = '', condition } of listGroups) {
    const title = label || defaultLabel;
    if (!condition) throw new Error(`ListGroup should have a condition. Condition for ${title} is NULL.`);
    for (const row of rows.filter(createConditionPredicate(condition))) groups.add(title, row);
  }
  return groups.toList();
}

/** Groups in the order of their first article. */
class Groups {
  private readonly numbersByTitle = new Map<string, Set<number>>();

  add(title: string, { PurchasePackage }: ArticleRow): void {
    const numbers = this.numbersByTitle.get(title) ?? new Set();
    this.numbersByTitle.set(title, numbers.add(PurchasePackage.NR));
  }

  toList(): ArticleGroup[] {
    return [...this.numbersByTitle].map(([title, numbers]) => ({ title, articleIds: [...numbers] }));
  }
}

function byCapitals(a: ArticleGroup, b: ArticleGroup): number {
  const [left, right] = [a, b].map(({ title }) => title.toUpperCase());
  if (left === right) return 0;
  return left < right ? -1 : 1;
}
